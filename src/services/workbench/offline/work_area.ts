// The area that the user works in, in which new temporary records start.
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { AdministrationModel, lastAdministration } from '@/model/common/administration_model';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { LogUtil } from '@/utils/log_util';
import { inBackground } from '../../api/net_utils';
import { TemporaryService } from '../claimTasks/temporary_service';

const key = 'ADMINISTRATION';

export class WorkArea {
  /** Puts the record into that area, if there is one. */
  static async fillIn(record: TemporarySaveReq): Promise<void> {
    const stored = await CacheManager.openOffline().get(key);
    if (typeof stored !== 'string') return;
    const area = AdministrationModel.formJson(JSON.parse(stored));
    Object.assign(
      record,
      area.toFields((level) => `administrationname${level}`),
    );
  }

  static async takeFrom(record: TemporarySaveReq): Promise<void> {
    const text = JSON.stringify(record.toJsonForAdministration());
    await CacheManager.openOffline().save(key, text);
    await WorkArea.keepCode(record);
  }

  /** Has the core system's code of the area on the phone, for plots that are drawn offline. */
  static async keepCode(area: TemporarySaveReq): Promise<void> {
    try {
      const code = lastAdministration(area);
      await TemporaryService.checkAdministrative(code, CacheType.online, inBackground);
    } catch (error) {
      LogUtil.get().info(error);
    }
  }
}
