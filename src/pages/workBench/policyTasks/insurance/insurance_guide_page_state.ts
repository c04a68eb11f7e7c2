import { CommonTools } from '@/controller/event/common_tools';
import { AuthService } from '@/controller/session/auth_service';
import { AdministrationModel, areaName } from '@/model/common/administration_model';
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { PageMode } from '@/model/workbench/policyTasks/customer/customer_type';
import type { ProductKindBaseDto } from '@/model/workbench/policyTasks/product_kind_base_dto';
import {
  type ProposalSaveReq,
  usualDates,
} from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import type { RiskDetailRsp } from '@/model/workbench/policyTasks/risk';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { AnswerState } from '@/provider/answer_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { nameOf } from '@/services/common/fill_name';
import { InsuranceListService } from '@/services/workbench/policyTasks/insurance_list_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { DateUtil } from '@/utils/date_util';
import { lookUp, propose } from '@/utils/filled_in';
import { oneAtATime } from '@/utils/one_at_a_time';
import { StringExt } from '@/utils/string_ext';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { userAgrees } from '@/widgets/base/answer_to';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { riskRows } from '@/widgets/pickers/risk_rows';
import { renewHouseholds } from '../customer/corrected_household';
import { chooseFarmers } from '../customer/customer_list_page';
import type { OpenedProposal } from './load_proposal';
import { openNewProposal } from './open_new_proposal';
import {
  beginLater,
  copyProposal,
  forgetRisk,
  giveTo,
  newProposal,
  rememberChoices,
  renewPolicy,
  setArea,
} from './start_proposal';
import { countHouseholds, targetName, updateQuantities } from './steps/household_quantities';
import { offeredCoverages, shortRate } from './steps/looked_up';
import { ProposalEntries } from './steps/proposal_editor';

/** How many days an insurance may last where its risk doesn't say. */
const usualLongest = 366;

/** What was left of an earlier proposal. */
type Left = Partial<Pick<ProposalEntries, 'proposal' | 'households'>>;

const shortRateMethod = { shortrateflag: '3', shortrateflagname: '不计' };

export class InsuranceGuidePageState extends AnswerState<ProposalSaveReq> {
  /** The coverages that the risk offers, the main ones first; null until they have loaded. */
  riskKindList: PrpTitemkindMain[] | null = null;
  /** Whether there was no answer, which doesn't mean that the risk offers none. */
  isKindListMissing = false;
  /** The chosen ones, as they were tapped. */
  selectedKindList: PrpTitemkindMain[] = [];
  /** The households, with what each of them insures. */
  customerList: CustomerListRespDto[] = [];
  /** Those whom the user is just choosing. */
  private choosing: CustomerListRespDto[] | null = null;
  /** What is laid down for the risk; null until it is known. */
  private riskDetail: RiskDetailRsp | null = null;
  private readonly run = oneAtATime();
  /** The choices, and then what is entered into the proposal, until it is saved. */
  private entries?: UnsavedEntries<ProposalEntries>;
  /** Whether it is still the choices. */
  private keepsChoices = false;
  private readonly fields = new RecordFields<PrpTmain>(
    () => this.main,
    () => this.setState(),
  );

  override dispose(): void {
    this.entries?.close();
  }

  /** What is being prepared; null until it has loaded. */
  get proposalSaveReq() {
    return this.answer;
  }

  // What the phone keeps: the households of a village aren't chosen again in a minute.

  get households() {
    const chosen = this.choosing ?? this.customerList;
    return chosen.length > 0 ? chosen : null;
  }

  get proposal() {
    return this.households && this.answer;
  }

  get chosenKinds() {
    return this.households && this.selectedKindList;
  }

  protected async ask(): Promise<ProposalSaveReq | null> {
    const { proposalno, policyno } = this.route.map as Record<string, string | undefined>;
    if (proposalno) this.answer = await copyProposal(proposalno);
    else if (policyno) this.answer = await renewPolicy(policyno);
    else this.answer = await newProposal();
    if (this.answer && this.mounted) this.begin(this.answer);
    return this.answer;
  }

  private begin(proposal: ProposalSaveReq): void {
    this.followToday();
    this.resume();
    this.selectedKindList = proposal.coverages.map((kind) =>
      assign(kind, { calculateflag: proposal.calculateflagOf(kind) }),
    );
    this.loadRisk();
  }

