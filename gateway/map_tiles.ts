// Packages of map tiles, drawn as rice fields.
import { strToU8, type Zippable, zipSync, zlibSync } from 'fflate';
import { crc32 } from '../src/packages/wyxarchive/crc32';

export const zooms = [12, 13, 14, 15];

/** Column and row of the tile that shows a place. */
function tileAt(zoom: number, latitude: number, longitude: number) {
  const radians = (latitude * Math.PI) / 180;
  const x = (longitude + 180) / 360;
  const y = (1 - Math.asinh(Math.tan(radians)) / Math.PI) / 2;
  return [x, y].map((part) => Math.floor(part * 2 ** zoom)) as [number, number];
}

/** The deepest zoom of the satellite pictures; its pixels measure half a metre here. */
const deepest = 18;
/** The fields, in those pixels. Their colours repeat so often that one tile of zoom 15 is like all others. */
export const fieldSize = { width: 128, length: 256 };
const [columns, rows] = [16, 8];

/** The place of a pixel of the deepest zoom, as longitude and latitude. */
export function placeAt(x: number, y: number): [longitude: number, latitude: number] {
  const world = 256 * 2 ** deepest;
  const latitude = Math.atan(Math.sinh(Math.PI * (1 - (2 * y) / world)));
  return [(x / world) * 360 - 180, (latitude * 180) / Math.PI].map((degrees) =>
    Number(degrees.toFixed(7)),
  ) as [number, number];
}

/** The tile at each zoom of a package. */
let pictures: Uint8Array[] | undefined;

/** The tiles around a place in the folder `name`; the same bytes every time. */
export function packTiles(
  name: string,
  latitude: number,
  longitude: number,
): Uint8Array<ArrayBuffer> {
  pictures ??= zooms.map((zoom) => drawFields(zoom));
  const tiles: Zippable = {};
  for (const [index, zoom] of zooms.entries()) {
    const [left, top] = tileAt(zoom, latitude + 0.03, longitude - 0.03);
    const [right, bottom] = tileAt(zoom, latitude - 0.03, longitude + 0.03);
    for (let x = left; x <= right; x++) {
      for (let y = top; y <= bottom; y++) tiles[`${name}/${zoom}/${x}/${y}.png`] = pictures[index]!;
    }
  }
  return zipSync(tiles, { level: 0, mtime: '2026-03-01' }) as Uint8Array<ArrayBuffer>;
}

/** Rice fields between lanes, seen from above. Down to zoom 15 all tiles are alike. */
export function drawFields(zoom: number, column = 0, row = 0): Uint8Array<ArrayBuffer> {
  const side = 256;
  const shades = 32;
  const { width, length } = fieldSize;
  const step = 2 ** (deepest - zoom);
  const pixels = new Uint8Array(side * (side + 1));
  let random = 1;
  for (let y = 0; y < side; y++) {
    const south = (row * side + y) * step;
    for (let x = 0; x < side; x++) {
      const east = (column * side + x) * step;
      random = (Math.imul(random, 1664525) + 1013904223) >>> 0;
      const isLane = east % width < 8 || south % length < 8;
      const [i, j] = [Math.floor(east / width) % columns, Math.floor(south / length) % rows];
      const field = (i * 3 + j * 5 + i * j) % 4;
      pixels[y * (side + 1) + 1 + x] = (isLane ? 24 : field * 6) + ((random >>> 16) % 6);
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
    ...chunk('IDAT', zlibSync(pixels)),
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
