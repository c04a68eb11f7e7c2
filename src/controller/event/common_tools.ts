// What screens that don't know each other share while the application runs.
import { ChangeNotifier } from '@/utils/change_notifier';
import { Subject } from './subject';

export class CommonTools {
  /** A page closed with a change: the lists beneath reload when they receive true. */
  static readonly refreshStream = new Subject<boolean>();
  /** A change was sent, and no answer has told what became of it: the lists have to be read again. */
  static readonly unanswered = new ChangeNotifier();
  /** The policy query tells its list items the participation and the applicant. */
  static readonly mapStream = new Subject<{ participation: string; appliName: string }>();
  /** The watermark camera's fallback address: the area of the offline workbench, while it is open. */
  static offlineAddress: string | null = null;
}
