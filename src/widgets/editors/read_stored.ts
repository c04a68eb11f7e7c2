import { underOverlay } from '@/controller/event/loading_event';
import type { Unread } from '@/services/api/report_failure';
import { chosenSide } from '../base/answer_to';

/** For what the next save writes over. */
const overwriting = '如果确实没有，请选择“继续”；如果应该有，请选择“重试”，以免保存时将其覆盖。';

/**
 * Reads what somebody saves over, or makes only if it isn't there yet. A gateway refuses where there is
 * nothing, but also where it is busy, and only the user can tell which it was: `read` gives `unread` to its
 * questions, and one question to the user follows for all that were refused. Null when nothing could be
 * had, and for who leaves without an answer.
 */
export async function readStored<T>(
  read: (unread: Unread) => Promise<T>,
  risk = overwriting,
): Promise<T | null> {
  for (;;) {
    const unread: Unread = new Set();
    const stored = await underOverlay(() => read(unread));
    if (stored === null || unread.size === 0) return stored;
    const titles = { leftTitle: '继续', rightTitle: '重试' };
    const isToRetry = await chosenSide([...unread, risk].join('\n'), titles);
    if (!isToRetry) return isToRetry === false ? stored : null;
  }
}
