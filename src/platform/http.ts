// JSON over HTTP by the browser's own means, with errors that say what happened.

// biome-ignore lint/suspicious/noExplicitAny: JSON from outside; records read it
export type Json = any;

export interface HttpRequest {
  url: string;
  method: 'GET' | 'POST';
  headers: Headers;
  /** Sent as JSON. */
  body?: unknown;
}

export interface HttpResponse {
  status: number;
  /** The decoded JSON; of a failed request, the text itself when it is none. */
  data: Json;
  request: HttpRequest;
}

export class HttpError extends Error {
  constructor(
    /**
     * What ended the request; "status" is one outside of 200 to 299, and has a response. "refused" is an
     * answer without what was asked for, where that counts as none.
     */
    readonly reason: 'timeout' | 'cancelled' | 'connection' | 'status' | 'refused',
    message: string,
    readonly request: HttpRequest,
    readonly response?: HttpResponse,
  ) {
    super(message);
  }

  /** Whether what was asked may have been done all the same: only a refusal rules it out. */
  get isUnanswered(): boolean {
    return Math.floor((this.response?.status ?? 0) / 100) !== 4;
  }
}

const reasons: Record<string, HttpError['reason']> = {
  TimeoutError: 'timeout',
  AbortError: 'cancelled',
};

/** Why a request ended: Safari says "AbortError" whatever the signal's reason is. */
export const causeOf = (error: unknown, signal: AbortSignal) =>
  (signal.aborted ? signal.reason : error) as Error;

const longNumber = /[:[,] ?-?\d{16}/;

/** Decoded JSON, in which a number with more digits than a script can hold is the text of its digits. */
export function parseJson(text: string): Json {
  if (!longNumber.test(text)) return JSON.parse(text);
  // The text of a photo may be too long for a pattern that takes one character at a time.
  const valueOrText = /"[^"\\]*(?:\\.[^"\\]*)*"|-?\d[\d.eE+-]*/g;
  return JSON.parse(
    text.replace(valueOrText, (value) => (/^-?\d{16,}$/.test(value) ? `"${value}"` : value)),
  );
}

/** Sends the request; `transport` is `fetch` or what stands in for it. */
export async function sendRequest(
  request: HttpRequest,
  signal: AbortSignal,
  transport: typeof fetch,
): Promise<HttpResponse> {
  const { url, method, headers, body } = request;
  if (body !== undefined) headers.set('Content-Type', 'application/json');
  let status: number;
  let text: string;
  try {
    const reply = await transport(url, { method, headers, body: JSON.stringify(body), signal });
    status = reply.status;
    text = await reply.text();
  } catch (error) {
    const { name, message } = causeOf(error, signal);
    throw new HttpError(reasons[name] ?? 'connection', message, request);
  }
  const isSuccess = status >= 200 && status < 300;
  let data: Json = text;
  try {
    if (text !== '') data = parseJson(text);
  } catch {
    // The sign-in page of a wireless network answers for every address.
    if (isSuccess) throw new HttpError('connection', 'The reply is no JSON', request);
  }
  if (isSuccess) return { status, data, request };
  throw new HttpError('status', `HTTP ${status}`, request, { status, data, request });
}

/** An address with a query; entries that hold nothing are left out. */
export function withQuery(url: string, query: Record<string, unknown> = {}): string {
  const filled = Object.entries(query).filter(([, value]) => (value ?? null) !== null);
  if (filled.length === 0) return url;
  const text = new URLSearchParams(filled.map(([name, value]) => [name, String(value)]));
  return `${url}${url.includes('?') ? '&' : '?'}${text}`;
}
