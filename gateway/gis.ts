// The map-data service: the towns of 泽安县, its outline, and a package of map tiles for each town.
import { townsOrVillages } from './areas';
import { type Endpoints, open } from './endpoint';
import { packTiles, zooms } from './map_tiles';

/** How packages arrive. */
interface Signal {
  bytesPerSecond: number;
  /** Each download in turn breaks off after so many bytes. */
  breaksOffAfter: number[];
}

/** As in a village with one mast. */
export const sampleSignal = (): Signal => ({ bytesPerSecond: 500_000, breaksOffAfter: [] });

const county = { pac: '320832', name: '泽安县', latitude: 33.02, longitude: 119.04 };

interface Town {
  pac: string;
  name: string;
  latitude: number;
  longitude: number;
}

/**
 * The towns stand in a grid three wide, filled in the order of the list. Index 4 gives row 1 and
 * column offset 0, so latitude 32.96 and longitude 119.04. The step of 0.06 is twice the 0.03 that
 * packTiles reaches out to each side, so the areas of neighbours meet.
 */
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

const packageOf = ({ pac, latitude, longitude }: Town) => packTiles(pac, latitude, longitude);

/** A town as the list of its county has it. */
const listed = (town: Town) => {
  const { pac, name } = town;
  const isMapped = pac !== unmapped;
  // The M before the pac is what resumeDownload looks for in an id. The size comes from packing
  // the tiles here as well, which gives the same bytes as the download.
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
  // A GeoJSON ring has to end where it began, so the first corner comes again. The outer list
  // holds the rings, here just one.
  return { type: 'Polygon', coordinates: [[...corners, corners[0]]] };
};

/**
 * Positions are longitude first, as in GeoJSON. `buffer` is `bound` widened by 0.02 degrees on
 * each side, but written out, so a change to one has to be carried over to the other.
 */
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
  // shift takes the limit off the signal's own list, so each download uses one up, and later ones
  // run to their end. A limit of 120,000 on a larger package lets pieces of 50,000, 50,000 and
  // 20,000 bytes through before the error.
  const end = Math.min(breaksOffAfter.shift() ?? bytes.length, bytes.length);
  let at = 0;
  return new ReadableStream<Uint8Array>({
    async pull(controller) {
      // This has to be asked first: without a break `end` equals the length too, and the stream
      // must then close, not fail.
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
    // Only a range with both ends matches. Any other header, or none, leaves `first` undefined and
    // gets the whole package. A start of 0 still counts as given, because the string "0" is
    // truthy.
    const [, first, last] = /^bytes=(\d+)-(\d+)$/.exec(headers.get('range') ?? '') ?? [];
    if (!first) return new Response(receive(bytes, state.mapSignal));
    if (Number(first) >= bytes.length) return new Response(null, { status: 416 });
    // The last byte of a range is included but the end of subarray isn't, hence the 1. subarray
    // also stops at the end of the package: of 1,000 bytes, bytes=900-1999 gives 100, announced as
    // 900-999/1000.
    const part = bytes.subarray(Number(first), Number(last) + 1);
    return new Response(receive(part, state.mapSignal), {
      status: 206,
      headers: {
        'Content-Type': 'application/zip',
        'Content-Length': String(part.length),
        'Content-Range': `bytes ${first}-${Number(first) + part.length - 1}/${bytes.length}`,
      },
    });
  }),
};
