import { AdministrationModel } from '@/model/common/administration_model';
import { isLivestock } from '@/model/workbench/claimTasks/risk_class';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { parseNumber } from '@/utils/json_analytic';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { showLack } from '@/widgets/controls/show_lack';
import { isComplete, SurveyFormState } from '../../widgets/survey_form_state';
import { QuickClaimStepState } from './quick_claim_editor';

/** Households and animals come whole. */
const counts = ['damageInsured', 'deathQuantity', 'killQuantity'];

export class SurveyPageState extends QuickClaimStepState {
  readonly survey = new SurveyFormState(
    () => this.facts,
    () => this.setState(),
    {
      canEdit: this.canEdit,
      isOfAnimals: isLivestock(this.task.riskcode),
      policyno: this.task.policyno,
      registno: this.task.registno,
      read: (text, fact) => {
        const number = parseNumber(text);
        return counts.includes(fact) && !Number.isInteger(number) ? null : number;
      },
      locations: () => this.facts.prplcheckGisDtos!,
      pickArea: (take) =>
        AdministrationDialog.show(take, AdministrationModel.formJson(this.facts.toJson()), {
          minLevel: 4,
        }),
      keepsEvent: true,
    },
  );

  private get facts() {
    return this.quickClaim.prplQuickCheckDto!;
  }

  override initState(): void {
    this.loadHistory();
  }

  private async loadHistory(): Promise<void> {
    const { policy } = this.props;
    if (policy.historypaytime !== null) return;
    const { policyno, registno } = this.task;
    const history = await QuickClaimService.queryHistoryClaimInfo(policyno ?? '', registno ?? '');
    policy.historypaytime = history.historypaytime ?? null;
    policy.historysumpay = history.historysumpay ?? null;
    this.setState();
  }

  /** The first thing that is missing or wrong. */
  private get problem(): string | null {
    const { facts } = this;
    if (!facts.prplcheckGisDtos!.every(isComplete)) return '请完善查勘地点信息';
    if (!facts.checkDate) return '请选择查勘日期';
    if (facts.damageInsured === null) return '请输入出险户次';
    if (!facts.damageStartDate?.trim()) return '请输入出险时间';
    if (!facts.administration3) return '请输入出险地点';
    if (facts.lossesNumber === null) return '请输入赔付数量';
    if (this.survey.options.isOfAnimals) {
      if (facts.deathQuantity === null) return '请输入死亡数量';
      if (!facts.deathUnit) return '请选择死亡数量单位';
      if (facts.killQuantity === null) return '请输入扑杀数量';
      if (!facts.killUnit) return '请选择扑杀数量单位';
    } else {
      if (facts.affectedArea === null) return '请输入成灾面积';
      if (facts.disasterArea === null) return '请输入受灾面积';
      if (facts.noProductionArea === null) return '请输入绝产面积';
    }
    const { quantityError } = this.survey;
    if (quantityError) return quantityError;
    if (facts.estimateLoss === null) return '请输入预估金额';
    if (!facts.damageName) return '请选择出险原因';
    return facts.damagedSubject ? null : '请选择受损标的';
  }

  override check(): boolean {
    const { problem } = this;
    if (problem) showLack(problem);
    return !problem;
  }
}
