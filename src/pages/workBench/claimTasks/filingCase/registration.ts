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

export interface Registration {
  policy: QueryTheLatestCmainDto;
  coverages: PrpcitemkindDto[];
  /** The unit in which the policy counts. */
  unit: ChipDto;
  /** Whom the policy insures. */
  persons: QueryToClaimDto[];
  claim: PrplclaimDto;
  households: HouseholdinfoDto[];
  losses: PrplclaimlossDto[];
  /** What the insured were told. */
  remark: string;
  /** The accident in the reporter's words. */
  summary: string;
  /** False when a part couldn't be had, so that nothing may be saved. */
  isComplete: boolean;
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
  const { policyno, nodetype, nodestatus } = task;
  const registno = task.registno ?? '';
  const isNew = nodestatus === TaskStatus.untouched;
  const [latest, saved, insured, units, summary, filed] = await Promise.all([
    FilingCaseService.queryTheLatestPolicyInfo(QueryTheLatestPolicyInfoReqDto.with({ policyno })),
    FilingCaseService.queryHouseholdinfoByCompensateNo(
      HouseholdinfoReqDto.with({ compensateNo: registno, nodetype, nodestatus }),
      { unread: isNew ? undefined : unread },
    ),
    FilingCaseService.queryToClaim(policyno ?? ''),
    DataDictionaryType.unitcode.pickSoruceList({ riskCode: task.riskcode ?? '' }),
    FilingCaseService.queryText(registno, { unread }),
    isNew ? notFiled : loadFiled(registno, nodetype ?? '', { unread }),
  ]);
  const policy = latest.queryTheLatestCmainDto ?? new QueryTheLatestCmainDto();
  const { claim, losses, remark } = filed;
  // A new claim is made of its policy.
  const origin = claim ? latest.rtnCode : latest.queryTheLatestCmainDto;
  const answers = [origin, saved.rtnCode, insured.rtnCode, summary];
  return {
    policy,
    coverages: latest.prpcitemkindDtoList ?? [],
    unit: getChipDtoWithSourceList(policy.unitcode, units),
    persons: insured.queryToClaimList ?? [],
    claim: claim ?? PrplclaimDto.ofPolicy(policy, registno),
    households: saved.householdinfoDtoList?.length
      ? saved.householdinfoDtoList
      : [HouseholdinfoDto.with({ serialno: 1 })],
    losses: losses.length
      ? losses
      : [PrplclaimlossDto.with({ currency: policy.currency || 'CNY' })],
    remark,
    summary: summary ?? '',
    isComplete: filed.isComplete && !answers.includes(null),
  };
}

interface Filed extends Pick<Registration, 'losses' | 'remark' | 'isComplete'> {
  /** Null when the report has no claim yet. */
  claim: PrplclaimDto | null;
}

const notFiled: Filed = { claim: null, losses: [], remark: '', isComplete: true };

async function loadFiled(registno: string, nodetype: string, reading: Reading): Promise<Filed> {
  const claim = await FilingCaseService.queryByClaimNo(registno, reading);
  if (!claim) return { ...notFiled, claim: new PrplclaimDto(), isComplete: false };
  if (!claim.claimno) return notFiled;
  const [estimate, message] = await Promise.all([
    FilingCaseService.queryClaimLossList(claim.claimno, reading),
    FilingCaseService.queryPrplmessage(nodetype, registno, { queryList: false, ...reading }),
  ]);
  return {
    claim,
    losses: estimate.prplclaimlossDtoList ?? [],
    remark: message.context ?? '',
    isComplete: estimate.rtnCode !== null && message.rtnCode !== null,
  };
}

/** What is saved, with copies of all records. */
export async function requestOf(
  { flowid, logno, riskcode }: ClaimSwflogDto,
  { claim, coverages, unit, households, losses, remark, summary }: Registration,
): Promise<SaveClaimReqDto> {
  const { usercode } = await AuthService.getUserInfo();
  const counted = isLivestock(riskcode)
    ? (['death', 'kill'] as const)
    : (['noproduction', 'disaster', 'affected'] as const);
  const { chipCode: code, chipName: name } = unit;
  // Without a unit they keep their own.
  if (code) {
    assign(claim, { lossesunitcode: code, lossesunitname: name });
    for (const kind of counted) {
      claim[`${kind}unit`] = code;
      claim[`${kind}unitname`] = name;
    }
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
    prplclaimlossDtoList: losses.map((line) =>
      PrplclaimlossDto.fromJson({
        ...line.toJson(),
        itemkindno: coverageNumberOf(line, coverages),
      }),
    ),
  });
}

/** Nobody enters the number of a coverage: it is that of the chosen one, and several may be alike. */
function coverageNumberOf(
  { kindcode, itemcode, itemkindno }: PrplclaimlossDto,
  coverages: PrpcitemkindDto[],
): number | null {
  const numbers = coverages
    .filter((coverage) => coverage.kindcode === kindcode && coverage.itemcode === itemcode)
    .map((coverage) => coverage.itemkindno);
  return numbers.length === 0 || numbers.includes(itemkindno) ? itemkindno : numbers[0]!;
}
