import { answerAt } from '../../../support/gateway';

/** From now on the gateway does what it is asked there, and its answers get lost. */
export const loseAnswer = (url: string): (() => void) =>
  answerAt(url, async (request, ask) => {
    await ask(request);
    return new Response(null, { status: 502 });
  });
