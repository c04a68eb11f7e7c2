// Everything that one registration shows and saves.
import { AuthService } from '@/controller/session/auth_service';
import type { ChipDto } from '@/model/common/chip_dto';
import { JsonRecord, listOf, text } from '@/model/json_record';
import type { ClaimSwflogDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { HouseholdinfoReqDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_req_dto';
import { HouseholdinfoDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_resp_dto';
import { PrplclaimDto } from '@/model/workbench/claimTasks/filingcase/query_claim_detail_res_dto';
import { PrplclaimlossDto } from '@/model/workbench/claimTasks/filingcase/query_claim_loss_list_res_dto';
import { QueryTheLatestPolicyInfoReqDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_req_dto';
import {
  type PrpcitemkindDto,
  QueryTheLatestCmainDto,
} from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_res_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import { SaveClaimReqDto } from '@/model/workbench/claimTasks/filingcase/save_claim_req_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { isLivestock } from '@/model/workbench/claimTasks/risk_class';
import { Operation, TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import type { Reading, Unread } from '@/services/api/report_failure';
import {
  DataDictionaryType,
  getChipDtoWithSourceList,
} from '@/services/common/data_dictionary_type';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { assign } from '@/utils/assign';
import { follow } from '@/utils/filled_in';
import { NumUtil } from '@/utils/num_util';
import { userAgrees } from '@/widgets/base/answer_to';
import { updateTotals } from '../money/claim_totals';

export interface Registration {
  readonly policy: QueryTheLatestCmainDto;
  readonly coverages: PrpcitemkindDto[];
  /** The unit in which losses are counted: the policy's, unless the claim has another. */
  readonly unit: ChipDto;
  /** Whom the policy insures. */
  readonly persons: QueryToClaimDto[];
  readonly claim: PrplclaimDto;
  households: HouseholdinfoDto[];
  losses: PrplclaimlossDto[];
  /** What the insured were told. */
  remark: string;
  /** The accident in the reporter's words. */
  readonly summary: string;
  /** False when a part couldn't be had, so that nothing may be saved. */
  readonly isComplete: boolean;
}

/** What the user can change of it. */
export class RegistrationEntries extends JsonRecord({
  households: listOf(() => HouseholdinfoDto),
  losses: listOf(() => PrplclaimlossDto),
  remark: text,
}) {}

/** Reads what there is; a part that couldn't be had is empty, and the user has been told. */
export async function loadRegistration(
  task: ClaimSwflogDto,
  unread?: Unread,
): Promise<Registration> {
  const { policyno } = task;
  const registno = task.registno ?? '';
  const [latest, insured, units, summary, filed] = await Promise.all([
    FilingCaseService.queryTheLatestPolicyInfo(QueryTheLatestPolicyInfoReqDto.with({ policyno })),
    FilingCaseService.queryToClaim(policyno ?? ''),
    DataDictionaryType.unitcode.pickSoruceList({ riskCode: task.riskcode ?? '' }),
    FilingCaseService.queryText(registno, { unread }),
    loadFiled(task, unread),
  ]);
  const policy = latest.queryTheLatestCmainDto ?? new QueryTheLatestCmainDto();
  const { households, losses, remark } = filed;
  const claim = filed.claim ?? PrplclaimDto.ofPolicy(policy, registno);
  // A new claim is made of its policy.
  const origin = filed.claim ? latest.rtnCode : latest.queryTheLatestCmainDto;
  const answers = [origin, insured.rtnCode, summary];
  return {
    policy,
    coverages: latest.prpcitemkindDtoList ?? [],
    unit: getChipDtoWithSourceList(claim.lossesunitcode || policy.unitcode, units),
    persons: insured.queryToClaimList ?? [],
    claim,
    households: households.length ? households : [HouseholdinfoDto.with({ serialno: 1 })],
    losses: losses.length
      ? losses
      : [PrplclaimlossDto.with({ currency: policy.currency || 'CNY' })],
    remark,
    summary: summary ?? '',
    isComplete: filed.isComplete && !answers.includes(null),
  };
}

interface FiledClaim extends Pick<Registration, 'losses' | 'remark' | 'isComplete'> {
  /** Null when the report has no claim yet. */
  claim: PrplclaimDto | null;
}

interface Filed extends FiledClaim, Pick<Registration, 'households'> {}

/** What was saved of a registration. */
export async function loadFiled(task: ClaimSwflogDto, unread?: Unread): Promise<Filed> {
  const { registno, nodetype, nodestatus } = task;
  const isNew = nodestatus === TaskStatus.untouched;
  const [saved, filed] = await Promise.all([
    FilingCaseService.queryHouseholdinfoByCompensateNo(
      HouseholdinfoReqDto.with({ compensateNo: registno ?? '', nodetype, nodestatus }),
      { unread: isNew ? undefined : unread },
    ),
    isNew ? notFiled : loadClaim(task, { unread }),
  ]);
  return {
    ...filed,
    households: saved.householdinfoDtoList ?? [],
    isComplete: filed.isComplete && saved.rtnCode !== null,
  };
}

const notFiled: FiledClaim = { claim: null, losses: [], remark: '', isComplete: true };

async function loadClaim(task: ClaimSwflogDto, reading: Reading): Promise<FiledClaim> {
  const registno = task.registno ?? '';
  const partsOf = (claimno: string) =>
    Promise.all([
      FilingCaseService.queryClaimLossList(claimno, reading),
      FilingCaseService.queryPrplmessage(task.nodetype ?? '', registno, {
        queryList: false,
        ...reading,
      }),
    ]);
  // Where its number is known already, nothing has to wait for it. That of the report may stand in for it.
  const known = task.claimno === registno ? null : task.claimno;
  const [claim, parts] = await Promise.all([
    FilingCaseService.queryByClaimNo(registno, reading),
    known ? partsOf(known) : null,
  ]);
  if (!claim) return { ...notFiled, claim: new PrplclaimDto(), isComplete: false };
  if (!claim.claimno) return notFiled;
  const isKnown = claim.claimno === known;
  const [estimate, message] = (isKnown && parts) || (await partsOf(claim.claimno));
  const losses = estimate.prplclaimlossDtoList ?? [];
  return {
    claim,
    losses: losses.toSorted((a, b) => (a.serialno ?? 0) - (b.serialno ?? 0)),
    remark: message.context ?? '',
    isComplete: estimate.rtnCode !== null && message.rtnCode !== null,
  };
}

/** What a claim is estimated to cost. */
export const estimateOf = (losses: PrplclaimlossDto[]): number =>
  NumUtil.sum(losses.map(({ sumclaim }) => sumclaim));

/** Under this category an estimate is for losses, not for fees. */
const ofLosses = '0';

/** Asks whether a claim may be estimated at something else than its households are said to get. */
export async function mayDiffer({
  losses,
  households,
}: Pick<Registration, 'losses' | 'households'>): Promise<boolean> {
  const estimates = losses.filter(({ lossfeetype }) => lossfeetype === ofLosses);
  const estimate = estimateOf(estimates);
  const amount = NumUtil.sum(households.map(({ lossamount }) => lossamount));
  if (estimates.length === 0 || estimate === amount) return true;
  const question = `险别预计给付金额合计${estimate}元，与分户赔付金额合计${amount}元不一致，确定生成立案吗？`;
  return userAgrees(question);
}

/** Brings the claim in line with its households and estimates. */
export function updateRegistration({ claim, households, losses }: Registration): void {
  updateTotals(claim, households);
  follow(claim, { sumclaim: estimateOf(losses) });
}

/** What is saved, with copies of all records. */
export async function requestOf(
  { flowid, logno, riskcode }: ClaimSwflogDto,
  { claim, unit, households, losses, remark, summary }: Registration,
): Promise<SaveClaimReqDto> {
  const { usercode } = await AuthService.getUserInfo();
  const counted = isLivestock(riskcode)
    ? (['death', 'kill'] as const)
    : (['noproduction', 'disaster', 'affected'] as const);
  const { chipCode: code, chipName: name } = unit;
  if (!claim.lossesunitcode) assign(claim, { lossesunitcode: code, lossesunitname: name });
  for (const kind of counted) {
    if (claim[`${kind}unit`]) continue;
    claim[`${kind}unit`] = code;
    claim[`${kind}unitname`] = name;
  }
  return SaveClaimReqDto.pickFrom({
    flowid,
    logno,
    claimremark: remark,
    operateType: Operation.draft,
    summaryContext: summary,
    usercode,
    prplclaimDto: PrplclaimDto.fromJson(claim.toJson()),
    prplvirturlitemDtoList: households.map((line) => PrplvirturlitemDto.fromJson(line.toJson())),
    prplclaimlossDtoList: losses.map((line) => PrplclaimlossDto.fromJson(line.toJson())),
  });
}
