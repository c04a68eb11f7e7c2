import { aboveOverlay } from '@/controller/event/loading_event';
import { ShowDialogPage } from './show_dialog_page';

/** What the user answers to a question; null when it is left without an answer. */
export async function answerTo(
  ask: (yes: () => void, no: () => void) => Promise<void>,
): Promise<boolean | null> {
  let answer: boolean | null = null;
  const yes = () => {
    answer = true;
  };
  const no = () => {
    answer = false;
  };
  await aboveOverlay(() => ask(yes, no));
  return answer;
}

interface Titles {
  title?: string;
  leftTitle: string;
  rightTitle: string;
}

/** Which of two the user chooses: true for the right one; null for neither. */
export const chosenSide = (question: string, titles: Titles): Promise<boolean | null> =>
  answerTo((yes, no) => ShowDialogPage.alert(question, yes, { ...titles, cancelCallback: no }));

/** Whether the user wants to go on. */
export const userAgrees = async (question: string): Promise<boolean> =>
  (await answerTo((yes) => ShowDialogPage.showCommonDialog(question, yes))) === true;
