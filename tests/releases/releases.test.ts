// An update loses nothing: what earlier releases left on a phone is read by this one. Whoever changes how
// something is stored adds here how it was.
import { expect, test, vi } from 'vitest';
import { CacheManager, CacheType, offlineBox } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import {
  keepOpened,
  openedSurveys,
} from '@/pages/workBench/claimTasks/surveyAssisant/opened_surveys';
import { documents } from '@/platform/folders';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { DownloadManager } from '@/services/workbench/offline/download_manager';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { WorkArea } from '@/services/workbench/offline/work_area';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { editors, prepareEditors } from '../pages/workBench/editors';
import { useSignedInGateway } from '../support/gateway';
import { signInUser } from '../support/screens';
import entries from './entries.txt?raw';
import * as phone from './phone';

/** What was entered last into each form. */
const entered: Record<string, string> = {
  'a farmer': '"phoneNumber":"13912345678"',
  'a temporary record': '"mobile":"13912345678"',
  'a proposal': '"datacollectionbasis":"实地丈量"',
  'a survey': '"estimateloss":700',
  'a new registration': '"identifynumber":"320832198507096159"',
  'a new adjustment': '"damageinsured":3',
  'a quick claim': '"estimateLoss":700',
};

const kept = entries
  .split('\n')
  .filter((line) => line && !line.startsWith('#'))
  .map((line) => line.split('\t') as [form: string, key: string, text: string]);

test.each(kept)('%s comes back from %s', async (form, key, text) => {
  await prepareEditors();
  const { state, sent } = await useSignedInGateway();
  const ask = vi.spyOn(ShowDialogPage, 'alert').mockImplementationOnce(async (_, yes) => yes());
  const box = CacheManager.openOffline();
  await box.clear(offlineBox);
  const entry = JSON.parse(text);
  if (entry.bases) entry.began ??= entry.bases[0];
  await box.save(key, JSON.stringify(entry));
  const { url, open } = editors[form]!;
  const { save } = await open(state);
  expect(ask).toHaveBeenCalled();
  await save();
  expect(JSON.stringify((await sent(url)).at(-1))).toContain(entered[form]);
});

test('proposals, plots, photos and maps of the first release are there, and go to the gateway', async () => {
  await signInUser();
  const { state } = await useSignedInGateway();
  for (const sql of phone.statements) await DatabaseManager.runOrFail(sql, []);
  await phone.files();
  const box = CacheManager.openOffline();
  for (const [key, value] of Object.entries(phone.offlineBox)) await box.save(key, value);

  await OfflineService.creatTable();
  expect((await WorkArea.read())!.administrationname4).toBe('稻香镇');
  const code = '320832101000';
  expect(await TemporaryService.checkAdministrative(code, CacheType.offline)).toBe('320832101');
  const [map] = await DownloadManager.allTasks();
  expect(map!.town).toMatchObject({ pac: code, download: 1, name: '稻香镇' });
  // What nobody unpacks any more takes no room.
  expect(await documents.size('gis/layer')).toBe(0);
  const [proposal] = await OfflineProposals.list();
  expect(await OfflineService.sutmitOfflineData(proposal!, false)).toBeTruthy();
  const [{ record, plots, photos }] = [...state.offlineProposals.values()] as [
    typeof state.offlineProposals extends Map<string, infer P> ? P : never,
  ];
  expect(record).toMatchObject({
    reservationNo: phone.number,
    appliname: '沈桂芳',
    sumquantity: 3,
  });
  expect(plots).toMatchObject([{ code: 'P1', policyPerson: '沈桂芳' }]);
  expect(photos).toMatchObject([{ fileName: '稻田.jpg', fileTypeCode: '41' }]);
});

test('a survey that was opened before the update opens without a signal, too', async () => {
  await signInUser();
  const survey = { task: { businessno: 'B1' }, check: { damagename: '暴雨' } };
  await CacheManager.openCache().saveWithTime('OPENED_SURVEY_lihua_B1', survey);
  const [opened] = await openedSurveys();
  await keepOpened(opened!);
  expect(await openedSurveys()).toMatchObject([survey]);
});
