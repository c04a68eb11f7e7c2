import { AdjustmentRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import type { Unread } from '@/services/api/report_failure';
import { EditorState } from '@/widgets/editors/editor_state';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { type AdjustmentEditor, AdjustmentEntries } from './adjustment_editor';
import { AdjustmentLoading } from './load_adjustment';

/** Shown once it may be: to change it, all of it must be there; to look at it, its facts. */
export class AdjustmentDetailPageState extends EditorState<AdjustmentEditor> {
  private readonly task = AdjustmentRespDto.fromJson(this.route.map);
  protected readonly entries = new UnsavedEntries(
    AdjustmentEntries,
    'adjustment',
    this.task.claimno,
    `adjustment${this.task.businessno}`,
  );

  get editor() {
    return this.answer;
  }

  protected formOf(editor: AdjustmentEditor) {
    return editor.canEdit ? editor : null;
  }

  protected async read(unread?: Unread): Promise<AdjustmentEditor | null> {
    const canEdit = this.route.map.canEdit === true;
    const loading = new AdjustmentLoading(this.task, canEdit ? unread : undefined);
    const editor = await loading.load(canEdit);
    const hasEnough = loading.isComplete || (!editor.canEdit && editor.facts.rtnCode);
    return hasEnough ? { ...editor, entries: this.entries } : null;
  }
}
