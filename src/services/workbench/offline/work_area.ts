// The area that the user works in, in which new temporary records start.
import { CacheManager } from '@/controller/cache/cache_manager';
import { AdministrationModel } from '@/model/common/administration_model';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';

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

  static takeFrom(record: TemporarySaveReq): Promise<void> {
    const text = JSON.stringify(record.toJsonForAdministration());
    return CacheManager.openOffline().save(key, text);
  }
}
