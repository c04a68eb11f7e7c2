import { AuthService } from '@/controller/session/auth_service';
import type { ChipDto } from '@/model/common/chip_dto';
import { PrpTsubsidy } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import {
  InsuranceService,
  shareOut,
  subsidyProblem,
} from '@/services/workbench/policyTasks/insurance_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { lookUp } from '@/utils/filled_in';
import { safeNum } from '@/utils/json_analytic';
import { NumUtil } from '@/utils/num_util';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { byShare, subsidies } from './looked_up';
import { StepState } from './proposal_editor';

export class InsuranceSubsidyPageState extends StepState {
  /** What the insured pay themselves. */
  private selfPaid = String(this.premium);

  override initState(): void {
    if (!this.canEdit) return;
    if (this.subsidies.length > 0) this.shareOutAgain();
    this.load();
  }

  get subsidies(): PrpTsubsidy[] {
    return this.proposal.tsubsidyQueryDetailRespDtos ?? [];
  }

  private get premium(): number {
    return this.main.sumpremium ?? 0;
  }

  rowsOf(line: PrpTsubsidy) {
    const fields = this.fieldsOf(line);
    // The other fields follow when this one is left.
    const number = (key: 'subsidyrate' | 'subsidypremium') =>
      fields.typedNumber(key, () => this.shareOut());
    const payer = fields.choice('subsidycode', 'subsidyname', DataDictionaryType.allowanceType, {
      onChosen: () => this.plan(),
    });
    return { ...fields, number, payer };
  }

  addSubsidyList = async (): Promise<void> => {
    const before = this.subsidies.length;
    if (!(await this.load())) return;
    // They have only come with this tap.
    if (this.subsidies.length > before) return;
    const { comCode, comName } = await AuthService.getUserInfo();
    if (!(await super.check())) return;
    const [first] = this.subsidies;
    const line = PrpTsubsidy.with({
      subsidycode: '',
      subsidyname: '',
      subsidydepartment: '',
      subsidypremium: '',
      subsidyrate: '',
      subsidytype: first?.subsidytype || byShare,
      subsidytypename: first?.subsidytype ? first.subsidytypename : '比例补贴',
      comcode: comCode,
      comcodeName: comName,
    });
    this.proposal.tsubsidyQueryDetailRespDtos = [...this.subsidies, line];
    this.plan();
    this.setState();
  };

  deleteSubsidy(line: PrpTsubsidy): void {
    this.subsidies.splice(this.subsidies.indexOf(line), 1);
    this.shareOut();
    this.setState();
  }

  selectMode = (line: PrpTsubsidy): Promise<void> =>
    OVKPickerDataService.pickSingleData(
      (mode) => this.changeMode(line, mode),
      DataDictionaryType.allowanceMode,
      { initCode: line.subsidytype },
    );

  /** Several subsidies are all of one mode. */
  private changeMode(line: PrpTsubsidy, { chipCode, chipName }: ChipDto): void {
    const { subsidies } = this;
    if (subsidies.length > 1 && subsidies.some(({ subsidytype }) => subsidytype !== chipCode)) {
      return void Alert('不能有相同的补贴类型，请重新选择！');
    }
    assign(line, {
      subsidytype: chipCode,
      subsidytypename: chipName,
      subsidypremium: '',
      subsidyrate: '',
    });
    this.shareOut();
    this.setState();
  }

  override async check(): Promise<boolean> {
    if (!(await this.load()) || !(await super.check())) return false;
    const problem = subsidyProblem(this.proposal);
    if (problem) Alert(problem);
    return !problem;
  }

  /** Sees to it that the subsidies are known; false, after a message, without an answer. */
  private async load(): Promise<boolean> {
    const before = this.proposal.tsubsidyQueryDetailRespDtos;
    const isKnown = await lookUp([this.proposal], subsidies);
    if (this.proposal.tsubsidyQueryDetailRespDtos !== before) {
      this.shareOut();
      this.setState();
    }
    return isKnown;
  }

  /** A plan that is still right may have been made elsewhere, with several instalments. */
  private shareOutAgain(): void {
    const before = this.amounts;
    const plan = this.proposal.tplanQueryDetailRespDtos ?? [];
    const planned = NumUtil.sumDec(plan.map(({ planfee }) => planfee ?? 0));
    this.shareOut(() => this.amounts !== before || !planned.eq(this.premium));
    this.setState();
  }

  private get amounts(): string {
    return this.subsidies.map(({ subsidypremium }) => safeNum(subsidypremium)).join();
  }

  private shareOut(needsPlan = () => true): void {
    const { selfPaid, problem } = shareOut(this.subsidies, this.premium, { keepsEntered: true });
    if (problem) Alert(problem);
    this.selfPaid = selfPaid ?? this.selfPaid;
    if (needsPlan()) this.plan();
  }

  private plan(): void {
    InsuranceService.proposalSave(this.proposal, this.selfPaid);
  }
}
