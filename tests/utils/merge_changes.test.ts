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

const father = { name: '周德贵', identifynumber: '320832196304121219', phone: '139' };
const son = { ...father, identifynumber: '320832198802023344' };
const payee = { name: '周德贵', account: '1', bank: '农业银行' };
const [first, second] = [
  { plot: 'A', loss: 100 },
  { plot: 'B', loss: 100 },
];
const before = { area: 1, unit: '亩', father, payee, lines: [first, second] };

test.each([
  [{ area: 2 }, { unit: '顷' }],
  [{ area: 2 }, { lines: [] }],
  [{ father: { ...father, phone: '138' } }, { payee: { ...payee, account: '2' } }],
])('%j and %j come together', (mine, stored) => {
  const versions = [read(before), read(before)];
  const merged = mergeChanges({ ...before, ...mine }, { ...before, ...stored }, versions);
  const form = { ...before, ...mine, ...stored };
  expect(merged).toEqual({ form, hasOthers: true, isConflict: false });
});

test.each([
  [{ area: 2 }, { area: 667, unit: '平方米' }],
  [{ lines: [{ ...first, loss: 200 }, second] }, { lines: [{ ...second, loss: 200 }, first] }],
  [{ father: { ...father, phone: '138' } }, { father: son }],
  [{ payee: { ...payee, bank: '工商银行' } }, { payee: { ...payee, account: '2' } }],
])('%j and %j don’t fit together', (mine, stored) => {
  const versions = [read(before), read(before)];
  const merged = mergeChanges({ ...before, ...mine }, { ...before, ...stored }, versions);
  expect(merged.isConflict).toBe(true);
});
