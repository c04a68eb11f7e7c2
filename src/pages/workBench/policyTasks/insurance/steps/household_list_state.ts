import { RouterUtil } from '@/controller/router/router_util';
import { AdministrationModel } from '@/model/common/administration_model';
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { PageMode } from '@/model/workbench/policyTasks/customer/customer_type';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { ScreenState } from '@/provider/screen_state';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { userAgrees } from '@/widgets/base/answer_to';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { chooseFarmers } from '../../customer/customer_list_page';
import { isOther } from '../../customer/other_farmer';
import { openFarmer } from '../insurance_farmer_page';
import { loadHouseholds } from '../load_proposal';
import { mostHouseholds, targetNames } from './household_quantities';
import type { InsuranceBaseInfoPageState } from './insurance_base_info_page_state';

export class HouseholdListState extends ScreenState<InsuranceBaseInfoPageState> {
  /** What the gateway finds wrong with names, certificates, phones and accounts. */
  problems: string[] = [];
  /** A list that grows here stays open for changes. */
  private readonly hadTooMany = this.props.households.length > mostHouseholds;
  isSelecting = false;
  /** The certificates of the households to be deleted. */
  private selected = new Set<string | null>();

  override async initState(): Promise<void> {
    const { canEdit, main } = this.props;
    if (!canEdit || !main.proposalno) return;
    this.problems = await ProposalService.verifyUserFourElements(main.proposalno);
    this.setState();
  }

  /** Whoever has to be chosen again can be, in a long list, too. */
  get hasTooMany(): boolean {
    return this.hadTooMany && !this.props.households.some(isOutdated);
  }

  get canChange(): boolean {
    return this.props.canEdit && !this.hasTooMany;
  }

  get shown(): CustomerListRespDto[] {
    return this.props.households.filter(
      (household, index) => index < mostHouseholds || isOutdated(household),
    );
  }

  isSelected = ({ identifyNumber }: CustomerListRespDto) => this.selected.has(identifyNumber);

  tap(household: CustomerListRespDto): void {
    if (!this.isSelecting) return void this.open(household);
    const { identifyNumber } = household;
    if (!this.selected.delete(identifyNumber)) this.selected.add(identifyNumber);
    this.setState();
  }

  private async open(household: CustomerListRespDto): Promise<unknown> {
    const { canEdit, proposal, main } = this.props;
    const { customerCode, targetGroups, itemCode, itemName } = household;
    if (canEdit && !itemCode && customerCode) {
      const coverages = proposal.coverages.map(({ itemdetailname }) => itemdetailname ?? '');
      return openFarmer({ customerCode, coverages: coverages.join('、'), targetGroups });
    }
    return RouterUtil.navigateWithMap('/insurance_farmer_page/', {
      businessNo: main.proposalno,
      ...(await this.storedAs(household)),
      itemName,
    });
  }

  /** What the gateway knows a household by: a save whose answer was lost may have stored a corrected number. */
  private async storedAs(household: CustomerListRespDto) {
    const { storedAs, identifyNumber } = household;
    if (storedAs.identifyNumber === identifyNumber) return storedAs;
    const stored = await loadHouseholds(this.props.main.proposalno ?? '');
    const isThere = stored?.some((other) => other.identifyNumber === storedAs.identifyNumber);
    return isThere === false ? { ...storedAs, identifyNumber } : storedAs;
  }

