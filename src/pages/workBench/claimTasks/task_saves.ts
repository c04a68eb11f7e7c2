import { CommonTools } from '@/controller/event/common_tools';

/**
 * The saves of a screen that lies over a list of tasks. One without a confirmation may have arrived all
 * the same, so that the list is read again when the screen closes.
 */
export class TaskSaves {
  private isUnconfirmed = false;

  /** Runs a save; `isDone` tells by its answer whether it has succeeded. */
  async run<Answer>(
    save: () => Promise<Answer>,
    isDone: (answer: Answer) => boolean = Boolean,
  ): Promise<Answer> {
    this.isUnconfirmed = true;
    const answer = await save();
    this.isUnconfirmed = !isDone(answer);
    return answer;
  }

  /** For the screen's `dispose`. */
  close(): void {
    if (this.isUnconfirmed) CommonTools.refreshStream.add(true);
  }
}
