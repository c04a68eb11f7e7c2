/** What the user answers to a question; null when it is left without an answer. */
export async function answerTo(
  ask: (yes: () => void, no: () => void) => Promise<void>,
): Promise<boolean | null> {
  let answer: boolean | null = null;
  await ask(
    () => {
      answer = true;
    },
    () => {
      answer = false;
    },
  );
  return answer;
}
