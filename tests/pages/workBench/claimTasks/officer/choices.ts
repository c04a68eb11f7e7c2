// Lets officers take what pickers offer, and answer questions, without opening any.
import { vi } from 'vitest';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import type { Pick } from '../../../../support/random_officer';

/** The code of the entry that a picker stood at, and code and name of the one that was taken. */
let last: [present?: string | null, chosen?: string | null, name?: string | null] = [];

/** `answer` says yes or no to a question. */
export function chooseBy(pick: Pick, answer: (question: string) => boolean): void {
  vi.spyOn(OVKCupertinoPick, 'dropSingleSelect').mockImplementation(
    async (choose, choices, { initCode } = {}) => {
      if (!choices?.length) return;
      const chosen = pick(choices);
      last = [initCode, chosen.chipCode, chosen.chipName];
      choose(chosen);
    },
  );
  vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation(
    async (question, yes, { cancel } = {}) => {
      if (!answer(question)) return cancel?.();
      // Who asks this has finished when the user taps.
      if (question.includes('确认提交')) setTimeout(yes);
      else yes();
    },
  );
}

chooseBy.last = (open: () => unknown) => {
  open();
  return last;
};

chooseBy.forget = () => {
  last = [];
};
