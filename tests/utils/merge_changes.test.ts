import { expect, test } from 'vitest';
import { mayBecome, mergeChanges, type Version } from '@/utils/merge_changes';

const read = (form: unknown): Version => ({ form, isSent: false });
const sent = (form: unknown): Version => ({ form, isSent: true });

test.each([
  [{ area: 22.335 }, { area: 22.34 }],
  [{ area: '22.333' }, { area: '22.33' }],
  [{ longitude: '119.036254' }, { longitude: '119.0363' }],
  [{ moment: '2026-05-07 16:20:00.000' }, { moment: '2026-05-07 16:20:00' }],
  [{ name: ' 李华 ' }, { name: '李华' }],
  [{ identifynumber: '32083219610822533x' }, { identifynumber: '32083219610822533X' }],
  [{ startdate: '2026-05-07' }, { startdate: '2026-05-07 00:00:00' }],
  [{ lines: [{ serialno: 1, kind: 'a' }] }, { lines: [{ serialno: 101, kind: 'a' }] }],
  [{ lines: [{ kind: 'a' }, { kind: 'b' }] }, { lines: [{ kind: 'b' }, { kind: 'a', id: 'P1' }] }],
])('%j has arrived where %j is stored', (form, stored) => {
  expect(mayBecome(sent(form), stored)).toBe(true);
});

test.each([
  [{ area: 22.33 }, { area: 22.34 }],
  [{ area: '22.333' }, { area: '22.34' }],
  [{ longitude: '119.036254' }, { longitude: '119.0369' }],
  [{ code: '01' }, { code: '1' }],
  [{ lines: [{ kind: 'a' }, { kind: 'a' }] }, { lines: [{ kind: 'a' }, { kind: 'b' }] }],
])('somebody else has changed %j to %j', (form, stored) => {
  expect(mayBecome(sent(form), stored)).toBe(false);
});

const farmer = { name: '周德贵', phone: '139', bank: { account: '1', name: '农业银行' } };
const [first, second] = [
  { plot: 'A', loss: 100 },
  { plot: 'B', loss: 100 },
];
const before = { area: 1, unit: '亩', farmer, lines: [first, second] };
const merge = (mine: object, stored: object) =>
  mergeChanges({ ...before, ...mine }, { ...before, ...stored }, [read(before), read(before)]);

test.each([
  [{ area: 2 }, { lines: [] }],
  [{ area: 2 }, { farmer: { ...farmer, phone: '138' } }],
  [
    { farmer: { ...farmer, phone: '138' } },
    { farmer: { ...farmer, bank: { account: '2', name: '工商银行' } } },
  ],
])('%j and %j come together', (mine, stored) => {
  const merged = merge(mine, stored);
  expect(merged).toMatchObject({ hasOthers: true, isConflict: false });
  expect(merged.form).toEqual(merge(stored, mine).form);
  expect(merged.form).not.toEqual({ ...before, ...mine });
});

test.each([
  [{ area: 2 }, { unit: '顷' }],
  [{ lines: [{ ...first, loss: 200 }, second] }, { lines: [{ ...second, loss: 200 }, first] }],
  [{ farmer: { ...farmer, phone: '138' } }, { farmer: { ...farmer, name: '周明' } }],
])('%j and %j don’t fit together', (mine, stored) => {
  expect(merge(mine, stored).isConflict).toBe(true);
});
