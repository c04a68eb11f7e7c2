// What a proposal asks the gateway for, and what each answer depends on.
import { ProductKindBaseDto } from '@/model/workbench/policyTasks/product_kind_base_dto';
import { PrpTsubsidy } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import type { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import type { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { QueryProductKindByRiskCodeReq } from '@/model/workbench/policyTasks/query_product_kind';
import { QueryShortRateReq } from '@/model/workbench/policyTasks/query_short_rate';
import { QuerySubsityReq, type Subsity } from '@/model/workbench/policyTasks/subsity';
import { convertUnitAmount } from '@/services/workbench/policyTasks/area_units';
import { usualUnit } from '@/services/workbench/policyTasks/proposal_names';
import { QueryProductService } from '@/services/workbench/policyTasks/query_product_service';
import type { LookUp } from '@/utils/filled_in';
import { readStored } from '@/widgets/editors/read_stored';

/** What a coverage costs in the period of its proposal, in percent of a year's premium. */
export const shortRate = (
  main: PrpTmain,
): LookUp<PrpTitemkindMain, 'shortrate', QueryShortRateReq> => ({
  field: 'shortrate',
  question: ({ shortrateflag }) =>
    QueryShortRateReq.with({
      calculateRateFlag: shortrateflag,
      classCode: main.classcode,
      riskCode: main.riskcode,
      startDate: main.startdate,
      endDate: main.enddate,
      startHour: '0',
      endHour: '0',
    }),
  ask: async (request) => {
    const reply = await QueryProductService.queryShortRate(request);
    return reply && (reply.shortRate ?? 0);
  },
});

/** What the risk offers. Its sums insured are those of the usual unit, and follow the proposal's. */
export async function offeredCoverages({
  riskcode,
  statunitcode,
}: PrpTmain): Promise<ProductKindBaseDto[]> {
  const request = QueryProductKindByRiskCodeReq.with({ proposalflag: '1', riskcode });
  const offered = await QueryProductService.queryProductKindByRiskCode(request, {
    showLoading: true,
  });
  const usual = statunitcode && (await usualUnit(riskcode));
  if (!usual) return offered;
  return offered.map((kind) => {
    const coverage = convertUnitAmount(kind.coverage, usual.chipCode, statunitcode, usual.chipCode);
    return ProductKindBaseDto.with({ ...kind, coverage });
  });
}

/** The mode of a subsidy that pays a share of the premium; others pay a fixed amount. */
export const byShare = '01';

/** Who subsidises the risk. Another institution has others, whatever was changed in these. */
export const subsidies: LookUp<ProposalSaveReq, 'tsubsidyQueryDetailRespDtos', QuerySubsityReq> = {
  field: 'tsubsidyQueryDetailRespDtos',
  question: ({ tmainQueryDetailRespDto: main }) =>
    QuerySubsityReq.with({ comCode: main!.comcode, riskCode: main!.riskcode }),
  ask: async (request) => {
    const configured = await readStored(
      (unread) => QueryProductService.querysubsity(request, { unread }),
      '如果该险种确实没有补贴，请选择“继续”；否则请选择“重试”，以免农户多缴保费。',
    );
    return configured?.map((line) => subsidyOf(line, request.comCode)) ?? null;
  },
};

function subsidyOf(configured: Subsity, comcode: string | null): PrpTsubsidy {
  const { allowancemode, allowanceproportion } = configured;
  const proportion = String(allowanceproportion ?? 0);
  const isShare = allowancemode === byShare;
  return PrpTsubsidy.with({
    subsidycode: configured.allowancetype,
    subsidyname: configured.allowancetypename,
    subsidytype: allowancemode,
    subsidytypename: configured.allowancemodename,
    subsidydepartment: configured.allowanceunit,
    comcode,
    subsidyrate: isShare ? proportion : null,
    // A share is worked out with the others.
    subsidypremium: isShare ? '' : proportion,
  });
}
