import { expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { ImageDataModel } from '@/model/common/image_data_model';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { gisHandlers } from '@/pages/workBench/commonTools/gis_handlers';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { isStorageFull, storageFull } from '@/utils/storage_full';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { browser } from '../../../support/fingers';
import { useLimitedStorage } from '../../../support/full_phone';
import { signInUser } from '../../../support/screens';
import { recordToasts } from '../../../support/toasts';

/** What no full phone has room for; nothing that could be made smaller. */
const large = Array.from({ length: 300_000 }, () => Math.random().toString(36)).join('');

const record = TemporarySaveReq.with({ reservationNo: 'T1lihua', appliname: large });
const map = gisHandlers({ proposalno: 'T1lihua' }, { isOpen: true, close: () => {} });

const work: Record<string, () => Promise<unknown>> = {
  'a photo': () =>
    OfflineService.saveImageToLocal(btoa(large), '', '1.jpg', '', '', new ImageDataModel(), 'T1'),
  'an offline record': () => OfflineProposals.add(record),
  'a form': async () => {
    const entries = new UnsavedEntries(TemporarySaveReq, 'test', crypto.randomUUID());
    const form = TemporarySaveReq.with({ appliname: '' });
    await entries.open(form);
    await entries.save(async () => null);
    form.appliname = large;
    await entries.save(async () => null);
  },
  'a plot': () =>
    map.insert({
      sql: 'insert into bisPlot (code, bounds) values (?, ?)',
      arguments: ['1', large],
    }),
};

test.each(Object.keys(work))(
  'a full phone is named as the reason why %s isn’t kept',
  async (what) => {
    await signInUser();
    await OfflineService.creatTable();
    const toasts = recordToasts();
    const limitStorage = await useLimitedStorage();
    // What an earlier test has left goes only by and by, and would make room.
    await limitStorage(Number.NEGATIVE_INFINITY);
    // Who has a database open goes by the room that was left up to half a minute ago.
    const boxes = { origin: location.origin, storageTypes: 'indexeddb' };
    await browser.send('Storage.clearDataForOrigin', boxes);
    // Until it is closed, nothing is kept for another reason.
    const box = CacheManager.openOffline();
    await expect.poll(() => box.save('', large).catch(isStorageFull)).toBe(true);
    await work[what]!();
    await vi.waitFor(() => expect(new Set(toasts)).toEqual(new Set([storageFull])));
  },
);
