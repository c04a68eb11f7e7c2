import { RouterUtil } from '@/controller/router/router_util';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { ScreenState } from '@/provider/screen_state';
import { PlotsAndPhotos } from './widgets/plots_and_photos';

export class OfflineInfoPageState extends ScreenState {
  readonly record = TemporarySaveReq.fromJson(this.route.map);
  readonly collected = new PlotsAndPhotos(this.record.reservationNo ?? '');

  override initState(): void {
    this.collected.load();
  }

  finish(): void {
    RouterUtil.navigateTo('/offline_finish/');
  }
}
