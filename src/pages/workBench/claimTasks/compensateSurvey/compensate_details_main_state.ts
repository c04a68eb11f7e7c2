import { administrationLevels } from '@/model/common/administration_model';
import { ScreenState } from '@/provider/screen_state';
import { openMap } from '@/services/workbench/open_map';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { safeStr } from '@/utils/json_analytic';
import type { CompensateModel } from './compensate_model';

export class CompensateDetailsMainPageState extends ScreenState<CompensateModel> {
  override initState(): void {
    this.props.setContext(this.route.map);
  }

  /** Shows the plots of the policy; not, after a message, when the policy can't be had. */
  pushToGIS = async (): Promise<void> => {
    const policyno = safeStr(this.route.map.policyno);
    if (!policyno) return;
    const { tmainQueryDetailRespDto: main } = await ProposalQueries.queryPolicyInfoByPolicyNo(
      policyno,
      { cache: true },
    );
    if (!main) return;
    const level = administrationLevels.findLast((level) => main[`administration${level}`]);
    await openMap({
      area: level ? main[`administration${level}`] : '',
      administrationname: level ? main[`administrationname${level}`] : '',
      proposalno: policyno,
      registno: safeStr(this.route.map.registno),
      riskname: this.props.dangerInfo.riskcodename,
      templatecode: main.templatecode,
      type: '2',
      readOnly: '1',
    });
  };
}
