import { ScreenState } from './screen_state';

/** The state of a screen that shows one answer, or offers to ask for it again. */
export abstract class AnswerState<Answer, Props = void> extends ScreenState<Props> {
  /** Null until it has come. */
  answer: Answer | null = null;
  hasFailed = false;

  protected abstract ask(): Promise<Answer | null>;

  override initState(): void {
    this.load();
  }

  load = async (): Promise<void> => {
    this.hasFailed = false;
    this.setState();
    try {
      this.answer = await this.ask();
    } finally {
      this.hasFailed = !this.answer;
      this.setState();
    }
  };
}
