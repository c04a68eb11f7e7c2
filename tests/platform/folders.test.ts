import { afterEach, expect, test, vi } from 'vitest';
import { documents, drafts } from '@/platform/folders';
import { isStorageFull } from '@/utils/storage_full';
import { useLimitedStorage } from '../support/full_phone';

const { createWritable } = FileSystemFileHandle.prototype;
const remove = Object.getOwnPropertyDescriptor(FileSystemHandle.prototype, 'remove')!;
afterEach(() => {
  Object.assign(FileSystemFileHandle.prototype, { createWritable });
  Object.defineProperty(FileSystemHandle.prototype, 'remove', remove);
});

/** As it is on an iPhone, where an ended page has left half a file. */
async function letOnlyWorkersWrite() {
  const folder = await drafts.directory('', true);
  await folder.getFileHandle(`${Date.now() - 7_200_000}_a`, { create: true });
  Reflect.deleteProperty(FileSystemHandle.prototype, 'remove');
  vi.resetModules();
  await import('@/platform/stand_ins');
  expect(FileSystemFileHandle.prototype.createWritable).not.toBe(createWritable);
}

test('files lie at paths and go with their folder', async () => {
  await documents.write('gis/images/T1/照片.jpg', 'photo');
  await documents.write('gis/index.html', 'map');
  expect(await (await documents.read('gis/images/T1/照片.jpg'))?.text()).toBe('photo');
  expect(await documents.size('gis')).toBe(8);
  expect(await documents.size('gis/index.html')).toBe(3);

  await documents.delete('gis/images');
  await documents.delete('gis/images');
  expect(await documents.read('gis/images/T1/照片.jpg')).toBeNull();
  expect(await documents.size()).toBe(3);
  expect(await documents.size('nowhere/else')).toBe(0);
});

test.each([
  ['the page', () => {}],
  ['a worker', letOnlyWorkersWrite],
])('written by %s, a file is replaced whole or not at all', async (_, prepare) => {
  await prepare();
  await documents.write('a.json', 'the old and longer text');
  await documents.write('gone.json', 'content that can no longer be read');
  const broken = (await documents.read('gone.json'))!;
  await documents.delete('gone.json');
  await expect(documents.write('a.json', broken)).rejects.toThrow();
  expect(await (await documents.read('a.json'))?.text()).toBe('the old and longer text');
  await documents.write('a.json', 'new');
  expect(await (await documents.read('a.json'))?.text()).toBe('new');

  await expect(documents.write('b.json', broken)).rejects.toThrow();
  expect(await documents.read('b.json')).toBeNull();

  const limitStorage = await useLimitedStorage();
  await limitStorage(Number.NEGATIVE_INFINITY);
  const large = 'x'.repeat(100_000);
  await expect(documents.write('a.json', large).catch(isStorageFull)).resolves.toBe(true);
  await limitStorage();
  expect(await (await documents.read('a.json'))?.text()).toBe('new');
  const left = (await drafts.directory('', true)).keys();
  expect(await left.next()).toMatchObject({ done: true });
});

test('a path stays within the folder', async () => {
  for (const path of ['../outside', 'gis/../../outside', 'gis\\..\\outside', '']) {
    await expect(documents.write(path, 'x')).rejects.toThrow();
  }
});
