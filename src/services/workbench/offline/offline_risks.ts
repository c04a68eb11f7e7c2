// Copies the insurer's risks under the keys where the queries for single risks look when offline.
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import type { Result } from '@/model/common/query_dictionary_resp';
import { HttpError } from '@/platform/http';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';
import { reportFailure, withCode } from '../../api/report_failure';
import { DataDictionaryService } from '../../common/data_dictionary_service';
import { InsuranceListService } from '../policyTasks/insurance_list_service';
import { QueryProductService } from '../policyTasks/query_product_service';

/** What the gateway says of one risk: each part is the answer of the query that reads it offline. */
interface RiskInformation {
  riskResBaseDto: unknown;
  productKindsByRiskCode: unknown;
  responseDtoForBusinessType: unknown;
  responseDtoForInsuredMethod: unknown;
}

/** Tells whether the gateway has said which there are in a class. If not, those of an earlier download stay. */
export async function cacheRisks({ codeCode, codecname }: Result): Promise<boolean> {
  const classCode = codeCode ?? '';
  const url = `${Api.ALL_RISKS}?classCode=${classCode}`;
  const { data } = await netUtils.post(url, {}, { showLoading: false });
  if (data && withCode(url, data).rtnCode !== '0000') {
    reportFailure(url, `${codecname || classCode}未下载：${data.rtnMsg || '服务异常!'}`);
    return false;
  }
  if (!data?.riskInformationMap) return false;
  const cache = CacheManager.openOffline();
  // Some gateways tell more beside the risks.
  const risks = Object.entries<RiskInformation>(data.riskInformationMap).filter(
    ([, risk]) => risk?.riskResBaseDto,
  );
  const { riskKey } = DataDictionaryService;
  const copies = risks.flatMap(([riskCode, risk]): [string, unknown][] => [
    [QueryProductService.productKindKey(riskCode, '1'), risk.productKindsByRiskCode],
    [riskKey('BusinessType', riskCode), risk.responseDtoForBusinessType],
    [riskKey('InsuredMethod', riskCode), risk.responseDtoForInsuredMethod],
  ]);
  await Promise.all([
    ...copies.map(([key, answer]) => cache.save(key, JSON.stringify(answer))),
    cache.saveWithTime(
      InsuranceListService.riskKey(classCode),
      JSON.stringify(risks.map(([, risk]) => risk.riskResBaseDto)),
    ),
  ]);
  await cacheDetails(risks.map(([riskCode]) => riskCode));
  return true;
}

/** How many questions the gateway gets at once. */
const atOnce = 4;

/** A risk whose details the gateway doesn't give can be chosen offline, too: the form has usual ones. */
async function cacheDetails(riskCodes: string[]): Promise<void> {
  const next = riskCodes.values();
  const work = async () => {
    for (const code of next) {
      await InsuranceListService.getRiskDetail(code, CacheType.offline_refresh).catch((error) => {
        // An error of the gateway's is an answer, too, and wouldn't be another one the next time.
        if (!(error instanceof HttpError && error.response)) throw error;
      });
    }
  };
  await Promise.all(Array.from({ length: atOnce }, work));
}
