// The base of screens that listen to streams: what they listen to ends with the screen.
import { Subscriptions } from '@/utils/subscriptions';
import { ScreenState } from './screen_state';

export abstract class BaseState<Props = void> extends ScreenState<Props> {
  protected readonly subscriptions = new Subscriptions();

  override dispose(): void {
    this.subscriptions.cancel();
  }
}
