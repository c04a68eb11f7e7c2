import { CommonTools } from '@/controller/event/common_tools';
import { eventBus, QueryPolicyItemWidgetEvent } from '@/controller/event/event_declaration';
import { BaseState } from '@/provider/base_state';
import { RecordFields } from '@/widgets/pickers/record_fields';

export class QueryPolicyMainPageState extends BaseState {
  tab = 0;
  /** What was last searched for. */
  keyword = '';
  /** Of the latest answer; empty until there is one. */
  counts = new QueryPolicyItemWidgetEvent('', '', '', '');
  /** What stands in the filter, which counts once it is confirmed. */
  readonly filter = { appliName: '' };
  readonly fields = new RecordFields(
    () => this.filter,
    () => this.setState(),
  );
  private appliName = '';

  override initState(): void {
    const show = (counts: QueryPolicyItemWidgetEvent) => {
      this.counts = counts;
      this.setState();
    };
    this.subscriptions.add(eventBus.on(QueryPolicyItemWidgetEvent, show));
  }

  select(tab: number): void {
    this.tab = tab;
    this.setState();
  }

  /** Reaches the tab in view; those opened later ask for the keyword alone. */
  search = (keyword: string): void => {
    this.keyword = keyword;
    CommonTools.mapStream.add({ participation: keyword, appliName: this.appliName });
    this.setState();
  };

  reset = (): void => {
    this.appliName = '';
    this.filter.appliName = '';
    this.setState();
  };

  query = (): void => {
    this.appliName = this.filter.appliName;
    this.search(this.appliName);
  };
}
