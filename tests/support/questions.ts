// Answers questions in place of the user.
import { vi } from 'vitest';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';

/**
 * Tells whether something refused is empty: one answer after the other, the last one again and again. What was
 * asked is in the list.
 */
export function judgeRefusals(...answers: ('重试' | '继续')[]): string[] {
  const asked: string[] = [];
  vi.spyOn(ShowDialogPage, 'alert').mockImplementation(async (text, retry, options) => {
    if (options?.rightTitle !== '重试') return;
    asked.push(text);
    const answer = answers.length > 1 ? answers.shift() : answers[0];
    (answer === '重试' ? retry : options!.cancelCallback!)();
  });
  return asked;
}

/**
 * Answers every question as the user would: at once, or when `wait` gives a promise that has ended. The function
 * given back waits for what the latest answer has set off.
 */
export function answerQuestions(
  agrees: (question: string, title?: string) => boolean,
  wait: (question: string) => Promise<unknown> | undefined = () => undefined,
): () => Promise<unknown> {
  let outcome: Promise<unknown> = Promise.resolve();
  const answer = (question: string, yes: () => void, no?: () => void, title?: string) =>
    new Promise<void>((answered) => {
      outcome = (async () => {
        const waiting = wait(question);
        if (waiting) await waiting;
        const setOff = agrees(question, title) ? yes() : no?.();
        answered();
        await setOff;
      })();
    });
  vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation((question, yes, options) =>
    answer(question, yes, options?.cancel),
  );
  vi.spyOn(ShowDialogPage, 'alert').mockImplementation((question, yes, options) =>
    answer(question, yes, options?.cancelCallback, options?.title),
  );
  return () => outcome;
}

/** Lets what is under way go on until it waits for something. */
export const pause = () => new Promise<void>((resolve) => setTimeout(resolve));
