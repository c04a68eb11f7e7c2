import { ScreenState } from '@/provider/screen_state';

export class CustomerLandPageState extends ScreenState<{ firstTab: number }> {
  tab = this.props.firstTab;
  /** The tabs make room while the user goes down a long list. */
  hidesTabs = false;
  private last = { list: null as Element | null, top: 0 };

  select = (tab: number): void => {
    this.tab = tab;
    this.hidesTabs = false;
    this.setState();
  };

  scrolled(list: Element): void {
    const { last } = this;
    // A list springs back at its ends.
    const end = list.scrollHeight - list.clientHeight;
    const top = Math.min(Math.max(list.scrollTop, 0), end);
    this.last = { list, top };
    const hidesTabs = list === last.list && top !== last.top ? top > last.top : this.hidesTabs;
    if (hidesTabs === this.hidesTabs) return;
    this.hidesTabs = hidesTabs;
    this.setState();
  }
}
