import { strToU8, type Zippable, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import { Wyxarchive } from '@/packages/wyxarchive/wyxarchive';
import { documents } from '@/platform/folders';

const noise = (length: number) =>
  Uint8Array.from({ length }, (_, index) => (index * index * 31) >> 3);

const textAt = async (path: string) => (await documents.read(path))?.text();

async function extract(content: Zippable, change = (zip: Uint8Array<ArrayBuffer>) => zip) {
  const zip = change(zipSync(content) as Uint8Array<ArrayBuffer>);
  await documents.write('layer/a.zip', zip);
  return Wyxarchive.extractZipToDisk('layer/a.zip', 'layer/320832/');
}

test('every file arrives in its folder, whatever its size and way of packing', async () => {
  const large = noise(3_000_000);
  const unpacked = await extract({
    稻香镇: { '12': { 'a.png': [noise(700), { level: 0 }], 'empty.txt': new Uint8Array() } },
    'deep.bin': large,
    'stored.bin': [large, { level: 0 }],
    none: {},
  });
  expect(unpacked).toBe(true);
  expect(await documents.size('layer/320832')).toBe(6_000_700);
  expect(await documents.size('layer/320832/稻香镇/12')).toBe(700);
  for (const name of ['deep.bin', 'stored.bin']) {
    const file = await documents.read(`layer/320832/${name}`);
    const bytes = new Uint8Array(await file!.arrayBuffer());
    expect(bytes.findIndex((byte, at) => byte !== large[at])).toBe(-1);
  }
});

test('names written on a Chinese Windows', async () => {
  // "稻香" in its own encoding, put in the place of as many letters.
  const gbk = [0xb5, 0xbe, 0xcf, 0xe3];
  await extract({ 'abcd\\1.txt': strToU8('tile') }, (zip) => {
    const text = new TextDecoder('latin1').decode(zip);
    for (let at = text.indexOf('abcd'); at >= 0; at = text.indexOf('abcd', at + 1))
      zip.set(gbk, at);
    return zip;
  });
  expect(await textAt('layer/320832/稻香/1.txt')).toBe('tile');
});

test('a package that would write outside of its folder writes nothing', async () => {
  for (const name of ['../out.txt', 'a/../../out.txt', '..\\out.txt', '/out.txt']) {
    expect(await extract({ 'fine.txt': strToU8('x'), [name]: strToU8('x') }), name).toBe(false);
    expect(await documents.size('layer/320832')).toBe(0);
  }
  expect(await documents.read('layer/out.txt')).toBeNull();
});

test('a damaged package is no package', async () => {
  const tiles = { 'a.png': [noise(5000), { level: 0 }], 'b.png': noise(5000) } as Zippable;
  const damages: Record<string, (zip: Uint8Array<ArrayBuffer>) => Uint8Array<ArrayBuffer>> = {
    'cut off': (zip) => zip.slice(0, -100),
    'another byte': (zip) => zip.fill(zip[2000]! + 1, 2000, 2001),
    'no zip': () => noise(300) as Uint8Array<ArrayBuffer>,
    empty: () => new Uint8Array(),
  };
  for (const [name, damage] of Object.entries(damages)) {
    expect(await extract(tiles, damage), name).toBe(false);
  }
  expect(await extract(tiles)).toBe(true);
});

test('what is stopped lets go of its package', async () => {
  const tiles = Object.fromEntries(Array.from({ length: 2000 }, (_, i) => [`${i}.png`, noise(50)]));
  await documents.write('a.zip', zipSync(tiles) as Uint8Array<ArrayBuffer>);
  const stop = new AbortController();
  const unpacking = Wyxarchive.extractZipToDisk('a.zip', 'out', stop.signal);
  while ((await documents.size('out')) === 0);
  stop.abort();
  await expect(unpacking).rejects.toThrow();
  const written = await documents.size('out');
  expect(written).toBeLessThan(2000 * 50);
  await documents.delete('a.zip');
  expect(await documents.size('out')).toBe(written);
});

test('a package that is gone is an error, not an answer', async () => {
  await expect(Wyxarchive.extractZipToDisk('gone.zip', 'out')).rejects.toThrow('NotFoundError');
});
