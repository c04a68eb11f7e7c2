import { useScreenState } from '@/provider/screen_state';
import { PagedList } from '@/widgets/controls/paged_list';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { PaymentItemWidget } from './component/payment_item_widget';
import { PaymentManagerPageState } from './payment_manager_page_state';

/** The orders by which the insured pay their part of a premium. */
export default function PaymentManagerPage() {
  const state = useScreenState(PaymentManagerPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="自缴单管理" backgroundImage={false} />
      <WYXSearchBarWidget onSearch={state.search} onFilter={state.showFilter} />
      <PagedList
        list={state.list}
        draw={(order) => (
          <PaymentItemWidget
            order={order}
            onCollect={() => state.collect(order)}
            onClose={() => state.close(order)}
          />
        )}
      />
    </div>
  );
}
