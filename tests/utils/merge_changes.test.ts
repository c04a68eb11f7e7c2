import { expect, test } from 'vitest';
import { hasArrived, mergeChanges } from '@/utils/merge_changes';

test.each([
  [{ area: 22.335 }, { area: 22.34 }],
  [{ area: '22.333' }, { area: '22.33' }],
  [{ longitude: '119.036254' }, { longitude: '119.0363' }],
  [{ name: ' 李华 ' }, { name: '李华' }],
  [{ identifynumber: '32083219610822533x' }, { identifynumber: '32083219610822533X' }],
  [{ startdate: '2026-05-07' }, { startdate: '2026-05-07 00:00:00' }],
  [{ lines: [{ serialno: 1, kind: 'a' }] }, { lines: [{ serialno: 101, kind: 'a' }] }],
])('%j has arrived where %j is stored', (sent, stored) => {
  expect(hasArrived(sent, sent, stored)).toBe(true);
});

test.each([
  [{ area: 22.33 }, { area: 22.34 }],
  [{ area: '22.333' }, { area: '22.34' }],
  [{ longitude: '119.036254' }, { longitude: '119.0369' }],
  [{ code: '01' }, { code: '1' }],
])('somebody else has changed %j to %j', (sent, stored) => {
  expect(hasArrived(sent, sent, stored)).toBe(false);
});

test('what was corrected of a plot never comes to another one of the same person', () => {
  const line = { identifynumber: '320832196304121219', plot: 'A', loss: 100, phone: '139' };
  const other = { ...line, plot: 'B' };
  const mine = [{ ...line, loss: 200 }, other];
  // The gateway gives them the other way round.
  const stored = [{ ...other, phone: '138' }, line];
  expect(mergeChanges(mine, stored, [[line, other]], [line, other])).toEqual(mine);
});

test('nobody gets the phone of somebody else who has taken their place meanwhile', () => {
  const father = { name: '周德贵', identifynumber: '320832196304121219', phone: '139' };
  const son = { name: '周小宝', identifynumber: '320832198802023344', phone: '139' };
  const corrected = { ...father, phone: '138' };
  expect(mergeChanges(corrected, son, [father], father)).toEqual(corrected);
  expect(mergeChanges(son, corrected, [father], father)).toEqual(son);
});
