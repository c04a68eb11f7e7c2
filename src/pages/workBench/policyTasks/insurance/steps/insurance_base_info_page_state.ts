import {
  AdministrationModel,
  areaName,
  lastAdministration,
} from '@/model/common/administration_model';
import { PrpTaddress } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import type { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import type { PrpTmainagri } from '@/model/workbench/policyTasks/proposal/prp_tmainagri';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { InsuranceListService } from '@/services/workbench/policyTasks/insurance_list_service';
import { ProposalNames } from '@/services/workbench/policyTasks/proposal_names';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { DateUtil, dayMs } from '@/utils/date_util';
import { parseNumber, safeNum } from '@/utils/json_analytic';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { DateType } from '@/widgets/pickers/date_pick';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import type { TextKey } from '@/widgets/pickers/record_fields';
import {
  countHouseholds,
  fillHerdStyle,
  isGreenhouse,
  mostHouseholds,
  updateQuantities,
} from './household_quantities';
import { StepState } from './proposal_editor';
import { salesRows } from './sales_rows';
import { followHouseholds } from './update_persons';

const leastPublicityDays = 3;

const yesOrNo: Record<string, string> = { '0': '否', '1': '是' };

const renewed = { edittype: '1', edittypename: '续保' };

type PublicityKey = 'publicitystarttime' | 'publicityendtime';

export class InsuranceBaseInfoPageState extends StepState {
  readonly fields = this.fieldsOf(this.main);
  readonly agriFields = this.fieldsOf(this.agri);

  override async initState(): Promise<void> {
    const { edittype, edittypename } = this.main;
    this.props.firstEdit ??= { edittype, edittypename };
    countHouseholds(this.props);
    if (this.canEdit) {
      fillHerdStyle(this.props);
      // Households change here; persons who are like theirs by now go with them.
      followHouseholds(this.props);
      await updateQuantities(this.props);
    }
    await this.loadNames();
  }

  get agri(): PrpTmainagri {
    return this.proposal.tmainagriDto!;
  }

  get riskCode(): string {
    return this.main.riskcode ?? '';
  }

  private async loadNames(): Promise<void> {
    await ProposalNames.translate(this.proposal);
    this.setState();
  }

  override async check(): Promise<boolean> {
    if (!(await updateQuantities(this.props))) return false;
    // The form requires it, but nobody can choose it there.
    if (!this.main.paymodename) await this.loadNames();
    return super.check();
  }

  householdsChanged(): Promise<void> {
    this.proposal.householdChanged = true;
    // Who is one of them already has to be known as such before anything is corrected.
    if (this.households.length > 0) followHouseholds(this.props);
    countHouseholds(this.props);
    return this.quantitiesChanged();
  }

  private async quantitiesChanged(): Promise<void> {
    // The premium is computed in the third step, which opens once the quantities are known.
    this.clearPremium(0);
    this.setState();
    if (await updateQuantities(this.props)) this.clearPremium();
    this.setState();
  }

  private clearPremium(maxStep = 2): void {
    assign(this.proposal, { premiumCalculated: false, maxStep });
  }

  // Rows that do more than store what is chosen

  get area(): string {
    return areaName(this.main);
  }

  chooseArea = () =>
    AdministrationDialog.show(
      (area) => {
        const before = lastAdministration(this.main);
        assign(
          this.main,
          area.toFields((level) => `administrationname${level}`),
        );
        // Each household is stored with it, as far as they can be changed here.
        const isOther = lastAdministration(this.main) !== before;
        if (isOther && this.households.length <= mostHouseholds) {
          this.proposal.householdChanged = true;
        }
        const [address = PrpTaddress.with({ addressno: 1 }), ...others] =
          this.proposal.taddressQueryDetailRespDtos ?? [];
        address.addressname = this.area;
        this.proposal.taddressQueryDetailRespDtos = [address, ...others];
        this.setState();
      },
      AdministrationModel.formJson(this.main.toJson()),
      { minLevel: 4 },
    );

  /** A code for yes or no, which has no name beside it. */
  flag(key: TextKey<PrpTmain>, none = '否') {
    const code = this.main[key] as string | null;
    return this.fields.pick(yesOrNo[code ?? ''] ?? none, (change) =>
      OVKPickerDataService.pickSingleData(
        ({ chipCode }) => change({ [key]: chipCode }),
        DataDictionaryType.selectedFlag,
        { initCode: code },
      ),
    );
  }

  get renewal() {
    const isRenewal = this.main.repolicyflag === '1';
    return this.fields.pick(isRenewal ? '续保' : '非续保', (change) =>
      OVKPickerDataService.pickSingleData(
        ({ chipCode: repolicyflag }) =>
          change({ repolicyflag, ...(repolicyflag === '1' ? renewed : this.unrenewed) }),
        DataDictionaryType.repolicyflag,
        { initCode: this.main.repolicyflag },
      ),
    );
  }

  /** What the proposal was before it was called a renewal. */
  private get unrenewed() {
    const { firstEdit } = this.props;
    return firstEdit?.edittype === '1' ? { edittype: '0', edittypename: '新保' } : firstEdit;
  }

  checkRenewed = async (): Promise<void> => {
    const { repolicyno, riskcode } = this.main;
    const risk = await ProposalQueries.checkPolicyNo(repolicyno ?? '');
    // Another one may have been typed meanwhile.
    if (repolicyno !== this.main.repolicyno) return;
    if (!risk) Alert('当前输入的投保单/保单无效！');
    else if (risk !== riskcode) Alert('当前输入的投保单/保单和当前险种不一致！');
  };

  checkLinked = () => ProposalQueries.checkProposalNo(this.agri.linkedProposalNo ?? '');

  get quantity() {
    const field = this.fields.typedNumber('statquantity', () => this.clearPremium());
    return {
      ...field,
      // Each coverage of greenhouses has a quantity of its own, and this is their sum.
      labelType: isGreenhouse(this.main) ? ('common' as const) : field.labelType,
      value: parseNumber(field.value ?? '')?.toString() ?? '',
      // It begins with 0, which insures nothing. Without households, it is these that are missing.
      formvalidator: (text: string) =>
        this.households.length === 0 || safeNum(text) > 0 ? null : '请输入承保数量',
    };
  }

  get unit() {
    const { statunitcode } = this.main;
    return this.fields.choice('statunitcode', 'statunitname', DataDictionaryType.unitcode, {
      riskCode: this.riskCode,
      onChosen: ({ chipCode: unitcode, chipName: unitname }) => {
        if (unitcode === statunitcode) return;
        assign(this.main, { unitcode, unitname });
        this.quantitiesChanged();
      },
    });
  }

  get sales() {
    // Taxes and subsidies are those of the institution.
    return salesRows(this.fields, this.main, () => this.clearPremium());
  }

  /** The first or the last day of the insurance. */
  period = (key: 'startdate' | 'enddate', title: string) => ({
    ...this.fields.date(key),
    selectCallback: () =>
      CupertinoPick.showCupertinoDatePicker(
        (day) => this.changePeriod(key, day),
        DateUtil.getDateTime(this.main[key]),
        { title },
      ),
  });

  private async changePeriod(key: 'startdate' | 'enddate', day: string): Promise<void> {
    const { main } = this;
    if (day === main[key]) return;
    const { startdate, enddate }: Partial<PrpTmain> = { ...main, [key]: day };
    if (main.startdate && main.enddate) {
      const risk = await InsuranceListService.getRiskDetail(this.riskCode);
      const most = risk?.maxinsurancesection || Number.POSITIVE_INFINITY;
      if (DateUtil.daysBetween(startdate, enddate) > most) {
        return void Alert('保险期限日期差不能超过该产品的最大保险期限！');
      }
    }
    main[key] = day;
    // Less than a year costs a part of the premium.
    this.clearPremium();
    this.setState();
  }

  /** When the households are made public, or cease to be. */
  publicity = (key: PublicityKey, title: string) => ({
    ...this.agriFields.date(key),
    selectCallback: () =>
      CupertinoPick.showCupertinoDatePicker(
        (_, moment) => this.changePublicity(key, moment.replace(/\.\d+$/, '')),
        DateUtil.getDateTime(this.agri[key]),
        { title, dateType: DateType.YMD_HM },
      ),
  });

  private changePublicity(key: PublicityKey, moment: string): void {
    const { publicitystarttime: start, publicityendtime: end }: Partial<PrpTmainagri> = {
      ...this.agri,
      [key]: moment,
    };
    const [from, to] = [start, end].map((text) => DateUtil.getDateMsByTimeStr(text) ?? 0);
    if (start && end && to! - from! < leastPublicityDays * dayMs) {
      return void Alert('公示止期需在公示起期三日之后，请重新选择');
    }
    this.agri[key] = moment;
    this.setState();
  }
}
