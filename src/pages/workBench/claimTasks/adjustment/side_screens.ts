// What else a case has, which can be looked at from every step of its adjustment.
import { RouterUtil } from '@/controller/router/router_util';
import { administrationLevels } from '@/model/common/administration_model';
import { openMap } from '@/services/workbench/open_map';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import type { AdjustmentEditor } from './adjustment_editor';

export function openRecords({ adjustment }: AdjustmentEditor): Promise<unknown> {
  return RouterUtil.navigateWithMap('/filing_process_records/', {
    registno: adjustment.saveAdjustBasicReqDto?.registno ?? '',
    nodetype: adjustment.nodetype ?? '',
  });
}

/** The plots of the policy. Without the policy, of which the user is told, nothing opens. */
export async function openPlots({ adjustment }: AdjustmentEditor): Promise<void> {
  const { policyno, registno, riskname } = adjustment.saveAdjustBasicReqDto!;
  const number = policyno ?? '';
  const policy = await ProposalQueries.queryPolicyInfoByPolicyNo(number, { cache: true });
  const main = policy.tmainQueryDetailRespDto;
  if (!main) return;
  const level = administrationLevels.findLast((level) => main[`administration${level}`]);
  await openMap({
    type: '2',
    area: level ? main[`administration${level}`] : '',
    administrationname: level ? main[`administrationname${level}`] : '',
    proposalno: number,
    riskname: riskname ?? '',
    registno: registno ?? '',
    readOnly: '1',
    templatecode: main.templatecode,
  });
}

export function openDocuments({ adjustment, canEdit }: AdjustmentEditor): Promise<unknown> {
  return RouterUtil.navigateWithMap('/adjustment_image/', {
    canEdit,
    saveAdjustmentReq: adjustment.toJson(),
  });
}