  private get main(): PrpTmain {
    return this.proposalSaveReq!.tmainQueryDetailRespDto!;
  }

  private get isGreenhouse(): boolean {
    return this.main.templatecode === TemplateCode.greenhouses;
  }

  /** Whoever comes back to the guide the next morning begins with that day. */
  private followToday(): void {
    const { startdate, enddate, operatedate, signdate } = usualDates();
    propose(this.main, { operatedate, signdate });
    // A renewal goes on where its policy ends.
    if (!this.route.map.policyno) propose(this.main, { startdate, enddate });
    this.setState();
  }

  // What a risk brings along

  private loadRisk(): void {
    if (!this.main.riskcode) return;
    this.getRiskDetail();
    this.getRiskItem();
  }

  /** The limits of the risk, and what its proposals begin with. */
  private async getRiskDetail(): Promise<void> {
    const riskCode = this.main.riskcode ?? '';
    const detail = await InsuranceListService.getRiskDetail(riskCode);
    if (!detail || Object.values(detail).every((value) => value === null)) return;
    const { awardfill } = detail;
    const businesstype1 = detail.businesstypeagr ?? '01';
    const paymode = detail.coverageconfirmtype ?? '2';
    const [type, award, paymodename] = await Promise.all([
      nameOf(DataDictionaryType.businessType, businesstype1, riskCode),
      nameOf(DataDictionaryType.awardfill, awardfill),
      nameOf(DataDictionaryType.amountConfirmMethod, paymode),
    ]);
    // Another risk may have been chosen meanwhile.
    if (riskCode !== this.main.riskcode) return;
    this.riskDetail = detail;
    assign(this.main, {
      paymode,
      paymodename,
      businesstype1,
      businesstype1name: type || businesstype1,
      ...(businesstype1 === '02' && { awardfill, awardfillname: award }),
    });
    this.setState();
  }

  getRiskItem = async (): Promise<void> => {
    const { riskcode } = this.main;
    this.riskKindList = null;
    this.setState();
    const offered = await offeredCoverages(this.main).catch(() => null);
    if (riskcode !== this.main.riskcode) return;
    this.isKindListMissing = !offered;
    this.riskKindList = inOrder((offered ?? []).map(coverageOf));
    this.setState();
  };

  /** The offered coverages, and chosen ones that are no longer offered. */
  get shownKindList(): PrpTitemkindMain[] {
    const { riskKindList, selectedKindList } = this;
    // A chosen one may have other figures than the one that is offered now.
    const offered = (riskKindList ?? []).map((kind) => selectedKindList.find(isSame(kind)) ?? kind);
    return inOrder([...offered, ...selectedKindList.filter((kind) => !offered.includes(kind))]);
  }

  // The user's choices

  get rows() {
    const { riskClass, risk } = riskRows(
      this.fields,
      ['classcode', 'classcodename'],
      ['riskcode', 'riskCodeName'],
      {
        onOtherClass: () => this.changeRisk(''),
        onOtherRisk: ({ templatecode }) => this.changeRisk(templatecode),
      },
    );
    return {
      riskClass,
      risk,
      area: this.fields.pick(areaName(this.main), () => this.selectArea()),
      households: this.fields.pick(
        this.customerList.map(({ customerName }) => customerName).join('、'),
        () => this.selectFenHu(),
      ),
      start: this.fields.date('startdate', { title: '保险起期' }),
      end: this.fields.date('enddate', { title: '保险止期' }),
    };
  }

  private changeRisk(templatecode: string): void {
    this.main.templatecode = templatecode;
    forgetRisk(this.proposalSaveReq!);
    this.customerList = [];
    this.riskKindList = null;
    this.selectedKindList = [];
    this.riskDetail = null;
    this.setState();
    this.loadRisk();
  }

  private selectArea(): Promise<void> {
    const { main } = this;
    const place = () => [main.administration4 ?? '', main.administration5 ?? ''].join();
    const before = place();
    return AdministrationDialog.show(
      (area) => {
        setArea(this.proposalSaveReq!, area);
        // What they insure lies in the old one.
        if (place() !== before) this.customerList = [];
        this.setState();
      },
      AdministrationModel.formJson(main.toJson()),
      { minLevel: 4 },
    );
  }

