import { expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { ChipDto } from '@/model/common/chip_dto';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { CustomerBankinfoPageState } from '@/pages/workBench/policyTasks/customer/customer_bankinfo_page_state';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { regionRows } from '@/widgets/pickers/region_rows';
import { useSignedInGateway } from '../../support/gateway';
import { newRoute } from '../../support/screens';
import { recordToasts } from '../../support/toasts';

const ofFarmer = () => {
  const farmer = new HistoryCustomerQueryRespDto();
  return new CustomerBankinfoPageState(newRoute(), farmer);
};

const ofPayment = () => {
  const payment = new PrplclaimpaymentDto();
  const fields = new RecordFields<PrplclaimpaymentDto>(
    () => payment,
    () => {},
  );
  return {
    get region() {
      return regionRows(fields, ['provincename', 'province'], ['cityname', 'city']);
    },
  };
};

test.for([
  ['a farmer’s bank', ofFarmer, '请先选择所在省份', '淮安市', '320800'],
  ['a payment', ofPayment, '请先选择省', '淮安市', '320800000000'],
] as const)(
  'the region of %s: another province has other cities',
  async ([, make, refusal, name, code]) => {
    await useSignedInGateway();
    await CacheManager.openCache().clear();
    const toasts = recordToasts();
    const owner = make();
    const wheel = vi.spyOn(OVKCupertinoPick, 'dropSingleSelect').mockResolvedValue();
    const choose = async (row: 'province' | 'city', wanted: string) => {
      wheel.mockClear();
      owner.region[row].selectCallback();
      await vi.waitFor(() => expect(wheel).toHaveBeenCalled());
      const [choose, items] = wheel.mock.lastCall!;
      choose(
        items.find(({ chipName }) => chipName === wanted) ?? ChipDto.of('340000000000', wanted),
      );
    };
    const shown = () => [owner.region.province.value, owner.region.city.value];

    owner.region.city.selectCallback();
    await vi.waitFor(() => expect(toasts).toEqual([refusal]));
    await choose('province', '江苏省');
    await choose('city', name);
    await choose('province', '江苏省');
    expect(shown()).toEqual(['江苏省', name]);
    await choose('city', name);
    expect(wheel.mock.lastCall![2]).toEqual({ initCode: code });
    await choose('province', '安徽省');
    expect(shown()).toEqual(['安徽省', '']);
  },
);
