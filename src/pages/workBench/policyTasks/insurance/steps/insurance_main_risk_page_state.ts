import { ChipDto } from '@/model/common/chip_dto';
import type { ProductKindBaseDto } from '@/model/workbench/policyTasks/product_kind_base_dto';
import { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { InsuranceService } from '@/services/workbench/policyTasks/insurance_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { lookUp } from '@/utils/filled_in';
import { safeNum } from '@/utils/json_analytic';
import { showLack } from '@/widgets/controls/show_lack';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { controllerProblem } from '../proposal_problems';
import { updateQuantities } from './household_quantities';
import { offeredCoverages, shortRate, subsidies } from './looked_up';
import { StepState } from './proposal_editor';
import { updatePersons } from './update_persons';

export class InsuranceMainRiskPageState extends StepState {
  /** The coverages of the risk; none until they are known. */
  private offered: ProductKindBaseDto[] = [];

  override initState(): void {
    if (!this.canEdit) return;
    this.priceLines();
    this.loadOffered();
    this.renewShortRates();
  }

  private priceLines(): void {
    for (const line of this.proposal.coverages) {
      const before = [line.amount, line.premium].map(safeNum);
      if (!this.isGreenhouse) line.quantity = this.main.statquantity;
      line.calulatePremium();
      // The totals are those of other lines then.
      if (safeNum(line.amount) !== before[0] || safeNum(line.premium) !== before[1]) {
        this.proposal.premiumCalculated = false;
      }
    }
    this.setState();
  }

  get isGreenhouse(): boolean {
    return this.main.templatecode === TemplateCode.greenhouses;
  }

  get mainLines(): PrpTitemkindMain[] {
    return this.proposal.titemkindMainQueryDetailRespDtos ?? [];
  }

  get additionalLines(): PrpTitemkindMain[] {
    return this.proposal.titemkindAttachQueryDetailRespDtos ?? [];
  }

  /** The amount and the premium of all lines; none while they are those of other lines. */
  get totals(): { sumamount: number; sumpremium: number } {
    const { sumamount, sumpremium } = this.main;
    const isKnown = this.proposal.premiumCalculated || !this.canEdit;
    return { sumamount: (isKnown && sumamount) || 0, sumpremium: (isKnown && sumpremium) || 0 };
  }

  /** Whether additional coverages can be added and removed. */
  get canAdd(): boolean {
    return this.canEdit && !this.isGreenhouse && this.additionalLines.length > 0;
  }

  rowsOf(line: PrpTitemkindMain) {
    const fields = this.fieldsOf(line);
    const number = (key: 'unitamount' | 'rate') =>
      fields.typedNumber(key, () => this.change(line, {}));
    return { ...fields, number };
  }

  addRiskItem = (): void => {
    const line = PrpTitemkindMain.with({
      itemdetailname: '',
      kindcode: '',
      kindname: '',
      rate: '',
      unitamount: '',
      shortrate: 100,
      quantity: this.main.statquantity,
    });
    this.additionalLines.push(line);
    this.outdate();
    this.renewShortRates();
  };

  addAnother = async (): Promise<void> => {
    if (await super.check()) this.addRiskItem();
  };

  deleteRiskItem(line: PrpTitemkindMain): void {
    this.additionalLines.splice(this.additionalLines.indexOf(line), 1);
    this.outdate();
  }

  selectKind = async (line: PrpTitemkindMain): Promise<void> => {
    const offered = await this.offeredWith(line);
    if (!offered) return;
    const kinds = new Map<string | null, ChipDto>();
    for (const { kindcode, kindcname } of offered) {
      if (!kinds.has(kindcode)) kinds.set(kindcode, ChipDto.of(kindcode, kindcname));
    }
    const choose = ({ chipCode: kindcode, chipName: kindname }: ChipDto) => {
      if (kindcode === line.kindcode) return;
      assign(line, { kindcode, kindname, itemcode: '', itemdetailname: '' });
      this.outdate();
    };
    await OVKCupertinoPick.dropSingleSelect(choose, [...kinds.values()], {
      initCode: line.kindcode,
    });
  };

  selectRiskItem = async (line: PrpTitemkindMain): Promise<void> => {
    const { kindcode } = line;
    if (!kindcode) return void Alert('请选择险别');
    const offered = (await this.offeredWith(line))?.filter((item) => item.kindcode === kindcode);
    if (!offered) return;
    const choose = ({ chipCode: itemcode }: ChipDto) => {
      if (itemcode === line.itemcode) return;
      const isTaken = this.listOf(line).some(
        (other) => other.kindcode === kindcode && other.itemcode === itemcode,
      );
      if (isTaken) return void Alert('标的选择相同!');
      const item = offered.find((item) => item.itemcode === itemcode)!;
      this.change(line, {
        itemcode,
        itemdetailname: item.itemcname,
        kindname: item.kindcname,
        rate: item.rate,
        unitamount: item.coverage,
      });
      this.setState();
    };
    await OVKCupertinoPick.dropSingleSelect(
      choose,
      offered.map(({ itemcode, itemcname }) => ChipDto.of(itemcode, itemcname)),
      { initCode: line.itemcode },
    );
  };

  selectShortRateMethod = (line: PrpTitemkindMain): Promise<void> =>
    OVKPickerDataService.pickSingleData(
      async ({ chipCode: shortrateflag, chipName: shortrateflagname }) => {
        const changed = PrpTitemkindMain.with({ ...line, shortrateflag, shortrateflagname });
        if (!(await lookUp([changed], shortRate(this.main)))) return;
        this.change(line, changed);
        this.setState();
      },
      DataDictionaryType.shortRateMethod,
      { initCode: line.shortrateflag },
    );

  calculatePremium = async (): Promise<void> => {
    if (!(await super.check()) || !(await updateQuantities(this.props))) return;
    if (!(await this.renewShortRates())) return;
    await updatePersons(this.props);
    // A draft saved without them would leave the whole premium to the insured.
    const isSubsidised = this.proposal.tsubsidyQueryDetailRespDtos?.length;
    if (!(await lookUp([this.proposal], subsidies)) && isSubsidised) return;
    await InsuranceService.calculatePremium(this.proposal);
    this.setState();
  };

  override async check(): Promise<boolean> {
    const { proposal } = this;
    if (!proposal.premiumCalculated) {
      showLack('请先点击计算总保额及总保费！', '保费计算');
      return false;
    }
    const problem = await controllerProblem(proposal);
    if (problem) Alert(problem);
    return !problem;
  }

  private listOf(line: PrpTitemkindMain): PrpTitemkindMain[] {
    return this.mainLines.includes(line) ? this.mainLines : this.additionalLines;
  }

  /** What such a coverage can be; null, after a message, while that isn't known. */
  private async offeredWith(line: PrpTitemkindMain): Promise<ProductKindBaseDto[] | null> {
    await this.loadOffered();
    if (this.offered.length === 0) return null;
    const flag = this.proposal.calculateflagOf(line);
    return this.offered.filter(({ calculateflag }) => calculateflag === flag);
  }

  private async loadOffered(): Promise<void> {
    if (this.offered.length > 0) return;
    this.offered = await offeredCoverages(this.main).catch(() => []);
  }

  /** Tells whether the lines have the short rates of the present period, which may have changed. */
  private async renewShortRates(): Promise<boolean> {
    const isKnown = await lookUp(this.proposal.coverages, shortRate(this.main));
    if (isKnown) this.priceLines();
    return isKnown;
  }

  /** Without drawing anything: a field that is typed in draws the totals when it is left. */
  private change(line: PrpTitemkindMain, fields: Partial<PrpTitemkindMain>): void {
    assign(line, fields);
    line.calulatePremium();
    this.proposal.premiumCalculated = false;
  }

  private outdate(): void {
    this.proposal.premiumCalculated = false;
    this.setState();
  }
}