  private async selectFenHu(): Promise<void> {
    const { main, selectedKindList, customerList } = this;
    if (!main.administration4) return void Alert('请先选择行政区划');
    if (selectedKindList.length === 0) return void Alert('请至少选择一条主险');
    const chosen = await chooseFarmers({
      mode: PageMode.select,
      groupNames: this.isGreenhouse ? selectedKindList.map(targetName) : ['投保标的'],
      templateCode: main.templatecode ?? '',
      chosen: customerList,
      area: AdministrationModel.formJson(main.toJson()),
      onSelect: (farmers) => {
        this.choosing = farmers;
      },
    });
    this.choosing = null;
    if (chosen) this.customerList = chosen;
    this.setState();
  }

  isSelected = (kind: PrpTitemkindMain) => this.selectedKindList.some(isSame(kind));

  onSelect(kind: PrpTitemkindMain): void {
    const { selectedKindList, isGreenhouse } = this;
    // They chose their greenhouses for each coverage.
    if (isGreenhouse) this.customerList = [];
    if (this.isSelected(kind)) {
      this.selectedKindList = selectedKindList.filter((other) => !isSame(kind)(other));
    } else if (isMain(kind) && !isGreenhouse && selectedKindList.some(isMain)) {
      return void Alert('只能选择一个主险');
    } else this.selectedKindList = [...selectedKindList, kind];
    this.setState();
  }

  // On to the editor

  onConfirm = (): Promise<void> =>
    this.run(async () => {
      this.followToday();
      const isResumed =
        !this.keepsChoices && (await this.resume((left) => this.questionAbout(left)));
      if (!isResumed && (await this.isReady())) await this.goToProposal();
    });

  /** The user may have chosen something else since. */
  private questionAbout({ proposal, households }: Left): string {
    const { main } = this;
    const left = PrpTmain.with({ ...proposal!.tmainQueryDetailRespDto });
    beginLater(left);
    const period = ({ startdate, enddate }: PrpTmain) => `${startdate}至${enddate}`;
    const farmers = households!.map(withTargets);
    const chosen = this.customerList.map(withTargets);
    const missing = farmers.filter((farmer) => !chosen.includes(farmer));
    const kinds = (coverages: PrpTitemkindMain[]) =>
      coverages.map(({ kindname }) => kindname).join('、');
    const facts = [
      ['险种', left.riskCodeName, main.riskCodeName],
      ['行政区划', areaName(left), areaName(main)],
      ['保险期间', period(left), period(main)],
      [
        '分户',
        farmers.join(),
        chosen.join(),
        StringExt.firstOfHouseholds(missing.length > 0 ? missing : farmers),
      ],
      ['险别', kinds(proposal!.coverages), kinds(inOrder(this.selectedKindList))],
    ];
    const others = facts.filter(([, before, now]) => before !== now);
    const differences = others
      .map(([title, before, , shown = before]) => `${title}：${shown || '无'}`)
      .join('\n');
    return others.length > 0
      ? `上次录入的投保单尚未保存，其以下内容与当前选择不同：\n${differences}\n是否恢复？选择“放弃”将按当前选择新建投保单，不保留上次录入的内容。`
      : '上次录入的投保单尚未保存，是否恢复？选择“放弃”将按当前选择新建投保单。';
  }

  /**
   * Goes on with a proposal that was never saved, if there is one and the user wants it. False while there are
   * only choices, which are kept from now on.
   */
  private async resume(question?: (left: Left) => string): Promise<boolean> {
    const { proposalno, policyno } = this.route.map;
    this.entries?.close();
    const entries = new UnsavedEntries(
      ProposalEntries,
      `newProposal${proposalno ?? policyno ?? ''}`,
    );
    this.entries = entries;
    const earlier = new ProposalEntries();
    const isRestored = await entries.restore(earlier, question);
    const { proposal, households, chosenKinds } = earlier;
    if (isRestored) await renewHouseholds(households!);
    if (!isRestored || chosenKinds) {
      if (chosenKinds) this.takeBack(earlier);
      this.keepChoices();
      return false;
    }
    const main = proposal!.tmainQueryDetailRespDto!;
    if (beginLater(main)) {
      assign(proposal!, {
        premiumCalculated: false,
        maxStep: Math.min(proposal!.maxStep, 2),
      });
      Alert(`保险起期已过，已改为${main.startdate}`);
    }
    await this.edit(earlier as OpenedProposal);
    return true;
  }

  private keepChoices(): void {
    this.keepsChoices = true;
    this.entries!.follow(this);
  }

