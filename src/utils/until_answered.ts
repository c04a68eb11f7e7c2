import { handleException } from './handle_exception';

/**
 * Asks once, and again for whoever needs the answer after the question has broken off. Null while it
 * hasn't come; the user has been told why.
 */
export function untilAnswered<T>(ask: () => Promise<T | null>): () => Promise<T | null> {
  let answered: Promise<T | null> | undefined;
  const attempt = async () => {
    let answer: T | null = null;
    try {
      answer = await ask();
    } catch (error) {
      handleException(error);
    }
    if (answer === null) answered = undefined;
    return answer;
  };
  return () => {
    answered ??= attempt();
    return answered;
  };
}
