// The way of the offline proposals to the gateway, one after another.
//
// There is one run in the whole application: it goes on when its page closes, and the next page finds
// it at work.
import { AuthService } from '@/controller/session/auth_service';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { ChangeNotifier } from '@/utils/change_notifier';
import { UploadStatus } from '@/widgets/photos/upload_status';

/** How long the result of a run is shown. */
const resultMs = 2000;

/** By reservation number, whether a proposal has arrived; null while that is open. */
type Outcomes = Map<string | null, boolean | null>;

class ProposalUpload extends ChangeNotifier {
  status = UploadStatus.idle;
  /** What the present run was started for, and what was sent beside it. */
  private outcomes: Outcomes = new Map();
  private readonly underWay = new Set<string | null>();

  /** Whether a proposal that is changed now might be sent as it was. */
  isSending(reservationNo: string | null): boolean {
    const isNext =
      this.status === UploadStatus.running && this.outcomes.get(reservationNo) === null;
    return isNext || this.underWay.has(reservationNo);
  }

  get totalCount(): number {
    return this.outcomes.size;
  }
  get successList(): unknown[] {
    return this.listed(true);
  }
  get failList(): unknown[] {
    return this.listed(false);
  }

  private listed(outcome: boolean): unknown[] {
    return [...this.outcomes].filter(([, known]) => known === outcome);
  }

  /** Sends one proposal; gives its number at the gateway, or null when it stays on the phone. */
  async submit(record: TemporarySaveReq, { showLoading = false } = {}): Promise<string | null> {
    const { reservationNo } = record;
    const { outcomes } = this;
    this.underWay.add(reservationNo);
    // The user has been told of a failure.
    const number = await OfflineService.sutmitOfflineData(record, showLoading).catch(() => null);
    this.underWay.delete(reservationNo);
    outcomes.set(reservationNo, number !== null);
    this.notifyListeners();
    return number;
  }

  /** Ends when all are dealt with, or the run was stopped. */
  async start(records: TemporarySaveReq[]): Promise<void> {
    if (this.status !== UploadStatus.idle || records.length === 0) return;
    const outcomes: Outcomes = new Map(records.map(({ reservationNo }) => [reservationNo, null]));
    this.outcomes = outcomes;
    this.show(UploadStatus.running);
    for (const record of records) {
      await this.submit(record);
      // Who stops a run may have started another one since.
      if (this.outcomes !== outcomes) return;
      if (this.status === UploadStatus.idle && record !== records.at(-1)) return;
    }
    this.show(UploadStatus.finished);
    setTimeout(() => this.outcomes === outcomes && this.show(UploadStatus.idle), resultMs);
  }

  /** What is under way still arrives. */
  stop(): void {
    this.show(UploadStatus.idle);
  }

  private show(status: UploadStatus): void {
    this.status = status;
    this.notifyListeners();
  }
}

export const proposalUpload = new ProposalUpload();

// The next user's token isn't for the proposals of this one.
AuthService.signedOut.listen(() => proposalUpload.stop());
