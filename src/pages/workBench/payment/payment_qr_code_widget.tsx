import { useScreenState } from '@/provider/screen_state';
import { channels } from '@/services/workbench/policyTasks/payment_service';
import { showDialog } from '@/widgets/base/dialog';
import { DialogHeaderWidget } from '@/widgets/base/dialog_header_widget';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { RoundedNetImage } from '@/widgets/controls/rounded_net_image';
import { SegmentControl } from '@/widgets/controls/segment_control';
import css from './payment_dialogs.module.css';
import { PaymentQRCodeState } from './payment_qr_code_widget_state';

/** The code that the insured scan to pay an order. */
export const PaymentQRCodeWidget = {
  showPaymentQRCode: (proposalno: string): Promise<void> =>
    showDialog<void>((close) => <QRCode proposalno={proposalno} onClose={close} />, {
      className: css.dialog,
    }),
};

interface Props {
  proposalno: string;
  onClose: () => void;
}

function QRCode({ proposalno, onClose }: Props) {
  const state = useScreenState(PaymentQRCodeState, proposalno);
  return (
    <>
      <h2 hidden>缴费二维码</h2>
      <DialogHeaderWidget onClose={onClose} />
      <SegmentControl
        titles={channels.map(({ title }) => title)}
        onChanged={state.select}
        className={css.channels}
      />
      <div className={css.code}>
        {state.url && (
          <RoundedNetImage
            url={state.url}
            isImage
            name="二维码"
            alt="缴费二维码"
            className={css.picture}
            onLoaded={state.loaded}
          />
        )}
        {state.hasFailed && (
          <div className={css.failure}>
            <ProductSearchNoContentPage message="加载失败" onRetry={state.load} />
          </div>
        )}
      </div>
      <PrimaryButton
        text="下载二维码"
        enable={state.image !== null}
        className={css.download}
        onPressed={() => state.download()}
      />
    </>
  );
}
