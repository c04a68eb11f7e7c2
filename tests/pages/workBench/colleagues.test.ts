// Two people can have the same record open: what one of them has saved, the other replaces only if they
// want that.
import { beforeEach, expect, test, vi } from 'vitest';
import { CacheManager, offlineBox } from '@/controller/cache/cache_manager';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { answerInOtherOrder, loseAnswers, useSignedInGateway } from '../../support/gateway';
import { keepOtherwise } from '../../support/gateway_dialects';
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
