import { assign } from '@/utils/assign';
import { DateUtil } from '@/utils/date_util';
import { firstOf, JsonRecord, listOf, recordOf, strict, text } from '../../../json_record';
import {
  PrpTaddress,
  PrpTexpense,
  PrpTmaterial,
  PrpTplan,
  PrpTsubsidy,
  TengageSaveReqDto,
} from './proposal_lines';
import { PrpTcoins } from './prp_tcoins';
import { PrpTfee } from './prp_tfee';
import { PrpTinsured } from './prp_tinsured';
import { PrpTitemkindMain } from './prp_titemkind_main';
import { PrpTmain } from './prp_tmain';
import { PrpTmainagri } from './prp_tmainagri';
import { PrpTactualcontroller, PrpTbeneficialowner } from './unit_people';

interface Form {
  /** 1 a proposal, 2 an issued policy. */
  insuranceFlag?: number;
}

const lines = <R extends { toJson(): object }>(type: new () => R) =>
  strict(listOf(() => type)).whenPresent();

/** A whole proposal, as the editor's steps share it and as it is saved. */
export class ProposalSaveReq extends JsonRecord({
  clauseTxt: text,
  /** "0" the first temporary save, "1" a new proposal, "2" a change of one that the gateway has. */
  doType: strict(text),
  /** How the premium is paid: "1" as usual, "2" collected for others, which needs a reason. */
  spcflag: strict(text),
  reason: strict(text),
  holsteinflag: strict(text),
  listType: strict(text),
  // "1" has the gateway store that part anew.
  modifyAddressFlag: strict(text),
  modifyAppliFlag: strict(text),
  modifyClauseTextFlag: strict(text),
  modifyCoinsFlag: strict(text),
  modifyEngageFlag: strict(text),
  modifyExpenseFlag: strict(text),
  modifyFeeFlag: strict(text),
  modifyHouseholdFlag: strict(text),
  modifyInsuredFlag: strict(text),
  modifyItemkindAttachFlag: strict(text),
  modifyItemkindMainFlag: strict(text),
  modifyMainFlag: strict(text),
  modifyMaterialFlag: strict(text),
  modifyPlanFlag: strict(text),
  modifySubsidyFlag: strict(text),
  modifyactualcontroller: strict(text),
  modifybeneficialowner: text,
  insurancecode: text,
  /** Where the gateway keeps the list of households until the proposal is saved. */
  redisKey: strict(text),
  tMaterialDtos: lines(PrpTmaterial),
  tactualcontrollerDtos: lines(PrpTactualcontroller),
  tbeneficialownerDtos: lines(PrpTbeneficialowner),
  tcoinsDto: lines(PrpTcoins),
  tengageQueryDetailRespDtos: lines(TengageSaveReqDto)
    .from('prpCengageDtoList')
    .or('tengageQueryDetailRespDtos'),
  taddressQueryDetailRespDtos: lines(PrpTaddress)
    .from('prpCaddressDtoList')
    .or('taddressQueryDetailRespDtos'),
  /** The applicants. */
  tappliQueryDetailjRespDtos: lines(PrpTinsured)
    .from('policyApplicantInfoDtoList')
    .or('tappliQueryDetailjRespDtos'),
  texpenseQueryDetailRespDtos: lines(PrpTexpense)
    .from('policyPrpcexpenseDtoList')
    .or('texpenseQueryDetailRespDtos'),
  tfeeQueryDetailRespDtos: strict(firstOf(() => PrpTfee)).whenPresent(),
  tinsuredQueryDetailjRespDtos: lines(PrpTinsured)
    .from('policyInsuredInfoDtoList')
    .or('tinsuredQueryDetailjRespDtos'),
  /** The additional coverages. */
  titemkindAttachQueryDetailRespDtos: lines(PrpTitemkindMain),
  titemkindMainQueryDetailRespDtos: lines(PrpTitemkindMain),
  tmainQueryDetailRespDto: strict(recordOf(() => PrpTmain)).whenPresent(),
  tmainagriDto: strict(recordOf(() => PrpTmainagri))
    .whenPresent()
    .whenAbsent(() => new PrpTmainagri()),
  tplanQueryDetailRespDtos: lines(PrpTplan)
    .from('policyPrpcplanDtoList')
    .or('tplanQueryDetailRespDtos'),
  tsubsidyQueryDetailRespDtos: lines(PrpTsubsidy)
    .from('policyPrpCsubsidyDtoList')
    .or('tsubsidyQueryDetailRespDtos'),
  /** "0" when the gateway forbids changes on the device. */
  appModifyFlag: strict(text).readOnly(),
}) {
  spcflagname: string | null = null;
  /** Null counts as true. */
  canEdit: boolean | null = true;
  /** Whether households were added or removed, so that their list is saved first. */
  householdChanged = false;
  /** Whether a household has taken the place of a person, and the user hasn't seen that yet. */
  hasNewPersons = false;
  /** Whether the premium is that of the present households, quantities and short rate. */
  premiumCalculated = false;
  /** The furthest step of the editor that can be opened, from 0 to 5. */
  maxStep = 0;

  /** All coverages, the main ones first. */
  get coverages(): PrpTitemkindMain[] {
    return [
      ...(this.titemkindMainQueryDetailRespDtos ?? []),
      ...(this.titemkindAttachQueryDetailRespDtos ?? []),
    ];
  }

  /** Whether the insured pay a part of the premium. */
  get isSelfPaid(): boolean {
    const plan = this.tplanQueryDetailRespDtos ?? [];
    return (plan.find(({ payreason }) => payreason === 'R10')?.planfee ?? 0) > 0;
  }

  /** Whether that part is collected for them, which must be applied for. */
  get isCollected(): boolean {
    return this.isSelfPaid && this.spcflag === '2';
  }

  /** "1" for a main coverage, "2" for an additional one, as the products have it. */
  calculateflagOf(coverage: PrpTitemkindMain): string {
    return this.titemkindMainQueryDetailRespDtos?.includes(coverage) ? '1' : '2';
  }

  /** A new proposal with what is usual. */
  static init(): ProposalSaveReq {
    const proposal = new ProposalSaveReq();
    proposal.initProposal();
    proposal.tmainQueryDetailRespDto = PrpTmain.with({ ...usualFields, ...usualDates() });
    return proposal;
  }

  static override fromJson<R>(
    this: new () => R,
    json: unknown,
    { insuranceFlag = 1 }: Form = {},
  ): R {
    const proposal = super.fromJson(json) as ProposalSaveReq;
    proposal.canEdit = null;
    const policy = Policy.fromJson(json);
    const coverages = policy.policyPrpcitemkindDtoList;
    if (coverages) {
      const isMain = ({ kindflag }: PrpTitemkindMain) => kindflag === '1';
      for (const coverage of coverages) coverage.flag = isMain(coverage) ? ' 1' : ' 2';
      proposal.titemkindMainQueryDetailRespDtos ??= coverages.filter(isMain);
      proposal.titemkindAttachQueryDetailRespDtos = coverages.filter((line) => !isMain(line));
    }
    if (insuranceFlag === 2) {
      proposal.tfeeQueryDetailRespDtos = policy.policyPrpcfeeDto;
      const main = policy.policyPrpcmainDto ?? new PrpTmain();
      proposal.tmainQueryDetailRespDto = assign(main, PolicyHead.fromJson(json));
      if (policy.agri) assign(proposal.tmainagriDto!, policy.agri);
    }
    return proposal as R;
  }

  /** Prepares a proposal that was read for being edited and saved as a whole. */
  initProposal(): void {
    this.doType = '1';
    const flags = Object.keys(this).filter((name) => name.startsWith('modify'));
    Object.assign(this, Object.fromEntries(flags.map((flag) => [flag, '1'])));
    this.canEdit = true;
  }
}