  async add(): Promise<void> {
    const { households, main, proposal } = this.props;
    // An ear tag that another household has can't be insured again.
    const isHerd = main.templatecode === TemplateCode.herds;
    const others = households.filter((household) => !isOutdated(household));
    if (isHerd && !(await ProposalQueries.loadTargets(proposal, others))) return;
    const before = JSON.stringify(households);
    const insured = () => JSON.stringify(households.map(({ targetGroups }) => targetGroups));
    const insuredBefore = insured();
    const chosen = await chooseFarmers({
      mode: PageMode.select,
      groupNames: targetNames(proposal),
      templateCode: main.templatecode ?? '',
      area: AdministrationModel.formJson(main.toJson()),
      insured: households,
    });
    let hasOtherType = false;
    let hasDuplicate = false;
    for (const farmer of chosen ?? []) {
      const same = households.filter((other) => !isOther(farmer)(other));
      const known = same.find(
        (other) =>
          isOutdated(other) ||
          other.identifyNumber !== farmer.identifyNumber ||
          numberBefore(other) !== farmer.identifyNumber,
      );
      if (known && (await mayReplace(same, farmer))) {
        // The choice takes the place of all that the proposal has of them, such as one row for each coverage.
        for (const other of same) {
          if (other !== known) households.splice(households.indexOf(other), 1);
        }
        assign(known, { ...farmer, formerNumber: numberBefore(known) });
      } else if (same.length > 0) {
        hasDuplicate ||= !known;
      } else if (households.some(({ customerType }) => customerType !== farmer.customerType)) {
        hasOtherType = true;
      } else households.unshift(farmer);
    }
    // Their data may also have been corrected on the way.
    proposal.householdChanged ||= JSON.stringify(households) !== before;
    if (hasOtherType) Alert('客户类型不一致，已去除');
    if (hasDuplicate) Alert('已去除重复用户');
    if (insured() !== insuredBefore) await this.props.householdsChanged();
    else this.props.setState();
  }

  delete(household: CustomerListRespDto): void {
    ShowDialogPage.showCommonDialog(`是否删除${household.customerName ?? ''}?`, () =>
      this.remove((other) => other === household),
    );
  }

  /** Begins to choose whom to delete, or deletes those who were chosen. */
  deleteSeveral(): void {
    const { selected } = this;
    this.isSelecting = !this.isSelecting;
    // The last question may have been left by the phone's back button.
    if (this.isSelecting) selected.clear();
    this.setState();
    if (selected.size === 0) return;
    ShowDialogPage.showCommonDialog(
      `是否删除这${selected.size}户?`,
      () => this.remove(this.isSelected),
      {
        cancel: () => {
          selected.clear();
          this.setState();
        },
      },
    );
  }

  private remove(isGone: (household: CustomerListRespDto) => boolean): void {
    const { households, proposal } = this.props;
    const gone = households.filter(isGone);
    households.splice(0, households.length, ...households.filter((other) => !gone.includes(other)));
    for (const { identifyNumber } of gone) this.selected.delete(identifyNumber);
    if (households.length === 0) {
      this.isSelecting = false;
      // They were taken from the first household.
      proposal.tappliQueryDetailjRespDtos = [];
      proposal.tinsuredQueryDetailjRespDtos = [];
    }
    this.props.householdsChanged();
  }
}

/** Whether a household has to be chosen again: the farmer is gone, or nobody can tell what they insure. */
const isOutdated = ({ lacksTargets, isGone, targetGroups }: CustomerListRespDto) =>
  lacksTargets || isGone || targetGroups?.length === 0;

/** Which of a farmer's two registrations is the right one, only the user knows. */
async function mayReplace(
  households: CustomerListRespDto[],
  { customerName, identifyNumber }: CustomerListRespDto,
): Promise<boolean> {
  const other = households.find(
    (household) => !isOutdated(household) && household.identifyNumber !== identifyNumber,
  );
  if (!other) return true;
  // Masked, the two numbers may look the same.
  return userAgrees(
    `“${customerName}”已以另一证件号码投保，是否替换其证件号码、银行账户和标的？\n` +
      `投保单中：${other.identifyNumber}\n刚选择的：${identifyNumber}`,
  );
}

/** The number of the certificate before a correction that is only just made. */
const numberBefore = ({ formerNumber, identifyNumber }: CustomerListRespDto) =>
  formerNumber ?? identifyNumber;
