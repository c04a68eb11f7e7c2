import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import type { AdministrationModel } from '@/model/common/administration_model';
import {
  CustomerListReqDto,
  CustomerListRespDto,
  type TargetGroup,
} from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { PageMode } from '@/model/workbench/policyTasks/customer/customer_type';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { ScreenState } from '@/provider/screen_state';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { Alert } from '@/utils/alert';
import { RegexUtil } from '@/utils/regex_util';
import { nameWithNumber } from '@/utils/two_people';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { correctHousehold } from './corrected_household';
import { clashOfEarTags } from './ear_tags';
import { editFarmer } from './edit_farmer';
import { chooseTargets } from './land_selected_page';
import { isOther } from './other_farmer';

/** What a proposal asks for when it lets the user choose its households. */
export interface FarmerChoice {
  mode: PageMode;
  /** What each household has to insure, such as "投保标的" or the names of coverages. */
  groupNames?: string[];
  templateCode?: string;
  area?: AdministrationModel;
  chosen?: CustomerListRespDto[];
  /** Whom the proposal insures already. */
  insured?: CustomerListRespDto[];
  /** Told after each tap whom the user has chosen so far. */
  onSelect?: (chosen: CustomerListRespDto[]) => void;
}

export class CustomerListPageState extends ScreenState<FarmerChoice> {
  /** The latest choice first. */
  chosen = this.props.mode === PageMode.select ? (this.props.chosen ?? []).map(withOwnGroups) : [];
  private query = new CustomerListReqDto();
  readonly list = new PagedRows({
    search: () => ({ ...this.query }),
    fetch: (page, query) => this.load(CustomerListReqDto.with({ ...query, pageNo: page })),
    firstPage: 1,
    // The first page never ends the list.
    isLast: ({ rows, pageNo }) => pageNo > 1 && rows.length < 10,
    keyOf: ({ customerCode }) => customerCode,
  });

  get isSelect(): boolean {
    return this.props.mode === PageMode.select;
  }

  private async load(query: CustomerListReqDto) {
    const page = await CustomerService.queryCustomerListInfo(query);
    if (!page) return null;
    const rows = page.content ?? [];
    if (this.isSelect) for (const row of rows) row.targetGroups = this.groupsOf(row);
    return { rows, pageNo: query.pageNo! };
  }

  /** Targets once chosen for a farmer stay, whatever is searched for meanwhile. */
  private groupsOf(farmer: CustomerListRespDto): TargetGroup[] {
    const { groupNames = [], insured = [] } = this.props;
    const incomplete = insured.find(
      ({ identifyNumber, lacksTargets }) =>
        lacksTargets && identifyNumber === farmer.identifyNumber,
    );
    const known =
      this.chosenLike(farmer) ??
      this.list.rows.find(isSame(farmer)) ??
      (incomplete && withOwnGroups(incomplete));
    return known?.targetGroups ?? groupNames.map((name) => ({ name, targets: [] }));
  }

  private chosenLike(farmer: CustomerListRespDto) {
    return this.chosen.find(isSame(farmer));
  }

  isChosen = (farmer: CustomerListRespDto) => this.chosenLike(farmer) !== undefined;

  /** Looks for the text as a name, a certificate or a phone, whichever it seems to be. */
  search = (text: string): void => {
    this.query = new CustomerListReqDto();
    if (text.trim()) {
      const isName = RegexUtil.isZh(text[0]);
      const criterion = isName
        ? 'customerName'
        : text.length > 11
          ? 'identifyNumber'
          : 'phoneNumber';
      this.query[criterion] = text;
    }
    this.list.reload();
  };

  add(customerType: '1' | '2') {
    return this.openEditor({ customerType });
  }

  askWhatToAdd(): void {
    ShowDialogPage.moreFunction((index) => this.add(index === 0 ? '2' : '1'), {
      titles: ['新增单位农户', '新增个人农户'],
    });
  }

  modify(farmer: CustomerListRespDto) {
    return this.openEditor(farmer.toJson());
  }

  private async openEditor(parameter: Record<string, unknown>): Promise<void> {
    if (await RouterUtil.navigateWithMap('/customer_main/', parameter)) this.list.reload();
  }

  /** Changes a farmer's data while choosing. */
  async edit(farmer: CustomerListRespDto): Promise<void> {
    const saved = await editFarmer(farmer.toJson());
    if (saved) await this.refresh(farmer, saved);
  }

