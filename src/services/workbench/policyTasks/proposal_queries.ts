// What the gateway keeps of proposals, policies and their households.
import { CacheManager } from '@/controller/cache/cache_manager';
import type {
  CustomerListRespDto,
  TargetGroup,
} from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { HouseholdDetailRespDto } from '@/model/workbench/policyTasks/insurance/household_detail_resp_dto';
import {
  type HouseHoldListResp,
  QueryHouseHoldListRespDto,
} from '@/model/workbench/policyTasks/insurance/query_house_hold_list_resp_dto';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { withQuery } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { safeNum, safeStr } from '@/utils/json_analytic';
import { LogUtil } from '@/utils/log_util';
import { NumUtil } from '@/utils/num_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askContents, askRecord } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { type Reading, reportFailure, succeeded } from '../../api/report_failure';
import { DataDictionaryType as dictionaries } from '../../common/data_dictionary_type';
import { fillName } from '../../common/fill_name';
import { convertArea } from './area_units';

const withoutOverlay = { showLoading: false };

export class ProposalQueries {
  /** A proposal, ready to be edited; an empty one without a main record when it can't be had. */
  static async queryProposalQueryDetailReq(proposalno: string): Promise<ProposalSaveReq> {
    const { data } = await netUtils.post(Api.QUERY_PROPOSA_DETAIL, { proposalno });
    if (!data?.tmainQueryDetailRespDto) {
      reportFailure(Api.QUERY_PROPOSA_DETAIL, data?.rtnMsg);
      return new ProposalSaveReq();
    }
    LogUtil.get().info(`查询投保单详情返回参数：${printable(data)}`);
    const proposal = ProposalSaveReq.fromJson(data);
    proposal.initProposal();
    return proposal;
  }

  /**
   * An issued policy as a proposal; an empty one without a main record when it can't be had. With
   * `cache` it is asked for once, and stays on the device.
   */
  static async queryPolicyInfoByPolicyNo(
    policyno: string,
    { cache = false } = {},
  ): Promise<ProposalSaveReq> {
    const box = CacheManager.openCache();
    const key = `queryPolicyInfoByPolicyNo&policyNo=${policyno}`;
    const copy = cache ? await box.get<string>(key) : null;
    if (copy) return ProposalSaveReq.fromJson(JSON.parse(copy), { insuranceFlag: 2 });

    const response = await netUtils.postParam(Api.QUERY_RENEWAL_INSURANCE, { policyno });
    const data = response?.data;
    if (!data?.policyPrpcmainDto) {
      reportFailure(Api.QUERY_RENEWAL_INSURANCE, data?.rtnMsg);
      return new ProposalSaveReq();
    }
    LogUtil.get().info(`一键续保信息返回参数：${printable(data)}`);
    const policy = ProposalSaveReq.fromJson(data, { insuranceFlag: 2 });
    const main = policy.tmainQueryDetailRespDto!;
    if (main.coinsflag) await fillName(main, 'coinsflag', 'coinsflagname', dictionaries.coinsFlag);
    if (main.arguesolution) {
      await fillName(main, 'arguesolution', 'arguesolutionname', dictionaries.arguesolution);
    }
    const { coinsflagname, arguesolutionname } = main;
    if (cache) box.save(key, JSON.stringify({ ...data, coinsflagname, arguesolutionname }));
    return policy;
  }

  /** The risk of a policy that can be renewed; the empty text for any other number. */
  static async checkPolicyNo(businessNo: string): Promise<string> {
    if (!businessNo) return '';
    try {
      const { data } = await netUtils.post(Api.CHECKPROLICYNO, { businessNo }, withoutOverlay);
      return data?.rtnCode === '0000' ? safeStr(data.classcode) : '';
    } catch {
      return '';
    }
  }

  /** Whether a proposal can be linked to another one. */
  static async checkProposalNo(proposalno: string): Promise<boolean> {
    if (!proposalno) return false;
    const { data } = await netUtils.post(Api.CHECKPROPOSALNO, { proposalno }, withoutOverlay);
    return succeeded(Api.CHECKPROPOSALNO, data);
  }

  /** The households of a stored proposal; null, after a message, without an answer. */
  static async queryAppHouseHoldList(
    businessNo: string,
    reading?: Reading,
  ): Promise<HouseHoldListResp[] | null> {
    const url = withQuery(Api.QUERYHOUSEHOLD, { businessNo });
    const reply = await askContents(QueryHouseHoldListRespDto, '查询分户列表', url, {}, reading);
    return reply && (reply.houseHoldListRespList ?? []);
  }

  /** One household of a stored proposal, which insures something; an empty record, after a message, without. */
  static async queryAppHouseHoldDetailInfo(
    query: Record<string, unknown>,
  ): Promise<HouseholdDetailRespDto> {
    const url = Api.QUERYAPPHOUSEHOLDDETAILINFO;
    const household = await askRecord(HouseholdDetailRespDto, '查询分户详情', url, query);
    return household && succeeded(url, household) ? household : new HouseholdDetailRespDto();
  }

