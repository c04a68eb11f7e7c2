// What a boundary encloses, and whether it can be one.
import Polygon from 'ol/geom/Polygon.js';
import { getArea, getDistance } from 'ol/sphere.js';
import type { Corner, Plot } from './plots';

/** A closed line ends where it begins. */
export const ringOf = (corners: Corner[]): Corner[] => [...corners, corners[0]!];

const squareMetresPerMu = 666.67;

/** In 亩, as it lies on the ground. */
export const areaOf = (corners: Corner[]): number =>
  corners.length < 3
    ? 0
    : getArea(new Polygon([corners]), { projection: 'EPSG:4326' }) / squareMetresPerMu;

const side = ([ax, ay]: Corner, [bx, by]: Corner, [cx, cy]: Corner) =>
  Math.sign((bx - ax) * (cy - ay) - (by - ay) * (cx - ax));

/** Whether two edges cross: the parts on either side would then be subtracted from each other. */
export function crossesItself(corners: Corner[]): boolean {
  const edges = corners.map(
    (from, index) => [from, corners[(index + 1) % corners.length]!] as const,
  );
  return edges.some(([a, b], index) =>
    edges
      .slice(index + 2)
      .some(
        ([c, d]) =>
          d !== a && side(a, b, c) * side(a, b, d) < 0 && side(c, d, a) * side(c, d, b) < 0,
      ),
  );
}

export const distanceBetween = (from: Corner, to: Corner): number => getDistance(from, to);

/** Metres from a place to a plot; 0 within it. */
export function distanceTo(corners: Corner[], place: Corner): number {
  const plot = new Polygon([ringOf(corners)]);
  return plot.intersectsCoordinate(place)
    ? 0
    : getDistance(plot.getClosestPoint(place) as Corner, place);
}

/** A place that surely lies in the plot. */
export const middleOf = ({ bounds }: Plot) =>
  rounded(new Polygon(bounds.coordinates).getInteriorPoint().getCoordinates());

/** To a centimetre. */
export const rounded = ([longitude, latitude]: number[]): Corner => [
  Number(longitude!.toFixed(7)),
  Number(latitude!.toFixed(7)),
];