  /** Takes over what the editor has saved; the row stays where it is, with its targets. */
  private async refresh(
    farmer: CustomerListRespDto,
    saved: HistoryCustomerQueryRespDto,
  ): Promise<void> {
    const { certificate } = saved.customerBasicInfoDto!;
    // The user has gone on with another farmer, who gets a row of their own.
    if (!saved.certificates.includes(farmer.certificate)) return this.list.reload();
    // Under another certificate the register has another farmer, with a code of their own.
    const findRow = () => CustomerService.findRow(certificate).catch(() => null);
    const registered = certificate === farmer.certificate ? farmer : await underOverlay(findRow);
    const customerCode = registered?.customerCode ?? null;
    const { chosen, insured = [] } = this.props;
    const rows = [
      farmer,
      this.chosenLike(farmer),
      // Who leaves without a choice has corrected the farmer, too.
      chosen?.find(isSame(farmer)),
      // Claims are paid to the card of the proposal's household.
      ...insured.filter(({ identifyNumber }) => identifyNumber === farmer.identifyNumber),
    ];
    for (const row of rows.filter((row) => row !== undefined)) {
      correctHousehold(row, saved);
      row.customerCode = customerCode;
    }
    const refusal = this.isChosen(farmer) && this.refusalOf(farmer);
    if (refusal) {
      this.select(farmer);
      Alert(refusal);
    }
    this.list.redraw(farmer);
  }

  /** Names the farmer, since the list may have moved under the finger. */
  delete(farmer: CustomerListRespDto): void {
    const { customerName, identifyNumber } = farmer;
    ShowDialogPage.showCommonDialog(
      `是否删除该农户？\n\n${nameWithNumber([customerName, identifyNumber])}`,
      async () => {
        if (!(await CustomerService.deleteCustomer(farmer.customerCode ?? ''))) return;
        Alert('删除成功');
        this.list.remove(farmer);
      },
    );
  }

  select(farmer: CustomerListRespDto): void {
    if (!this.isSelect) this.chosen = [farmer];
    else if (this.isChosen(farmer)) this.chosen = this.chosen.filter((row) => !isSame(farmer)(row));
    else {
      const refusal = this.refusalOf(farmer);
      if (refusal) return void Alert(refusal);
      this.chosen = [farmer, ...this.chosen.filter(isOther(farmer))];
    }
    this.props.onSelect?.(this.chosen);
    this.setState();
  }

  async chooseTargets(farmer: CustomerListRespDto, group: TargetGroup): Promise<void> {
    const { templateCode = '', area } = this.props;
    const targets = await chooseTargets({
      farmer,
      templateCode,
      area,
      chosen: group.outdated ?? group.targets,
      onSaved: (saved) => this.refresh(farmer, saved),
    });
    if (!targets) return;
    // A chosen farmer's targets have to pass the same tests as those of a new one.
    const refusal = this.isChosen(farmer) && this.refusalOf(farmer, { group, targets });
    if (refusal) return void Alert(refusal);
    Object.assign(group, { targets, outdated: undefined });
    this.setState();
  }

  /** Why a farmer can't be chosen with the present targets, or with others for one group. */
  private refusalOf(
    farmer: CustomerListRespDto,
    change?: { group: TargetGroup; targets: TargetGroup['targets'] },
  ): string | null {
    const { templateCode, insured } = this.props;
    const groups = (farmer.targetGroups ?? []).map((group) =>
      group === change?.group ? { ...group, targets: change.targets } : group,
    );
    const isEmpty = (group: TargetGroup) => countOf(group) === 0;
    if (templateCode === TemplateCode.greenhouses) {
      const empty = groups.find(isEmpty);
      if (empty) return `${empty.name} 未选择投保标的`;
    } else if (groups.length === 0 || isEmpty(groups[0])) return '未选择投保标的';
    const others = [...this.chosen, ...(insured ?? [])].filter(isOther(farmer));
    return templateCode === TemplateCode.herds ? clashOfEarTags(groups, others) : null;
  }

  confirm(): void {
    if (this.chosen.length === 0) Alert('至少选择一个农户');
    else RouterUtil.pop(this.chosen);
  }
}

const isSame = (farmer: CustomerListRespDto) => (other: CustomerListRespDto) =>
  other.customerCode === farmer.customerCode;

/** What is chosen here of their targets counts once the choice is confirmed. */
const withOwnGroups = (farmer: CustomerListRespDto) =>
  CustomerListRespDto.with({
    ...farmer,
    targetGroups: farmer.targetGroups?.map((group) => ({ ...group })) ?? null,
  });

/** How many plots or herds a household insures in a group. */
export const countOf = ({ targets }: TargetGroup): number =>
  targets.flatMap(({ parts }) => parts).length;
