import { underOverlay } from '@/controller/event/loading_event';
import { AdjustmentRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import { ScreenState } from '@/provider/screen_state';
import { oneAtATime } from '@/utils/one_at_a_time';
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
        const editor = await underOverlay(() => this.read());
        if (editor?.canEdit) await this.entries.open(editor, AdjustmentEntries);
        this.editor = editor;
      } finally {
        this.hasFailed = !this.editor;
        this.setState();
      }
    });

  private async read(): Promise<AdjustmentEditor | null> {
    const loading = new AdjustmentLoading(this.task);
    const editor = await loading.load(this.route.map.canEdit === true);
    const hasEnough = loading.isComplete || (!editor.canEdit && editor.facts.rtnCode);
    return hasEnough ? { ...editor, entries: this.entries } : null;
  }
}
