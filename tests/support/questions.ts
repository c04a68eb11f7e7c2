// Answers the question whether something refused is empty, in place of the user.
import { vi } from 'vitest';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';

/** Gives one answer after the other, the last one again and again; what was asked is in the list. */
export function judgeRefusals(...answers: ('重试' | '继续')[]): string[] {
  const asked: string[] = [];
  vi.spyOn(ShowDialogPage, 'alert').mockImplementation(async (text, goOn, options) => {
    if (!text.startsWith('网关答复')) return;
    asked.push(text);
    const answer = answers.length > 1 ? answers.shift() : answers[0];
    (answer === '重试' ? options!.cancelCallback! : goOn)();
  });
  return asked;
}
