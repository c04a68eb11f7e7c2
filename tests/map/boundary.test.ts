import { expect, test } from 'vitest';
import { areaOf, crossesItself, distanceTo, middleOf } from '../../map/boundary';
import type { Corner, Plot } from '../../map/plots';

const [west, south] = [119.04, 33.02];
/** Corners given in thousandths of a degree from one place. */
const at = (...places: [number, number][]) =>
  places.map(([x, y]): Corner => [west + x / 1000, south + y / 1000]);

const square = at([0, 0], [1, 0], [1, 1], [0, 1]);
const horseshoe = at([0, 0], [3, 0], [3, 3], [2, 3], [2, 1], [1, 1], [1, 3], [0, 3]);

test('the area is that on the ground, in 亩', () => {
  // 93.35 m by 110.9 m at this latitude.
  expect(areaOf(square)).toBeCloseTo(15.56, 1);
  expect(areaOf([...square].reverse())).toBeCloseTo(15.56, 1);
  expect(areaOf(square.slice(0, 2))).toBe(0);
});

test.each([
  ['a square', square, false],
  ['a horseshoe', horseshoe, false],
  ['a triangle', square.slice(0, 3), false],
  ['a bow tie', at([0, 0], [1, 1], [1, 0], [0, 1]), true],
  ['a last corner beyond the first edge', at([0, 0], [2, 0], [2, 2], [1, -1]), true],
])('%s crosses itself: %s', (_, corners, crosses) => {
  expect(crossesItself(corners)).toBe(crosses);
});

test('a plot is as far away as its nearest edge, and its middle lies in it', () => {
  expect(distanceTo(square, at([0.5, 0.5])[0]!)).toBe(0);
  expect(distanceTo(square, at([0.5, 2])[0]!)).toBeCloseTo(111, -1);
  const bounds = { type: 'Polygon', coordinates: [[...horseshoe, horseshoe[0]]] };
  expect(distanceTo(horseshoe, middleOf({ bounds } as Plot))).toBe(0);
});
