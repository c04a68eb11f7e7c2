// Gateways differ in how they say that there is nothing. None of it may hold up the work, or change what is
// saved.
import { beforeEach, expect, test } from 'vitest';
import { CacheManager, offlineBox } from '@/controller/cache/cache_manager';
import { answerSparsely, useSignedInGateway } from '../../support/gateway';
import { type Editor, editors, prepareEditors } from './editors';

beforeEach(prepareEditors);

/** What a save sends; an empty list may as well be missing. */
async function useSave({ url, open }: Editor, prepare = () => {}) {
  await CacheManager.openCache().clear();
  await CacheManager.openOffline().clear(offlineBox);
  const gateway = await useSignedInGateway();
  prepare();
  const { save } = await open(gateway.state);
  await save();
  return (await gateway.sent(url)).map((request) =>
    JSON.stringify(request, (_, value) =>
      String(value) === '' && value !== '' ? undefined : value,
    ),
  );
}

test.each(Object.entries(editors))('%s is saved alike', async (_, editor) => {
  const expected = await useSave(editor);
  expect(expected).toHaveLength(1);
  expect(await useSave(editor, answerSparsely)).toEqual(expected);
});
