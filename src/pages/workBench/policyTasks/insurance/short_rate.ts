import type { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { QueryShortRateReq } from '@/model/workbench/policyTasks/query_short_rate';
import { QueryProductService } from '@/services/workbench/policyTasks/query_product_service';

/**
 * What the period of a proposal costs by a method, in percent of a year's premium; null, after a
 * message, when that can't be had.
 */
export async function shortRateOf(main: PrpTmain, method: string | null): Promise<number | null> {
  const { classcode, riskcode, startdate, enddate } = main;
  const request = QueryShortRateReq.with({
    calculateRateFlag: method,
    classCode: classcode,
    riskCode: riskcode,
    startDate: startdate,
    endDate: enddate,
    startHour: '0',
    endHour: '0',
  });
  const reply = await QueryProductService.queryShortRate(request);
  return reply && (reply.shortRate ?? 0);
}
