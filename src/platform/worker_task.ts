// Long work beside the page: a worker of its own takes one task and ends with it, which gives back
// all of its memory.

type Message = { progress: number } | { result: unknown } | { error: string };

interface Options {
  /** Ends the task, which then fails; the worker first lets go of its files. */
  signal?: AbortSignal;
  onProgress?: (progress: number) => void;
  /** What of the task goes to the worker for good, in place of a copy. */
  transfer?: Transferable[];
}

/** The page's side: hands `task` to a new worker. */
export function runTask<Result>(
  worker: Worker,
  task: unknown,
  { signal, onProgress, transfer = [] }: Options = {},
): Promise<Result> {
  const stop = () => worker.postMessage('stop');
  return new Promise<Result>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<Message>) => {
      if ('progress' in data) onProgress?.(data.progress);
      else if ('error' in data) reject(new Error(data.error));
      else resolve(data.result as Result);
    };
    worker.onerror = ({ message }) => reject(new Error(message || 'The worker did not load'));
    worker.postMessage({ task }, transfer);
    if (signal?.aborted) stop();
    signal?.addEventListener('abort', stop);
  }).finally(() => {
    signal?.removeEventListener('abort', stop);
    worker.terminate();
  });
}

/** The worker's side: does the work that it is there for. */
export function answerTask<Task>(
  work: (task: Task, signal: AbortSignal, report: (progress: number) => void) => Promise<unknown>,
): void {
  const stopping = new AbortController();
  const send = (message: Message) => postMessage(message);
  self.onmessage = ({ data }: MessageEvent<'stop' | { task: Task }>) => {
    if (data === 'stop') {
      stopping.abort();
      return;
    }
    work(data.task, stopping.signal, (progress) => send({ progress })).then(
      (result) => send({ result }),
      (error) => send({ error: String(error) }),
    );
  };
}
