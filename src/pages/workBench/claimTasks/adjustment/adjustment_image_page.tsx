import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';

/** The photographed documents of a calculation sheet. */
export default function AdjustmentImagePage() {
  return (
    <div className="page">
      <WYXAppBarWidget title="影像资料" backgroundImage={false} />
    </div>
  );
}
