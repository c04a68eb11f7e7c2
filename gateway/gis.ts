// The map-data service: the towns of 泽安县, its outline, and a package of map tiles for each town.
import { strToU8, type Zippable, zipSync, zlibSync } from 'fflate';
import { crc32 } from '../src/packages/wyxarchive/crc32';
import { townsOrVillages } from './areas';
import { type Endpoints, open } from './endpoint';

/** How packages arrive. */
export const sampleSignal = () => ({
  /** As in a village with one mast. */
  bytesPerSecond: 500_000,
  /** Each download in turn breaks off after so many bytes. */
  breaksOffAfter: [] as number[],
});

const county = { pac: '320832', name: '泽安县', latitude: 33.02, longitude: 119.04 };

interface Town {
  pac: string;
  name: string;
  latitude: number;
  longitude: number;
}

const towns = townsOrVillages(4, county.pac).map(
  ({ codeCode, codecname }, index): Town => ({
    pac: codeCode.slice(0, 9),
    name: codecname,
    latitude: county.latitude - 0.06 * Math.floor(index / 3),
    longitude: county.longitude + 0.06 * ((index % 3) - 1),
  }),
);
/** Nobody has flown over the lake yet. */
const unmapped = '320832200';

const zooms = [12, 13, 14, 15];

/** Column and row of the tile that shows a place. */
function tileAt(zoom: number, latitude: number, longitude: number) {
  const radians = (latitude * Math.PI) / 180;
  const x = (longitude + 180) / 360;
  const y = (1 - Math.asinh(Math.tan(radians)) / Math.PI) / 2;
  return [x, y].map((part) => Math.floor(part * 2 ** zoom)) as [number, number];
}

let picture: Uint8Array | undefined;

/** The tiles around a town, each with the same fields; the same bytes every time. */
function packageOf({ pac, latitude, longitude }: Town): Uint8Array<ArrayBuffer> {
  picture ??= drawFields();
  const tiles: Zippable = {};
  for (const zoom of zooms) {
    const [left, top] = tileAt(zoom, latitude + 0.03, longitude - 0.03);
    const [right, bottom] = tileAt(zoom, latitude - 0.03, longitude + 0.03);
    for (let x = left; x <= right; x++) {
      for (let y = top; y <= bottom; y++) tiles[`${pac}/${zoom}/${x}/${y}.png`] = picture;
    }
  }
  return zipSync(tiles, { level: 0, mtime: '2026-03-01' }) as Uint8Array<ArrayBuffer>;
}

/** Rice in rows between two lanes, seen from above. */
function drawFields(): Uint8Array {
  const side = 256;
  const shades = 32;
  const rows = new Uint8Array(side * (side + 1));
  let random = 1;
  for (let y = 0; y < side; y++) {
    for (let x = 0; x < side; x++) {
      random = (Math.imul(random, 1664525) + 1013904223) >>> 0;
      const isLane = x < 6 || y < 6;
      const field = ((x >> 6) * 3 + (y >> 7) * 5) % 4;
      rows[y * (side + 1) + 1 + x] = (isLane ? 24 : field * 6) + ((random >>> 16) % 6);
    }
  }
  const palette = Array.from({ length: shades }, (_, shade) =>
    shade < 24 ? [96 + shade * 3, 132 + shade * 2, 58 + shade] : [176 + shade, 164 + shade, 140],
  );
  const header = [0, 0, 1, 0, 0, 0, 1, 0, 8, 3, 0, 0, 0];
  return Uint8Array.from([
    ...[0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a],
    ...chunk('IHDR', header),
    ...chunk('PLTE', palette.flat()),
    ...chunk('IDAT', zlibSync(rows)),
    ...chunk('IEND', []),
  ]);
}

/** A part of a PNG file. */
function chunk(type: string, data: ArrayLike<number>): Uint8Array {
  const bytes = new Uint8Array(data.length + 12);
  bytes.set(strToU8(type), 4);
  bytes.set(data, 8);
  const view = new DataView(bytes.buffer);
  view.setUint32(0, data.length);
  view.setUint32(data.length + 8, crc32(bytes.subarray(4, -4)));
  return bytes;
}

const listed = (town: Town) => {
  const { pac, name } = town;
  const isMapped = pac !== unmapped;
  return {
    id: `T${pac}`,
    pac,
    name,
    latitude: town.latitude.toFixed(4),
    longitude: town.longitude.toFixed(4),
    fileid: isMapped ? `M${pac}` : '无',
    filename: isMapped ? `${pac}.zip` : '',
    filesize: isMapped ? packageOf(town).length : 0,
    minzoom: String(zooms.at(0)),
    maxzoom: String(zooms.at(-1)),
  };
};

const rectangle = (west: number, south: number, east: number, north: number) => {
  const corners = [
    [west, south],
    [east, south],
    [east, north],
    [west, north],
  ];
  return { type: 'Polygon', coordinates: [[...corners, corners[0]]] };
};

const outline = {
  pac: county.pac,
  name: county.name,
  center: [county.longitude, county.latitude],
  bound: rectangle(118.94, 32.86, 119.14, 33.06),
  buffer: rectangle(118.92, 32.84, 119.16, 33.08),
  area: 414.8,
};

/** `bytes` at the pace of the signal, until it breaks off. */
function receive(bytes: Uint8Array, { bytesPerSecond, breaksOffAfter }: Signal) {
  const end = Math.min(breaksOffAfter.shift() ?? bytes.length, bytes.length);
  let at = 0;
  return new ReadableStream<Uint8Array>({
    async pull(controller) {
      if (at === bytes.length) controller.close();
      else if (at === end) controller.error(new Error('The signal is lost'));
      else {
        const piece = bytes.slice(at, Math.min(at + 50_000, end));
        await new Promise((next) => setTimeout(next, (piece.length / bytesPerSecond) * 1000));
        at += piece.length;
        controller.enqueue(piece);
      }
    },
  });
}

type Signal = ReturnType<typeof sampleSignal>;

const path = '/gis-data/jssc_data';

export const gisEndpoints: Endpoints = {
  [`GET ${path}/outNoEncrypt/get-county-cascading-menu/`]: open(({ id }) =>
    id === county.pac
      ? { code: 200, message: '成功', data: towns.map(listed) }
      : { code: 404, message: '' },
  ),

  [`GET ${path}/outNoEncrypt/get-bound-by-pac/`]: open(({ id }) =>
    id === county.pac
      ? { code: 200, message: '成功', data: outline }
      : { code: 404, message: '暂无该地区的边界数据' },
  ),

  [`GET ${path}/storage/resumeDownload/`]: open(({ id, headers, state }) => {
    const town = towns.find(({ pac }) => id === `M${pac}` && pac !== unmapped);
    if (!town) return new Response(null, { status: 404 });
    const bytes = packageOf(town);
    const [, first, last] = /^bytes=(\d+)-(\d+)$/.exec(headers.get('range') ?? '') ?? [];
    if (!first) return new Response(receive(bytes, state.signal));
    if (Number(first) >= bytes.length) return new Response(null, { status: 416 });
    const part = bytes.subarray(Number(first), Number(last) + 1);
    return new Response(receive(part, state.signal), {
      status: 206,
      headers: {
        'Content-Type': 'application/zip',
        'Content-Length': String(part.length),
        'Content-Range': `bytes ${first}-${Number(first) + part.length - 1}/${bytes.length}`,
      },
    });
  }),
};