  private takeBack({ proposal, households, chosenKinds }: ProposalEntries): void {
    Object.assign(this.proposalSaveReq!, proposal);
    this.customerList = households!;
    this.selectedKindList = chosenKinds!;
    this.followToday();
    this.loadRisk();
  }

  private async edit(opened: OpenedProposal, isNew = false): Promise<void> {
    // The user was signed out, or has left, while there was a question.
    if (this.route.leaving) return;
    const entries = this.entries!;
    this.keepsChoices = false;
    const isSaved = await openNewProposal({ opened, entries });
    // Whoever comes back at once wants to choose otherwise.
    if (isNew && !isSaved && !entries.hasEntries) return this.keepChoices();
    entries.close();
    if (!isSaved) return;
    CommonTools.refreshStream.add(true);
    // The next one may be for others.
    if (this.mounted) await this.resume();
  }

  /** Whether the choices make a proposal; the user has been told otherwise. */
  private async isReady(): Promise<boolean> {
    const { classcode, riskcode, administration4, startdate, enddate } = this.main;
    const isRefused = (problem: string) => {
      Alert(problem);
      return false;
    };
    if (!classcode || !riskcode) return isRefused('请选择投保险类、险种');
    if (!this.riskDetail) await this.getRiskDetail();
    if (!this.riskDetail) return false;
    const { newCodeCode, maxinsurancesection } = this.riskDetail;
    if (newCodeCode === '05') return isRefused('该险种暂不支持在App出单，请去PC端出单');
    if (!this.selectedKindList.some(isMain)) return isRefused('请至少选择一条主险');
    if (!administration4) return isRefused('请选择行政区划');
    const longest = maxinsurancesection || usualLongest;
    const days = DateUtil.daysBetween(startdate, enddate);
    if (days > longest) return isRefused('保险期限日期差不能超过该产品的最大保险期限！');
    if (longest !== usualLongest || days === 364 || days === 365) return true;
    return userAgrees('保险期限日期差并非一整年，确定继续吗?');
  }

  private async goToProposal(): Promise<void> {
    const { main, customerList, selectedKindList } = this;
    rememberChoices(main);
    for (const kind of selectedKindList) assign(kind, shortRateMethod);
    if (!(await lookUp(selectedKindList, shortRate(main)))) return;

    const { comCode, comName } = await AuthService.getUserInfo();
    giveTo(main, comCode, comName);
    const proposal = assign(this.proposalSaveReq!, {
      titemkindMainQueryDetailRespDtos: selectedKindList.filter(isMain),
      titemkindAttachQueryDetailRespDtos: selectedKindList.filter((kind) => !isMain(kind)),
    });
    const created = { proposal, households: customerList };
    countHouseholds(created);
    if (!(await updateQuantities(created))) return;
    for (const kind of selectedKindList) kind.calulatePremium();
    await this.edit(created, true);
  }
}

/** A household with its herds or plots and their sizes. */
function withTargets({ customerName, targetGroups }: CustomerListRespDto): string {
  const targets = (targetGroups ?? []).flatMap((group) => group.targets);
  const parts = targets.flatMap((target) => [
    [target.breedAddress, target.quantityNumber, target.unitName],
    ...target.plots.map((plot) => [plot.areaPlotName, plot.areaPlotacreage, plot.unitName]),
  ]);
  const named = parts.filter(([name, size]) => name || size).map((part) => part.join(''));
  return named.length > 0 ? `${customerName}（${named.join('、')}）` : (customerName ?? '');
}

const isMain = ({ calculateflag }: PrpTitemkindMain) => calculateflag === '1';

const isSame = (kind: PrpTitemkindMain) => (other: PrpTitemkindMain) =>
  other.itemcode === kind.itemcode && other.kindcode === kind.kindcode;

const inOrder = (kinds: PrpTitemkindMain[]) =>
  kinds.toSorted((a, b) => Number(a.calculateflag) - Number(b.calculateflag));

const coverageOf = (offered: ProductKindBaseDto): PrpTitemkindMain =>
  PrpTitemkindMain.with({
    itemcode: offered.itemcode,
    itemdetailname: offered.itemcname,
    kindcode: offered.kindcode,
    kindname: offered.kindcname,
    rate: offered.rate ?? '0',
    unitamount: offered.coverage ?? '0',
    shortrate: 100,
    calculateflag: offered.calculateflag,
  });
