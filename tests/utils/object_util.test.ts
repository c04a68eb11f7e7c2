import { expect, test } from 'vitest';
import { ObjectUtil } from '@/utils/object_util';

test('only null, the empty text, list and map are empty', () => {
  for (const value of [null, undefined, '', [], {}]) {
    expect(ObjectUtil.isEmpty(value), JSON.stringify(value)).toBe(true);
  }
  for (const value of [' ', 0, false, [null], { a: null }, new Date()]) {
    expect(ObjectUtil.isNotEmpty(value), JSON.stringify(value)).toBe(true);
  }
});

test.each([
  { from: [33.5, 119.1], to: [33.5, 119.1], metres: 0 },
  { from: [33, 119], to: [34, 119], metres: 111_195 },
  { from: [0, 119], to: [0, 120], metres: 111_195 },
  { from: [33.5, 119.1], to: [33.5, 119.2], metres: 9272 },
])('from $from to $to are $metres metres', ({ from, to, metres }) => {
  const distance = ObjectUtil.getDistance(from[0]!, from[1]!, to[0]!, to[1]!);
  expect(Math.round(distance)).toBe(metres);
});
