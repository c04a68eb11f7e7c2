// A slow phone: Chromium without the debugger that Playwright keeps in every page, which doubles the
// time that React takes.
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import type { Readable, Writable } from 'node:stream';
import { setTimeout as sleep } from 'node:timers/promises';
import { launchOptions } from '../../../scripts/chromium.mjs';

/** How much slower the processor of a field phone is. */
export const slowdown = 4;

/** Calls the browser's own protocol. */
type Send = <Result = unknown>(method: string, parameters?: object) => Promise<Result>;

interface Answer {
  result: unknown;
  error?: { message: string };
}

export class Phone {
  private readonly browser: ChildProcess;
  private readonly waiting = new Map<number, (answer: Answer) => void>();
  private lastId = 0;

  /** `profile` is the folder with all that the browser has stored. */
  constructor(profile: string) {
    const flags = ['--headless=new', '--no-sandbox', '--no-first-run', '--lang=zh-CN'];
    this.browser = spawn(
      launchOptions.executablePath,
      [...flags, '--remote-debugging-pipe', `--user-data-dir=${profile}`, 'about:blank'],
      { stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'] },
    );
    let text = '';
    (this.browser.stdio[4] as Readable).setEncoding('utf8').on('data', (piece) => {
      const messages = (text + piece).split('\0');
      text = messages.pop() ?? '';
      for (const message of messages.map((json) => JSON.parse(json))) {
        this.waiting.get(message.id)?.(message);
        this.waiting.delete(message.id);
      }
    });
  }

  private async send<Result>(method: string, params = {}, sessionId?: string): Promise<Result> {
    const id = ++this.lastId;
    const answer = new Promise<Answer>((resolve) => this.waiting.set(id, resolve));
    const pipe = this.browser.stdio[3] as Writable;
    pipe.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
    const { result, error } = await answer;
    if (error) throw new Error(`${method}: ${error.message}`);
    return result as Result;
  }

  /**
   * Opens a page in a window of its own, as an everyday start does: the service worker is asleep.
   * `text` says that the first screen is there.
   */
  async visit(url: string, text: string): Promise<Visit> {
    const blank = { url: 'about:blank' };
    const { targetId } = await this.send<{ targetId: string }>('Target.createTarget', blank);
    const target = { targetId, flatten: true };
    const { sessionId } = await this.send<{ sessionId: string }>('Target.attachToTarget', target);
    const send: Send = (method, params) => this.send(method, params, sessionId);
    const screen = { width: 375, height: 667, deviceScaleFactor: 1, mobile: true };
    await send('Emulation.setDeviceMetricsOverride', screen);
    await send('Emulation.setTouchEmulationEnabled', { enabled: true });
    await send('ServiceWorker.enable');
    await send('ServiceWorker.stopAllWorkers');
    await send('ServiceWorker.disable');
    await send('Page.enable');
    await send('Page.addScriptToEvaluateOnNewDocument', { source: `(${watch})('${text}')` });
    await send('Emulation.setCPUThrottlingRate', { rate: slowdown });
    await sleep(200);
    await send('Page.navigate', { url });
    // Left alone until then: every question slows the page down.
    await sleep(1500);
    const visit = new Visit(send, async () => {
      await send('Emulation.setCPUThrottlingRate', { rate: 1 });
      await this.send('Target.closeTarget', { targetId });
      // The next page would wait until this one has let go of the databases.
      await sleep(500);
    });
    await visit.start();
    return visit;
  }

  async close(): Promise<void> {
    const ended = once(this.browser, 'exit');
    this.send('Browser.close').catch(() => {});
    await ended;
  }
}

export class Visit {
  constructor(
    readonly send: Send,
    readonly close: () => Promise<unknown>,
  ) {}

  /** The value of a script in the page. */
  async evaluate<Value>(expression: string): Promise<Value> {
    const parameters = { expression, awaitPromise: true, returnByValue: true };
    const { result, exceptionDetails } = await this.send<{
      result: { value: Value };
      exceptionDetails?: object;
    }>('Runtime.evaluate', parameters);
    if (exceptionDetails) throw new Error(JSON.stringify(exceptionDetails));
    return result.value;
  }

  /** Milliseconds from the page's start until its first picture and its first screen. */
  start(): Promise<{ picture: number; screen: number }> {
    return this.evaluate('started.then(async (screen) => ({ screen, picture: await picture }))');
  }

  /** Taps the button with that text; milliseconds from then until `text` could be read. */
  tap(button: string, text: string): Promise<number> {
    return this.tapOn(
      `[...document.querySelectorAll('button')].find((b) => b.textContent === '${button}')`,
      text,
    );
  }

  /** The same for what a script finds. */
  async tapOn(element: string, text: string): Promise<number> {
    await this.evaluate(`void (shown = painted('${text}'))`);
    await this.tapAt(element);
    const time = await this.evaluate<number>('shown.then((time) => time - tapped)');
    // The user looks at a screen before the next tap.
    await sleep(700);
    return time;
  }

  /** Types into the field that has the focus; milliseconds until the text could be read. */
  async type(text: string): Promise<number> {
    return this.untilDrawn('input', () => this.send('Input.insertText', { text }));
  }

  /** Taps what a script finds; milliseconds until the page has drawn what it makes of that. */
  touch(element: string): Promise<number> {
    return this.untilDrawn('click', () => this.tapAt(element));
  }

  private async untilDrawn(event: string, cause: () => Promise<unknown>): Promise<number> {
    await this.evaluate(`void (answered = next('${event}'))`);
    await cause();
    const time = await this.evaluate<number>('answered');
    await sleep(200);
    return time;
  }

  private async tapAt(element: string): Promise<void> {
    const [x, y] = await this.evaluate<[number, number]>(`middle(${element})`);
    await this.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] });
    await this.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  }
}

/** Runs in the page before anything else does. */
function watch(firstText: string): void {
  const timeoutMs = 20_000;
  const middle = (element: Element) => {
    const { x, y, width, height } = element.getBoundingClientRect();
    return [x + width / 2, y + height / 2] as const;
  };
  const isShown = (text: string) => {
    const found = document.evaluate(`//*[text()='${text}']`, document, null, 7);
    for (let i = 0; i < found.snapshotLength; i++) {
      const element = found.snapshotItem(i) as Element;
      // Where a finger would meet it: what lies under a picture can't be seen.
      if (element.contains(document.elementFromPoint(...middle(element)))) return true;
    }
    return false;
  };
  const frame = () => new Promise(requestAnimationFrame);
  const painted = async (text: string) => {
    const end = performance.now() + timeoutMs;
    while (!isShown(text)) {
      if (performance.now() > end) {
        throw new Error(`"${text}" is not to be seen, but: ${document.body.textContent}`);
      }
      await frame();
    }
    // The frame after the one in which it was drawn begins when that one is on the screen.
    await frame();
    return performance.now();
  };
  const picture = new Promise((resolve) => {
    new PerformanceObserver((list) => {
      const [entry] = list.getEntriesByName('first-contentful-paint');
      if (entry) resolve(entry.startTime);
    }).observe({ type: 'paint', buffered: true });
  });
  addEventListener('click', ({ timeStamp }) => Object.assign(window, { tapped: timeStamp }), true);
  const next = async (type: string) => {
    const event = await new Promise<Event>((resolve) => {
      addEventListener(type, resolve, { capture: true, once: true });
    });
    await frame();
    // After the frame that shows it has been drawn.
    await new Promise((resolve) => setTimeout(resolve));
    return performance.now() - event.timeStamp;
  };
  Object.assign(window, { middle, painted, picture, next, started: painted(firstText) });
}
