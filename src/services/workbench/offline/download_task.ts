// The download of one map package: it goes on where it stopped, whatever stopped it.
import { DatabaseManager } from '@/controller/db/database_manager';
import { DownloadEvent, eventBus } from '@/controller/event/event_declaration';
import type { Town } from '@/model/workbench/town';
import { documents } from '@/platform/folders';
import { runTask } from '@/platform/worker_task';
import { ChangeNotifier } from '@/utils/change_notifier';
import { Api } from '../../api/api';
import { report, unpack } from './map_packages';
import { packagePaths } from './package_paths';
import type { Transfer } from './package_transfer_worker';
import { Places } from './places';

/** The browser keeps six connections to our server, and the other pages need some of them. */
const places = new Places(3);

export class DownloadTask extends ChangeNotifier {
  /** 1 from its start, also when it has finished; 0 before, and once it has failed or was stopped. */
  status = 0;
  /** How many bytes of the package are on the phone. */
  received = 0;

  private attempt = new AbortController();
  private ended = Promise.resolve();

  constructor(readonly town: Town) {
    super();
  }

  /** Receives what is missing and unpacks it; resolves when that has ended, well or not. */
  startDownload(): Promise<void> {
    const earlier = this.stop();
    this.attempt = new AbortController();
    this.ended = this.run(this.attempt.signal, earlier);
    this.status = 1;
    this.notifyListeners();
    return this.ended;
  }

  /** Resolves when nothing uses the package's files any more. */
  stop(): Promise<void> {
    this.attempt.abort();
    this.status = 0;
    this.notifyListeners();
    return this.ended;
  }

  /** Stops it for good and deletes what has arrived. */
  async discard(): Promise<void> {
    await this.stop();
    await documents.delete(packagePaths(this.town).zip);
  }

  /** Looks up how much of the package has arrived. */
  async measure(): Promise<void> {
    this.received = await documents.size(packagePaths(this.town).zip);
  }

  private async run(signal: AbortSignal, earlier: Promise<void>): Promise<void> {
    await earlier;
    // It may have come too far to be stopped.
    if (this.town.download === 1) return;
    try {
      await places.take(signal);
      try {
        await this.receive(signal);
        await unpack(this.town, signal);
      } finally {
        places.leave();
      }
      eventBus.fire(new DownloadEvent());
    } catch (error) {
      await this.measure();
      // Whoever stopped it has said what comes next.
      if (!signal.aborted) {
        this.status = 0;
        report(error);
      }
    }
    this.notifyListeners();
  }

  private async receive(signal: AbortSignal): Promise<void> {
    const { fileid, filesize } = this.town;
    const worker = new Worker(new URL('./package_transfer_worker.ts', import.meta.url), {
      type: 'module',
    });
    const transfer = {
      url: Api.GIS_PACKAGE + encodeURIComponent(fileid!),
      path: packagePaths(this.town).zip,
      size: filesize!,
    } satisfies Transfer;
    const size = await runTask<number>(worker, transfer, {
      signal,
      onProgress: (received) => {
        this.received = received;
        this.notifyListeners();
      },
    });
    if (size === filesize) return;
    // The service has put another package in its place.
    this.town.filesize = size;
    await DatabaseManager.update('update layer set filesize = ? where fileid = ?', [size, fileid]);
    await this.receive(signal);
  }
}
