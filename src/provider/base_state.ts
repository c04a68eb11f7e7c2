// The base of screens that listen to streams: what they listen to ends with the screen.
import { CommonTools } from '@/controller/event/common_tools';
import { Subscriptions } from '@/utils/subscriptions';
import { ScreenState } from './screen_state';

export abstract class BaseState<Props = void> extends ScreenState<Props> {
  protected readonly subscriptions = new Subscriptions();

  override dispose(): void {
    this.subscriptions.cancel();
  }

  /** Runs `reload` whenever another screen has changed what this one lists. */
  protected reloadAfterChanges(reload: () => void): void {
    this.subscriptions.add(
      CommonTools.refreshStream.listen((hasChanged) => {
        if (hasChanged) reload();
      }),
    );
  }
}
