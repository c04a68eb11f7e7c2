// Gateways differ in how they say that there is nothing, in the order of their lists, and in how they write the
// same values. None of it may hold up the work, or change what is saved.
import { beforeEach, expect, test } from 'vitest';
import { CacheManager, offlineBox } from '@/controller/cache/cache_manager';
import {
  answerInOtherOrder,
  answerSparsely,
  ordered,
  useSignedInGateway,
} from '../../support/gateway';
import { answerIn, answerWithoutCodes, dialects } from '../../support/gateway_dialects';
import { judgeRefusals } from '../../support/questions';
import { type Editor, editors, prepareEditors } from './editors';

beforeEach(prepareEditors);

/** What a save sends; an empty list may as well be missing, and a code is of no use there. */
async function useSave({ url, open }: Editor, prepare = () => {}) {
  await CacheManager.openCache().clear();
  await CacheManager.openOffline().clear(offlineBox);
  const gateway = await useSignedInGateway();
  prepare();
  const { save } = await open(gateway.state);
  await save();
  return (await gateway.sent(url)).map((request) =>
    JSON.stringify(request, (key, value) =>
      key === 'rtnCode' || (String(value) === '' && value !== '') ? undefined : value,
    ),
  );
}

const answers = [
  { rtnCode: '0000' },
  { rtnCode: '9999', rtnMsg: '未查询到数据' },
  { rtnCode: 'E1024' },
];

const cases = Object.entries(editors).flatMap(([name, editor]) =>
  answers.map((answer) => ({ name, editor, answer })),
);

test.each(cases)(
  '$name is saved alike where $answer means that there is nothing',
  async ({ editor, answer }) => {
    const expected = await useSave(editor);
    expect(expected).toHaveLength(1);
    const asked = judgeRefusals('继续');
    expect(await useSave(editor, () => answerSparsely(answer))).toEqual(expected);
    // Whatever is opened, there is one question at most.
    expect(asked.length).toBeLessThanOrEqual(answer.rtnCode === '0000' ? 0 : 1);
  },
);

test.each(Object.entries(editors))(
  '%s is saved alike when its lines come in another order',
  async (_, editor) => {
    const withoutPlaces = (text: string) => text.replace(/"serialno":"?\d+"?/g, '');
    const sorted = (lines: unknown[]) =>
      lines.toSorted((a, b) =>
        withoutPlaces(JSON.stringify(a)) < withoutPlaces(JSON.stringify(b)) ? -1 : 1,
      );
    const linesOf = (sent: string[]) =>
      sent.map((text) => withoutPlaces(JSON.stringify(ordered(JSON.parse(text), sorted))));
    const expected = linesOf(await useSave(editor));
    const sent = await useSave(editor, answerInOtherOrder);
    expect(linesOf(sent)).toEqual(expected);
  },
);

const written = Object.entries(editors).flatMap(([name, editor]) =>
  Object.entries(dialects).map(([dialect, write]) => ({ name, editor, dialect, write })),
);

test.each(written)('$name is saved alike with $dialect', async ({ editor, write }) => {
  const expected = await useSave(editor);
  expect(expected).toHaveLength(1);
  const asked = judgeRefusals('继续');
  expect(await useSave(editor, () => answerIn(write))).toEqual(expected);
  expect(asked).toEqual([]);
});

test.each(Object.entries(editors))('%s is saved alike without codes', async (_, editor) => {
  const expected = await useSave(editor);
  const asked = judgeRefusals('继续');
  expect(await useSave(editor, answerWithoutCodes)).toEqual(expected);
  expect(asked).toEqual([]);
});