/** A period of a year from tomorrow, entered and signed today. */
export const usualDates = () => ({
  startdate: DateUtil.inDays(1),
  enddate: DateUtil.inDays(365),
  operatedate: DateUtil.getNowDateStr(),
  signdate: DateUtil.getNowDateStr(),
});

const usualFields: Partial<PrpTmain> = {
  edittype: '0',
  edittypename: '新保',
  inspectionflag: '1',
  notificationflag: '1',
  repolicyflag: '0',
  statquantity: '0',
  sumquantity: 100,
  shareholderflag: '0',
  holsteinflag: '0',
  autotransrenewflag: '2',
  autotransrenewflagname: '转账缴费',
  businessnature: '0',
  businessnaturename: '直接业务',
  handlertype: '01',
  handlertypename: '业务员',
  subjectnumber: '00',
  subjectnumbername: '普通农户',
  policypoorfarmerflag: '0',
  policypoorfarmerflagname: '全部非贫困户',
  policysort: '2',
  policysortname: '普通',
  proposaltype: '01',
  proposaltypename: '个人',
  currency: 'CNY',
  judicalscope: '中华人民共和国管辖(港澳台除外)',
  arguesolution: '0',
  arguesolutionname: '其他',
  coinsflag: '0',
  coinsflagname: '非联/共保',
  paymode: '2',
  businesstype1: '01',
  businesstype1name: '中央政策性',
  appflag: '1',
};

/** What an issued policy keeps beside its main record. */
class PolicyHead extends JsonRecord({
  judicalscope: text,
  underwritename: text,
  coinsflag: text,
  coinsflagname: text,
  remark: text,
  arguesolution: text,
  arguesolutionname: text,
}) {}

/** What an issued policy keeps in its main record, and a proposal in the agricultural one. */
class PolicyAgri extends JsonRecord({
  linkedProposalNo: strict(text),
  forestry: strict(text),
  plotType: strict(text),
  plotTypeName: strict(text),
  publicitystarttime: strict(text),
  publicityendtime: strict(text),
}) {}

class Policy extends JsonRecord({
  policyPrpcitemkindDtoList: lines(PrpTitemkindMain),
  policyPrpcfeeDto: strict(recordOf(() => PrpTfee)),
  policyPrpcmainDto: strict(recordOf(() => PrpTmain)),
  agri: strict(recordOf(() => PolicyAgri))
    .from('policyPrpcmainDto')
    .whenAbsent(() => new PolicyAgri()),
}) {}
