// What the steps of a loss adjustment take over from those before them.
import { SaveAdjustBasicReqDto } from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import type { AdjustmentEditor } from './adjustment_editor';
import { updatePayments } from './household_payments';

/** Brings everything up to date. */
export function updateAdjustment(editor: Omit<AdjustmentEditor, 'entries'>): void {
  const { adjustment, facts, canEdit } = editor;
  adjustment.saveAdjustBasicReqDto = SaveAdjustBasicReqDto.ofFacts(facts);
  adjustment.updateTotals();
  if (canEdit) updatePayments(adjustment);
}
