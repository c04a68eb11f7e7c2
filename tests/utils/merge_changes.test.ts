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

test('what two have changed comes together, but never for one payee', () => {
  const father = {
    name: '周德贵',
    identifynumber: '320832196304121219',
    phone: '139',
    account: '1',
  };
  const neighbour = { ...father, identifynumber: '320832195001010014' };
  const before = { area: 'A', remark: '', people: [father, neighbour] };
  const merge = (mine: object, stored: object) =>
    mergeChanges({ ...before, ...mine }, { ...before, ...stored }, [before], before);
  expect(merge({ area: 'B' }, { remark: 'C' })).toEqual({ ...before, area: 'B', remark: 'C' });

  const corrected = { ...father, phone: '138' };
  const son = { ...father, identifynumber: '320832198802023344', account: '2' };
  for (const [mine, stored] of [
    [corrected, son],
    [son, corrected],
  ]) {
    const merged = merge({ people: [mine, neighbour] }, { people: [stored, neighbour] });
    expect(merged).toEqual({ ...before, people: [mine, neighbour] });
  }
});

test('what was corrected of a plot never comes to another one of the same person', () => {
  const line = { identifynumber: '320832196304121219', plot: 'A', loss: 100, phone: '139' };
  const other = { ...line, plot: 'B' };
  const mine = [{ ...line, loss: 200 }, other];
  // The gateway gives them the other way round.
  const stored = [{ ...other, phone: '138' }, line];
  expect(mergeChanges(mine, stored, [[line, other]], [line, other])).toEqual(mine);
});
