import { ScreenState } from '@/provider/screen_state';

export class CustomerLandPageState extends ScreenState<{ firstTab: number }> {
  tab = this.props.firstTab;
  /** The tabs make room while the user goes down a long list. */
  hidesTabs = false;
  /** How far each list was scrolled down. */
  private readonly tops = new Map<Element, number>();

  select = (tab: number): void => {
    this.tab = tab;
    this.hidesTabs = false;
    this.setState();
  };

  scrolled(list: Element): void {
    // A list springs back at its ends.
    const end = list.scrollHeight - list.clientHeight;
    const top = Math.min(Math.max(list.scrollTop, 0), end);
    const before = this.tops.get(list) ?? 0;
    this.tops.set(list, top);
    const hidesTabs = top === before ? this.hidesTabs : top > before;
    if (hidesTabs === this.hidesTabs) return;
    this.hidesTabs = hidesTabs;
    this.setState();
  }
}
