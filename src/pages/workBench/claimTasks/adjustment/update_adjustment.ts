// What the steps of a loss adjustment take over from those before them.
import { SaveAdjustBasicReqDto } from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { assign } from '@/utils/assign';
import { propose } from '@/utils/filled_in';
import { updateTotals } from '../money/claim_totals';
import { composeReport, thirdPartyClause } from '../widgets/report_text';
import type { AdjustmentEditor } from './adjustment_editor';
import { lackOfReport } from './lack_of_report';
import { updatePayments } from './update_payments';

type Editor = Omit<AdjustmentEditor, 'entries'>;

/** Brings everything up to date. */
export function updateAdjustment(editor: Editor): void {
  const { adjustment, facts, canEdit } = editor;
  if (canEdit) updateTotals(facts, adjustment.prplvirturlitemDtos!);
  adjustment.saveAdjustBasicReqDto = SaveAdjustBasicReqDto.ofFacts(facts);
  adjustment.updateTotals();
  if (!canEdit) return;
  updatePayments(adjustment);
  updateReport(editor);
}

const recovery = {
  possible: { thridPartyRecovery: '0', thridPartyRecoveryName: '存在' },
  impossible: { thridPartyRecovery: '1', thridPartyRecoveryName: '不存在' },
};

/**
 * A stored report may tell what no other field keeps, such as another insured quantity. So it stays until
 * something changes in its form.
 */
function updateReport(editor: Editor): void {
  const { adjustment, facts } = editor;
  const values = adjustment.saveAdjustReportExtDto!;
  propose(values, { insuranceUnit: facts.statunitcode, insuranceUnitName: facts.statunitname });
  propose(values, recovery[facts.replevyflag === '1' ? 'possible' : 'impossible']);
  const text = reportOf(editor);
  adjustment.reportOfForm ??= text;
  if (adjustment.reportOfForm !== text && !lackOfReport(editor)) writeReport(editor);
}

export function writeReport(editor: Editor): void {
  const { adjustment, facts } = editor;
  const text = reportOf(editor);
  adjustment.saveAdjustReportExtDto!.accidentReason = facts.damagename;
  assign(adjustment, { prplltextContexts: text, reportOfForm: text });
}

function reportOf({ adjustment, facts }: Editor): string {
  const values = adjustment.saveAdjustReportExtDto!;
  return composeReport(facts, values, facts.isOfAnimals) + thirdPartyClause(values);
}
