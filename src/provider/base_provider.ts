// A model that several components of one page, or several pages, share.
import { ChangeNotifier } from '@/utils/change_notifier';
import { Subscriptions } from '@/utils/subscriptions';

export class BaseProvider extends ChangeNotifier {
  protected readonly subscriptions = new Subscriptions();

  dispose(): void {
    this.subscriptions.cancel();
  }
}
