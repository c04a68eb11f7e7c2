import { Alert } from './alert';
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
      // An answer that can't be read; the network layer tells of one that hasn't come.
      if (error instanceof TypeError) Alert('服务异常!');
    }
    if (answer === null) answered = undefined;
    return answer;
  };
  return () => {
    answered ??= attempt();
    return answered;
  };
}
