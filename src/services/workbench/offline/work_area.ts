// The area that the user works in, in which new temporary records and proposals start.
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { AdministrationModel, lastAdministration } from '@/model/common/administration_model';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { assign } from '@/utils/assign';
import { LogUtil } from '@/utils/log_util';
import { inBackground } from '../../api/net_utils';
import { TemporaryService } from '../claimTasks/temporary_service';

const key = 'ADMINISTRATION';

export class WorkArea {
  /** Null until one has been chosen. */
  static async read(): Promise<AdministrationModel | null> {
    const stored = await CacheManager.openOffline().get(key);
    return typeof stored === 'string' ? AdministrationModel.formJson(JSON.parse(stored)) : null;
  }

  /** Puts the record into that area, if there is one. */
  static async fillIn(record: TemporarySaveReq): Promise<void> {
    const area = await WorkArea.read();
    if (area) {
      assign(
        record,
        area.toFields((level) => `administrationname${level}`),
      );
    }
  }

  /** Takes over the area of a record. */
  static keep(record: Pick<TemporarySaveReq, 'toJsonForAdministration'>): Promise<void> {
    const text = JSON.stringify(record.toJsonForAdministration());
    return CacheManager.openOffline().save(key, text);
  }

  /** The same for a record whose plots may be drawn offline. */
  static async takeFrom(record: TemporarySaveReq): Promise<void> {
    await WorkArea.keep(record);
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
