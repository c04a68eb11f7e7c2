import { useScreenState } from '@/provider/screen_state';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { AdjustmentBasicPage } from './adjustment_basic_page';
import { AdjustmentDetailPageState } from './adjustment_detail_page_state';

/** The loss adjustment of a case, which begins with its first step. */
export default function AdjustmentDetailPage() {
  const { editor, hasFailed, load } = useScreenState(AdjustmentDetailPageState);
  if (editor) return <AdjustmentBasicPage editor={editor} />;
  return (
    <div className="page">
      <WYXAppBarWidget title="理算" backgroundImage={false} />
      {hasFailed && <ProductSearchNoContentPage message="理算信息加载失败" onRetry={load} />}
    </div>
  );
}