  /**
   * Asks for what the households of a stored proposal insure, where that isn't known yet. Tells
   * whether it is known of all now; the user has been told otherwise.
   */
  static async loadTargets(
    proposal: ProposalSaveReq,
    households: CustomerListRespDto[],
  ): Promise<boolean> {
    let isComplete = true;
    for (const household of households) {
      if (household.lacksTargets) {
        isComplete = false;
        Alert(`${household.customerName}原选的标的已更改，请重新选择该分户`);
        continue;
      }
      if (household.targetGroups?.length) continue;
      const businessNo = proposal.tmainQueryDetailRespDto?.proposalno;
      const { householdTargetRespDto: targets, rtnCode } =
        await ProposalQueries.queryAppHouseHoldDetailInfo({ businessNo, ...household.storedAs });
      household.targetGroups = targets?.length ? groupsOf(proposal, household, targets) : null;
      if (household.targetGroups) continue;
      isComplete = false;
      if (!rtnCode) continue;
      // Without any, the household can be chosen again.
      household.targetGroups = [];
      const reason = targets?.length ? '的大棚分属多个险别' : '没有投保标的';
      Alert(`${household.customerName}${reason}，请重新选择该分户`);
    }
    return isComplete;
  }

  /**
   * How much the households insure, in all and, where asked for, by the name of their groups. Areas are
   * given in `unit`, and `usual` is that of the risk.
   */
  static calculateStatquantity(
    households: CustomerListRespDto[],
    perGroup: boolean,
    unit: string | null,
    usual?: string | null,
  ): { total: number; groups: Map<string, number> } {
    const all: (Quantity & { group: string })[] = households
      .flatMap(({ targetGroups }) => targetGroups ?? [])
      .flatMap(({ name: group, targets }) =>
        targets.flatMap(quantitiesOf).map((quantity) => ({ ...quantity, group })),
      );
    const sumOf = (quantities: Quantity[]) =>
      NumUtil.sum(
        [...new Set(quantities.map((quantity) => quantity.unit))].map((own) => {
          const alike = quantities.filter((quantity) => quantity.unit === own);
          return convertArea(NumUtil.sum(alike.map(({ value }) => value)), own, unit, usual);
        }),
      );
    if (!perGroup) return { total: sumOf(all), groups: new Map() };
    const names = new Set(all.map(({ group }) => group));
    const groups = new Map(
      [...names].map((name) => [name, sumOf(all.filter(({ group }) => group === name))]),
    );
    return { total: NumUtil.sum([...groups.values()]), groups };
  }
}

interface Quantity {
  value: number;
  unit: string | null;
}

/** Heads of a herd, or the acreage of each plot. */
export const quantitiesOf = ({ parts }: CustomerTargetDto): Quantity[] =>
  parts.map((part) => ({
    value: safeNum('quantityNumber' in part ? part.quantityNumber : part.areaPlotacreage),
    unit: part.unit,
  }));

/**
 * What a stored household insures, under the names that it was chosen by. Greenhouses are chosen for each
 * coverage, but the gateway only keeps what these insure. Where several insure the same, each greenhouse
 * comes once for each of them; null where that isn't so, since nobody can tell then which are whose.
 */
function groupsOf(
  proposal: ProposalSaveReq,
  { itemCode, itemName }: CustomerListRespDto,
  targets: CustomerTargetDto[],
): TargetGroup[] | null {
  const { templatecode } = proposal.tmainQueryDetailRespDto ?? {};
  if (templatecode !== TemplateCode.greenhouses) return [{ name: 'itemName', targets }];
  const item = `${itemCode ?? ''}-${itemName ?? ''}`;
  const kinds = proposal.coverages
    .filter(({ itemcode, itemdetailname }) => `${itemcode}-${itemdetailname}` === item)
    .map(({ kindname }) => kindname);
  if (kinds.length < 2) return [{ name: `${kinds[0] ?? '设施大棚种植保险'}-${item}`, targets }];

  const plots = targets.flatMap((target) => target.customerTargetPlantNoDtoList ?? []);
  const sameAs = (plot: object) =>
    plots.filter((other) => JSON.stringify(other) === JSON.stringify(plot));
  if (plots.some((plot) => sameAs(plot).length !== kinds.length)) return null;
  return kinds.map((kind, index) => ({
    name: `${kind}-${item}`,
    targets: targets.map((target) =>
      assign(CustomerTargetDto.fromJson(target.toJson()), {
        customerTargetPlantNoDtoList: (target.customerTargetPlantNoDtoList ?? []).filter(
          (plot) => sameAs(plot)[index] === plot,
        ),
      }),
    ),
  }));
}
