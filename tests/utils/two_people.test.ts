import { expect, test } from 'vitest';
import { areOthers, type Identity } from '@/utils/two_people';

const father = ['周德贵', '320832196203204510'] as const;

test.each<[string, Identity, Identity, boolean]>([
  ['a corrected name', father, ['周德桂', father[1]], false],
  ['a mistyped digit', father, ['周德贵', '320832196203204518'], false],
  ['a number that was half typed', ['周德贵', '32083219'], father, false],
  ['a number that was missing', ['周德贵', ''], father, false],
  ['the first person', [null, ''], father, false],
  ['the son who has the same name', father, ['周德贵', '320832198904154519'], true],
  ['a brother with nearly the same number', father, ['周德海', '320832196203204536'], true],
  ['somebody whose number isn’t known', ['周德贵', ''], ['王宝林', ''], true],
])('%s', (_, before, now, isOther) => {
  expect(areOthers(before, now)).toBe(isOther);
});
