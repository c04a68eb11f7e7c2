// What else a case has, which can be looked at from every step of its adjustment.
import { RouterUtil } from '@/controller/router/router_util';
import { openPolicyPlots } from '@/services/workbench/open_policy_plots';
import type { AdjustmentEditor } from './adjustment_editor';

export function openRecords({ adjustment }: AdjustmentEditor): Promise<unknown> {
  return RouterUtil.navigateWithMap('/filing_process_records/', {
    registno: adjustment.saveAdjustBasicReqDto?.registno ?? '',
    nodetype: adjustment.nodetype ?? '',
  });
}

export const openPlots = ({ adjustment }: AdjustmentEditor): Promise<void> =>
  openPolicyPlots(adjustment.saveAdjustBasicReqDto!);

export function openDocuments({ adjustment, canEdit }: AdjustmentEditor): Promise<unknown> {
  return RouterUtil.navigateWithMap('/adjustment_image/', {
    canEdit,
    saveAdjustmentReq: adjustment.toJson(),
  });
}
