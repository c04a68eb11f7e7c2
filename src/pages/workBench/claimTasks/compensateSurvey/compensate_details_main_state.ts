import { ScreenState } from '@/provider/screen_state';
import { openPolicyPlots } from '@/services/workbench/open_policy_plots';
import { safeStr } from '@/utils/json_analytic';
import type { CompensateModel } from './compensate_model';

export class CompensateDetailsMainPageState extends ScreenState<CompensateModel> {
  override initState(): void {
    this.props.setContext(this.route.map);
  }

  pushToGIS = async (): Promise<void> => {
    const policyno = safeStr(this.route.map.policyno);
    const registno = safeStr(this.route.map.registno);
    const riskname = this.props.dangerInfo.riskcodename;
    if (policyno) await openPolicyPlots({ policyno, registno, riskname });
  };
}
