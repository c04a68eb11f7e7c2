// Answers questions in place of the user.
import { onTestFinished, vi } from 'vitest';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';

/**
 * Tells whether something refused is empty: one answer after the other, the last one again and again. What was
 * asked is in the list.
 */
export function judgeRefusals(...answers: ('重试' | '继续')[]): string[] {
  const asked: string[] = [];
  const alert = vi
    .spyOn(ShowDialogPage, 'alert')
    .mockImplementation(async (text, goOn, options) => {
      if (!text.startsWith('网关答复')) return;
      asked.push(text);
      const answer = answers.length > 1 ? answers.shift() : answers[0];
      (answer === '重试' ? options!.cancelCallback! : goOn)();
    });
  onTestFinished(() => alert.mockRestore());
  return asked;
}

/** Answers every question as the user would: at once, or when `wait` gives a promise that has ended. */
export function answerQuestions(
  agrees: (question: string, title?: string) => boolean,
  wait: (question: string) => Promise<unknown> | undefined = () => undefined,
): void {
  const answer = async (question: string, yes: () => void, no?: () => void, title?: string) => {
    const waiting = wait(question);
    if (waiting) await waiting;
    if (agrees(question, title)) yes();
    else no?.();
  };
  vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation((question, yes, options) =>
    answer(question, yes, options?.cancel),
  );
  vi.spyOn(ShowDialogPage, 'alert').mockImplementation((question, yes, options) =>
    answer(question, yes, options?.cancelCallback, options?.title),
  );
}

/** Lets what is under way go on until it waits for something. */
export const pause = () => new Promise<void>((resolve) => setTimeout(resolve));
