import { QueryAreaReq } from '@/model/common/query_area_resp';
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { assign } from '@/utils/assign';
import { DataDictionaryType, getChipDtoWithSourceList } from '../../common/data_dictionary_type';
import { QueryAreaService } from '../../common/query_area_service';

/**
 * Replies have codes in `province` and `city`. Puts the names there, and the codes in `provincename`
 * and `cityname`, as payments are edited and saved. Where the areas can't be had, the codes stay in both.
 */
export async function namePaymentRegions(payments: PrplclaimpaymentDto[]): Promise<void> {
  if (payments.length === 0) return;
  const provinces = await DataDictionaryType.administration1.pickSoruceList().catch(() => []);
  const isCode = (text: string | null) => provinces.some(({ chipCode }) => chipCode === text);
  const citiesOf = new Map<string, ReturnType<typeof findCities>>();
  for (const payment of payments) {
    // Some gateways give them as they were saved.
    if (!isCode(payment.province) && isCode(payment.provincename)) continue;
    if (provinces.length > 0) {
      const { chipCode, chipName } = getChipDtoWithSourceList(payment.province, provinces);
      assign(payment, { province: chipName, provincename: chipCode });
    } else {
      payment.provincename = payment.province;
    }
    const code = payment.provincename ?? '';
    if (!citiesOf.has(code)) citiesOf.set(code, findCities(code));
    const cities = await citiesOf.get(code);
    if (cities) {
      const city = cities.find(({ codeCode }) => codeCode === payment.city);
      assign(payment, { city: city?.codecname ?? null, cityname: city?.codeCode ?? null });
    } else {
      payment.cityname = payment.city;
    }
  }
}

/** None for no province; null, after a message, when they can't be had. */
async function findCities(upperCode: string) {
  if (!upperCode) return [];
  const request = QueryAreaReq.with({ codeType: 'Administration2', upperCode });
  const reply = await QueryAreaService.queryAreaInfo(request).catch(() => null);
  return reply && (reply.areaList ?? []);
}
