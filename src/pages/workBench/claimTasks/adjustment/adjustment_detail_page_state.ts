import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { AdjustmentRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import { ScreenState } from '@/provider/screen_state';
import { oneAtATime } from '@/utils/one_at_a_time';
import type { AdjustmentEditor } from './adjustment_editor';
import { AdjustmentLoading } from './load_adjustment';

export class AdjustmentDetailPageState extends ScreenState {
  /** Null until it may be shown: to change it, all of it must be there; to look at it, its facts. */
  editor: AdjustmentEditor | null = null;
  hasFailed = false;
  private readonly task = AdjustmentRespDto.fromJson(this.route.map);
  private readonly oneAtATime = oneAtATime();

  override initState(): void {
    this.load();
  }

  load = () =>
    this.oneAtATime(async () => {
      this.hasFailed = false;
      this.setState();
      showLoading();
      try {
        const loading = new AdjustmentLoading(this.task);
        const editor = await loading.load(this.route.map.canEdit === true);
        const hasEnough = loading.isComplete || (!editor.canEdit && editor.facts.rtnCode);
        if (hasEnough) this.editor = editor;
      } finally {
        closeLoading();
        this.hasFailed = !this.editor;
        this.setState();
      }
    });
}
