import { AdjustmentRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import { ScreenState } from '@/provider/screen_state';
import type { Unread } from '@/services/api/report_failure';
import { oneAtATime } from '@/utils/one_at_a_time';
import { readStored } from '@/widgets/base/read_stored';
import { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { type AdjustmentEditor, AdjustmentEntries } from './adjustment_editor';
import { AdjustmentLoading } from './load_adjustment';

export class AdjustmentDetailPageState extends ScreenState {
  /** Null until it may be shown: to change it, all of it must be there; to look at it, its facts. */
  editor: AdjustmentEditor | null = null;
  hasFailed = false;
  private readonly task = AdjustmentRespDto.fromJson(this.route.map);
  private readonly oneAtATime = oneAtATime();
  private readonly entries = new UnsavedEntries(
    'adjustment',
    this.task.claimno,
    `adjustment${this.task.businessno}`,
  );

  override initState(): void {
    this.load();
  }

  override dispose(): void {
    this.entries.close();
  }

  load = () =>
    this.oneAtATime(async () => {
      this.hasFailed = false;
      this.setState();
      try {
        const editor = await readStored((unread) => this.read(unread));
        if (editor?.canEdit) await this.entries.open(editor, AdjustmentEntries);
        this.editor = editor;
      } finally {
        this.hasFailed = !this.editor;
        this.setState();
      }
    });

  private async read(unread: Unread): Promise<AdjustmentEditor | null> {
    const canEdit = this.route.map.canEdit === true;
    const loading = new AdjustmentLoading(this.task, canEdit ? unread : undefined);
    const editor = await loading.load(canEdit);
    const hasEnough = loading.isComplete || (!editor.canEdit && editor.facts.rtnCode);
    return hasEnough ? { ...editor, entries: this.entries } : null;
  }
}
