// Two people can have the same record open: what one of them has saved, the other replaces only if they
// want that.
import { beforeEach, expect, test, vi } from 'vitest';
import { CacheManager, offlineBox } from '@/controller/cache/cache_manager';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { answerInOtherOrder, loseAnswers, useSignedInGateway } from '../../support/gateway';
import { keepOtherwise } from '../../support/gateway_dialects';
import { answerQuestions } from '../../support/questions';
import { typeKey } from '../../support/taps';
import { editors, prepareEditors } from './editors';

beforeEach(async () => {
  await prepareEditors();
});

test.each(Object.entries(editors))(
  '%s is replaced only if the user wants that',
  async (_, editor) => {
    await CacheManager.openOffline().clear(offlineBox);
    const { state, sent } = await useSignedInGateway();
    const questions: string[] = [];
    let isWanted = false;
    vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation(async (question, yes) => {
      if (!question.startsWith('内容已有更新')) return;
      questions.push(question);
      if (isWanted) yes();
    });
    const [own, others] = [await editor.open(state), await editor.open(state)];
    others.change();
    await others.save();
    expect(questions).toEqual([]);
    expect(await sent(editor.url)).toHaveLength(1);

    await own.save();
    expect(questions).toHaveLength(1);
    expect(await sent(editor.url)).toHaveLength(1);
    isWanted = true;
    await own.save();
    expect(await sent(editor.url)).toHaveLength(2);
  },
);

test('the next day is nobody’s change of a quick claim', async () => {
  vi.useFakeTimers({ now: new Date(2026, 4, 17, 20), toFake: ['Date'] });
  const { state } = await useSignedInGateway();
  const questions: string[] = [];
  answerQuestions((question) => questions.push(question) > 0);
  const { open } = editors['a new quick claim']!;
  const { change, leave } = await open(state);
  typeKey();
  change();
  leave();
  vi.setSystemTime(new Date(2026, 4, 18, 20));
  const { save } = await open(state);
  vi.setSystemTime(new Date(2026, 4, 19, 8));
  await save();
  expect(questions).toEqual(['是否恢复上次未保存的内容？']);
});

const gateways = {
  'keeps it as it was sent': () => {},
  'gives its lines the other way round': answerInOtherOrder,
  'keeps it otherwise': keepOtherwise,
};
const table = Object.entries(gateways).flatMap(([gateway, prepare]) =>
  Object.entries(editors).map(([name, editor]) => ({ name, editor, gateway, prepare })),
);

test.each(table)(
  '$name is saved again without a question when only the answer was lost, and the gateway $gateway',
  async ({ editor: { url, open }, prepare }) => {
    await CacheManager.openOffline().clear(offlineBox);
    const { state, sent } = await useSignedInGateway();
    prepare();
    const ask = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();
    const { change, save } = await open(state);
    change();
    const stop = loseAnswers(url);
    await save().catch(() => {});
    stop();
    await save();
    expect(ask.mock.calls.filter(([question]) => question.startsWith('内容已有更新'))).toEqual([]);
    expect(await sent(url)).toHaveLength(2);
  },
);
