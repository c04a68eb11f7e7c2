// The ground under the plots: the gateway's satellite pictures, or the map packages on the phone.
import type ImageTile from 'ol/ImageTile.js';
import XYZ from 'ol/source/XYZ.js';
import TileState from 'ol/TileState.js';
import { call } from './bridge';
import { calls } from './gateway_calls';
import type { Corner } from './plots';

/** The map package of a town, as the phone's table `layer` lists it. */
interface Package {
  path: string;
  minzoom: string;
  maxzoom: string;
  latitude: string;
  longitude: string;
}

export interface Ground {
  source: XYZ;
  /** Where the pictures begin; farther out the map stays empty. */
  minZoom: number;
  /** A place that they show, if only some are there. */
  centre?: Corner;
}

export const satellite = (gateway: string): Ground => ({
  source: new XYZ({ url: gateway + calls.satellite, maxZoom: 18 }),
  minZoom: 0,
});

/** The packages that were downloaded, those of the area's own town first; null without any. */
export async function packagesOnPhone(area: string): Promise<Ground | null> {
  const towns = (await call('query', {
    sql: `select * from layer where download = 1 and path <> ''
      order by pac like ? desc, pac like ? desc, pac`,
    arguments: [`${area.slice(0, 9)}%`, `${area.slice(0, 6)}%`],
  })) as unknown as Package[];
  const [first] = towns;
  if (!first) return null;
  const minZoom = Math.min(...towns.map(({ minzoom }) => Number(minzoom)));
  const source = new XYZ({
    url: '{z}/{x}/{y}.png',
    minZoom,
    maxZoom: Math.max(...towns.map(({ maxzoom }) => Number(maxzoom))),
    tileLoadFunction: (tile, name) => loadFrom(towns, tile as ImageTile, name),
  });
  return { source, minZoom, centre: [Number(first.longitude), Number(first.latitude)] };
}

/** Neighbouring packages overlap; a tile comes from the first one that has it. */
async function loadFrom(towns: Package[], tile: ImageTile, name: string): Promise<void> {
  const image = tile.getImage() as HTMLImageElement;
  try {
    for (const { path } of towns) {
      const picture = await (await fetch(`${path}/${name}`)).blob();
      // A missing tile is answered with nothing.
      if (picture.size === 0) continue;
      image.addEventListener('load', () => URL.revokeObjectURL(image.src), { once: true });
      image.src = URL.createObjectURL(picture);
      return;
    }
  } catch {
    // The server of the phone's files has stopped.
  }
  tile.setState(TileState.ERROR);
}
