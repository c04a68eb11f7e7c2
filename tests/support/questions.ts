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

type Agrees = (question: string, title?: string) => boolean | Promise<boolean>;

/** Answers every question as the user would: at once, or when the promised answer comes. */
export function answerQuestions(agrees: Agrees): void {
  const answer = async (given: ReturnType<Agrees>, yes: () => void, no?: () => void) => {
    if (given instanceof Promise ? await given : given) yes();
    else no?.();
  };
  vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation((question, yes, options) =>
    answer(agrees(question), yes, options?.cancel),
  );
  vi.spyOn(ShowDialogPage, 'alert').mockImplementation((question, yes, options) =>
    answer(agrees(question, options?.title), yes, options?.cancelCallback),
  );
}
