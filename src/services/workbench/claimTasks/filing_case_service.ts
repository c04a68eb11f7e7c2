// The registration of claims. Other claim screens ask it about policies and reports too.
import { CacheManager } from '@/controller/cache/cache_manager';
import {
  type ClaimSwflogReqDto,
  ClaimSwflogResDto,
  PageInfoClaimSwflogDto,
} from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import type { HouseholdinfoReqDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_req_dto';
import { HouseholdinfoRespDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_resp_dto';
import {
  PrplclaimDto,
  QueryClaimDetailResDto,
} from '@/model/workbench/claimTasks/filingcase/query_claim_detail_res_dto';
import { QueryClaimLossListResDto } from '@/model/workbench/claimTasks/filingcase/query_claim_loss_list_res_dto';
import { QueryPrplmessageResDto } from '@/model/workbench/claimTasks/filingcase/query_prplmessage_res_dto';
import type { QueryTheLatestPolicyInfoReqDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_req_dto';
import { QueryTheLatestPolicyInfoResDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_res_dto';
import { QueryToClaimResDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import type { SaveClaimReqDto } from '@/model/workbench/claimTasks/filingcase/save_claim_req_dto';
import { WorkProcessRespDto } from '@/model/workbench/claimTasks/filingcase/work_process_resp_dto';
import type { Json } from '@/platform/http';
import { safeStr } from '@/utils/json_analytic';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import {
  askContents,
  askGateway,
  askPage,
  askSucceeding,
  type RecordType,
} from '../../api/ask_gateway';
import { noteRefusal, type Reading, readReply, succeeded } from '../../api/report_failure';
import { dayMs, hourMs, storedAnswer } from '../../common/stored_answer';

/**
 * The user is told of a refusal, and of a reply that can't be read. What nobody may go on with gives an
 * empty record, which has no `rtnCode`, or null where an answer has none either.
 */
export class FilingCaseService {
  /** A page of tasks; null, after a message, when it is refused. */
  static async queryClaimList(request: ClaimSwflogReqDto): Promise<PageInfoClaimSwflogDto | null> {
    const url = Api.FILINGCASE_LIST;
    const rowsOf = ({ pageInfo }: ClaimSwflogResDto) => pageInfo?.content;
    const reply = await askPage(ClaimSwflogResDto, '立案列表查询', url, request, rowsOf);
    return reply && (reply.pageInfo ?? PageInfoClaimSwflogDto.fromJson({}));
  }

  /** Takes a submitted registration back. */
  static async cancelClaim(task: object): Promise<boolean> {
    return (await askSucceeding('立案撤回', Api.FILINGCASE_CANCEL, task)) !== null;
  }

  /** A policy as it stands now, or stood at most a day ago. */
  static queryTheLatestPolicyInfo(
    request: QueryTheLatestPolicyInfoReqDto,
  ): Promise<QueryTheLatestPolicyInfoResDto> {
    return ofPolicy(QueryTheLatestPolicyInfoResDto, Api.QUERYPOLICYINFO, request, {
      asked: `查询最新保单信息接口：${printable(request)}`,
      answered: '查询最新保单信息接口返回信息：',
      maxAge: dayMs,
    });
  }

  /** Whom a policy insures, or insured at most an hour ago. */
  static queryToClaim(policyno: string): Promise<QueryToClaimResDto> {
    const request = { policyno };
    return ofPolicy(QueryToClaimResDto, Api.QUERYTOCLAIM, request, {
      asked: `查询承保分户信息接口入参：${policyno}`,
      answered: '查询承保分户信息返回信息：',
      maxAge: hourMs,
    });
  }

  /** A text that belongs to a report: "1" is the accident in the reporter's words. */
  static async queryText(
    registno: string,
    { texttype = '1', ...reading }: Reading & { texttype?: string } = {},
  ): Promise<string | null> {
    const request = { registno, texttype };
    const asked = `查询出险摘要接口：${registno}`;
    const reply = await askGateway('查询出险摘要', Api.QUERYTEXT, request, { asked });
    if (!reply) return null;
    const context = safeStr(reply.context);
    if (reply.rtnCode !== '0000' && !context) {
      noteRefusal(Api.QUERYTEXT, reply, { title: '出险摘要', ...reading });
    }
    return context;
  }

  /** What the insured were told; with `queryList` false at the node `nodetype` alone. */
  static async queryPrplmessage(
    nodetype: string,
    registno: string,
    {
      queryList = true,
      showLoading = false,
      ...reading
    }: Reading & { queryList?: boolean; showLoading?: boolean } = {},
  ): Promise<QueryPrplmessageResDto> {
    const url = queryList ? Api.CLAIM_SITUATION_RECORD : Api.QUERYPRPLMESSAGE;
    const request = { registno, nodetype };
    const reply = await askContents(QueryPrplmessageResDto, '查询理赔联系记录', url, request, {
      asked: `查询理赔联系记录入参：${registno}${nodetype}`,
      showLoading,
      ...reading,
    });
    return reply ?? QueryPrplmessageResDto.with({ prplmessageDtoList: [] });
  }

  /** What the coverages of a claim are estimated to cost. */
  static async queryClaimLossList(
    claimno: string,
    reading?: Reading,
  ): Promise<QueryClaimLossListResDto> {
    const url = Api.QUERYLOSSLIST;
    const asked = `查询险别估损信息接口入参：${claimno}`;
    const title = '查询险别估损信息';
    const options = { asked, ...reading };
    const reply = await askContents(QueryClaimLossListResDto, title, url, { claimno }, options);
    return reply ?? new QueryClaimLossListResDto();
  }

  /** The claim filed for a report; an empty record when there is none yet. */
  static async queryByClaimNo(registno: string, reading?: Reading): Promise<PrplclaimDto | null> {
    const url = Api.QUERYBYCLAIMNO;
    const asked = `查询立案信息接口入参：${registno}`;
    const reply = await askContents(
      QueryClaimDetailResDto,
      '查询立案信息',
      url,
      { registno },
      { asked, ...reading },
    );
    return reply && (reply.prplclaimDto ?? new PrplclaimDto());
  }

  /** What each household has lost. */
  static async queryHouseholdinfoByCompensateNo(
    request: HouseholdinfoReqDto,
    reading?: Reading,
  ): Promise<HouseholdinfoRespDto> {
    const url = Api.QUERYHOUSEINFO;
    const asked = `查询出险分户信息接口入参：${printable(request)}`;
    const reply = await askContents(HouseholdinfoRespDto, '查询出险分户信息', url, request, {
      asked,
      ...reading,
    });
    return reply ?? new HouseholdinfoRespDto();
  }

  /**
   * The number of the saved claim, or of its report where the gateway doesn't tell; the empty text after
   * a refusal, null when nobody knows.
   */
  static async saveClaimInfo(request: SaveClaimReqDto): Promise<string | null> {
    const url = Api.SAVECLAIMINFO;
    const asked = `立案暂存提交入参：${printable(request)}`;
    const reply = await askGateway('立案暂存提交', url, request, { asked });
    if (!reply || !succeeded(url, reply)) return reply && '';
    return safeStr(reply.claimno) || safeStr(request.prplclaimDto?.registno);
  }

  /** How a claim went from node to node. */
  static async findWorkFlowList(registno: string): Promise<WorkProcessRespDto> {
    const url = Api.FINDWORKFLOWLIST;
    const request = { registno };
    const reply = await askContents(WorkProcessRespDto, '理赔流程记录', url, request, {
      asked: `查询理赔流程记录入参：${registno}`,
      showLoading: false,
    });
    return reply ?? new WorkProcessRespDto();
  }
}

/** What all claim screens share for a time, as the text of the whole reply. */
async function ofPolicy<T extends RecordType>(
  type: T,
  url: string,
  request: { policyno: string | null },
  { asked, answered, maxAge }: { asked: string; answered: string; maxAge: number },
): Promise<InstanceType<T>> {
  const reply = await storedAnswer<Json>(
    `${url}?policyno=${request.policyno}`,
    async () => {
      const data = await askGateway('', url, request, { asked, answered });
      return data && readReply(url, () => type.fromJson(data)) && data;
    },
    {
      cache: CacheManager.openCache(),
      ages: [maxAge],
      isKept: ({ rtnCode }) => rtnCode === '0000',
    },
  );
  if (reply && reply.rtnCode !== '0000') noteRefusal(url, reply);
  const record = reply && readReply(url, () => type.fromJson(reply));
  return (record ?? new type()) as InstanceType<T>;
}
