// Stands in for what Safari lacks, most of it before iOS 26.2. It is loaded before everything else.
import { replacesFiles } from './file_access';
import type { Task } from './file_writer_worker';
import { runTask } from './worker_task';

// By then the first screen is drawn.
window.requestIdleCallback ??= (work) =>
  window.setTimeout(() => work({ didTimeout: false, timeRemaining: () => 0 }), 300);

// Streams can't be looped over, which the reader of PDFs does.
ReadableStream.prototype[Symbol.asyncIterator] ??= async function* (): AsyncGenerator<
  unknown,
  undefined
> {
  const reader = this.getReader();
  for (let next = await reader.read(); !next.done; next = await reader.read()) yield next.value;
};

// On a plain address there are no such files at all.
const files = window.FileSystemFileHandle?.prototype;
if (files && !replacesFiles) files.createWritable = writeInWorker;

if (!('onscrollend' in window)) tellScrollEnds();

/** Only workers can write by other means. */
async function writeInWorker(this: FileSystemFileHandle) {
  const path = (await (await navigator.storage.getDirectory()).resolve(this))!;
  const written: BlobPart[] = [];
  const writable = {
    write: async (part: BlobPart) => void written.push(part),
    close: () => {
      const worker = new Worker(new URL('./file_writer_worker.ts', import.meta.url), {
        type: 'module',
      });
      return runTask(worker, { path, content: new Blob(written) } satisfies Task);
    },
    abort: async () => {},
  };
  return writable as unknown as FileSystemWritableFileStream;
}

/** An element has come to rest when it doesn't scroll for a moment, and no finger holds it. */
function tellScrollEnds() {
  const restMs = 100;
  const latest = new WeakMap<EventTarget, Event>();
  let fingers = 0;
  const rest = (scroll: Event) => {
    const scroller = scroll.target!;
    latest.set(scroller, scroll);
    const end = () => {
      if (latest.get(scroller) !== scroll) return;
      if (fingers > 0) rest(scroll);
      else scroller.dispatchEvent(new Event('scrollend'));
    };
    // A page that was busy meanwhile hears of its scrolling with the next frame only.
    setTimeout(() => requestAnimationFrame(end), restMs);
  };
  const options = { capture: true, passive: true };
  const count = ({ touches }: TouchEvent) => {
    fingers = touches.length;
  };
  for (const type of ['touchstart', 'touchend', 'touchcancel'] as const) {
    addEventListener(type, count, options);
  }
  addEventListener('scroll', rest, options);
}
