// Two people can have the same record open: what one of them has saved, the other replaces only if they
// want that.
import { beforeEach, expect, test, vi } from 'vitest';
import { CacheManager, offlineBox } from '@/controller/cache/cache_manager';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { answerInOtherOrder, loseAnswers, useSignedInGateway } from '../../support/gateway';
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

const orders = { 'as they were sent': () => {}, 'the other way round': answerInOtherOrder };
const table = Object.entries(orders).flatMap(([order, answer]) =>
  Object.entries(editors).map(([name, editor]) => ({ name, editor, order, answer })),
);

test.each(table)(
  '$name is saved again without a question when only the answer was lost, its lines $order',
  async ({ editor: { url, open }, answer }) => {
    await CacheManager.openOffline().clear(offlineBox);
    const { state, sent } = await useSignedInGateway();
    answer();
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
