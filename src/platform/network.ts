// Whether the phone has a network that reaches our server, and of which kind it is.
import { causeOf } from './http';

export enum Connectivity {
  none,
  mobile,
  wifi,
}

/** Chrome on phones knows the kind of network; where it is unknown, Wi-Fi is assumed. */
const { connection } = navigator as { connection?: EventTarget & { type?: string } };

/** A signal that takes longer for so little can't carry an upload. */
const answerMs = 5000;

/** No event tells of a weak signal that has grown stronger. */
const nextLookMs = 10_000;

async function currentNetwork(): Promise<Connectivity> {
  if (!navigator.onLine) return Connectivity.none;
  try {
    // The service worker lets this request through.
    const { ok } = await fetch('/', {
      method: 'HEAD',
      cache: 'no-store',
      redirect: 'error',
      signal: AbortSignal.timeout(answerMs),
    });
    if (!ok) return Connectivity.none;
  } catch {
    return Connectivity.none;
  }
  return connection?.type === 'cellular' ? Connectivity.mobile : Connectivity.wifi;
}

/**
 * Tells `listener` of the network now and whenever it may have changed, until the returned function
 * is called.
 */
export function watchNetwork(listener: (network: Connectivity) => void): () => void {
  const stopping = new AbortController();
  const { signal } = stopping;
  let latest = 0;
  const check = async () => {
    const turn = ++latest;
    const isLatest = () => turn === latest && !signal.aborted;
    const network = await currentNetwork();
    if (!isLatest()) return;
    listener(network);
    if (network === Connectivity.none) setTimeout(() => isLatest() && check(), nextLookMs);
  };
  addEventListener('online', check, { signal });
  addEventListener('offline', check, { signal });
  connection?.addEventListener('change', check, { signal });
  // A page in the background may have missed a change.
  document.addEventListener('visibilitychange', () => document.hidden || check(), { signal });
  check();
  return () => stopping.abort();
}

/** After this time without an answer to so little, a line is dead and not slow. */
const deadMs = 30_000;
/** Until then, one that was found dead isn't given as much time again. */
let deadUntil = 0;

/**
 * Does some work until it has taken too long, or nothing reaches our server: the phone may show a signal all the
 * same.
 */
export async function whileReachable<T>(
  timeoutMs: number,
  work: (signal: AbortSignal) => Promise<T>,
): Promise<T> {
  const ending = new AbortController();
  const end = () => ending.abort(new DOMException('No answer', 'TimeoutError'));
  const look = async () => {
    const wasDead = Date.now() < deadUntil;
    const patience = AbortSignal.timeout(wasDead ? answerMs : deadMs);
    try {
      await fetch('/', {
        method: 'HEAD',
        cache: 'no-store',
        redirect: 'manual',
        // So it gets a connection of its own, and needn't wait until slow answers have left one free.
        credentials: 'omit',
        signal: patience,
      });
    } catch (error) {
      if (causeOf(error, patience).name !== 'TimeoutError') return;
      if (!wasDead) deadUntil = Date.now() + deadMs;
      end();
    }
  };
  const timers = [setTimeout(end, timeoutMs), setInterval(look, deadMs)];
  look();
  return work(ending.signal).finally(() => timers.forEach(clearInterval));
}
