import type { PaymentRecordQueryResp } from '@/model/workbench/policyTasks/payment/payment_record_resp';
import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from '@/widgets/base/dialog';
import { DialogHeaderWidget } from '@/widgets/base/dialog_header_widget';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import css from './payment_dialogs.module.css';
import { PaymentRecordState } from './payment_record_widget_state';

/** How an order was paid. */
export const PaymentRecordWidget = {
  showRecords: (proposalno: string): Promise<void> =>
    showDialog<void>((close) => <Record proposalno={proposalno} onClose={close} />, {
      className: css.dialog,
    }),
};

interface Props {
  proposalno: string;
  onClose: () => void;
}

function Record({ proposalno, onClose }: Props) {
  const { answer: record, hasFailed, load } = useScreenState(PaymentRecordState, proposalno);
  return (
    <>
      <DialogHeaderWidget title="缴费记录" onClose={onClose} />
      <div className={css.rows}>
        {record && <Rows record={record} />}
        {hasFailed && (
          <div className={css.failure}>
            <ProductSearchNoContentPage message="加载失败" onRetry={load} />
          </div>
        )}
      </div>
    </>
  );
}

function Rows({ record }: { record: PaymentRecordQueryResp }) {
  const row = { className: css.row };
  return (
    <>
      <CommonLabel.common_14_666 {...row} title="缴费方式：" value="整单支付" />
      <CommonLabel.common_14_666 {...row} title="投保单号：" value={record.proposalno} />
      <CommonLabel.common_14_666
        {...row}
        title="支付状态："
        value="已支付"
        valueStyle={WYXStyles.s14_cFF31D493}
      />
      <CommonLabel.common_14_666
        {...row}
        title="保费金额："
        value={`￥${record.premium}`}
        valueStyle={WYXStyles.s14_cFFF29600}
      />
      <CommonLabel.common_14_666 {...row} title="支付单号：" value={record.payNo} />
      <CommonLabel.common_14_666 {...row} title="支付时间：" value={record.payDate} />
    </>
  );
}
