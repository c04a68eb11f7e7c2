import { useEffect, useState } from 'react';
import { PaymentRecordQueryResp } from '@/model/workbench/policyTasks/payment/payment_record_resp';
import { PaymentService } from '@/services/workbench/policyTasks/payment_service';
import { WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from '@/widgets/base/dialog';
import { DialogHeaderWidget } from '@/widgets/base/dialog_header_widget';
import { CommonLabel } from '@/widgets/controls/common_label';
import css from './payment_dialogs.module.css';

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
  const [record, setRecord] = useState(() => new PaymentRecordQueryResp());
  useEffect(() => {
    PaymentService.queryPaymentRecords(proposalno).then(setRecord);
  }, [proposalno]);
  const row = { className: css.row };
  return (
    <>
      <DialogHeaderWidget title="缴费记录" onClose={onClose} />
      <div className={css.rows}>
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
          value={`￥${record.premium ?? '0.0'}`}
          valueStyle={WYXStyles.s14_cFFF29600}
        />
        <CommonLabel.common_14_666 {...row} title="支付单号：" value={record.payNo} />
        <CommonLabel.common_14_666 {...row} title="支付时间：" value={record.payDate} />
      </div>
    </>
  );
}
