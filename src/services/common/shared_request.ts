const underWay = new Map<string, Promise<unknown>>();

/** Sends a request, unless the same one is under way: then both callers get its answer. */
export function sharedRequest<T>(key: string, send: () => Promise<T>): Promise<T> {
  const running = underWay.get(key) as Promise<T> | undefined;
  if (running) return running;
  const request = send().finally(() => underWay.delete(key));
  underWay.set(key, request);
  return request;
}
