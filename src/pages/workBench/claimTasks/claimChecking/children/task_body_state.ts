import { ScreenState } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';
import { handleException } from '@/utils/handle_exception';
import type { TaskBodyProps } from '../task_body';

export abstract class TaskBodyState extends ScreenState<TaskBodyProps> {
  protected readonly task = this.props.task;

  /** Asks beside all other questions; what one can't tell, the others may. */
  protected async load(ask: () => Promise<void>): Promise<void> {
    await ask().catch(handleException);
    this.setState();
  }
}

interface Reply {
  rtnCode?: string | null;
  rtnMsg?: string | null;
}

/** The report's number in a reply; null, after a message, where the gateway refused to tell it. */
export function registNoIn(reply: Reply, registNo: string | null): string | null {
  if (registNo || reply.rtnCode === '0000') return registNo ?? '';
  Alert(reply.rtnMsg || '服务异常!');
  return null;
}
