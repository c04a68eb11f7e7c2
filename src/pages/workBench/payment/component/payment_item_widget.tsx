import type { PayPolicyInfoForApp } from '@/model/workbench/policyTasks/payment/query_paymentlist';
import { WYXStyles } from '@/theme/wyx_styles';
import { NumUtil } from '@/utils/num_util';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ImageTextTitle } from '@/widgets/controls/image_text_title';
import { ListCard } from '@/widgets/controls/list_card';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { PaymentRecordWidget } from '../payment_record_widget';

interface Props {
  order: PayPolicyInfoForApp;
  onCollect: () => void;
  onClose: () => void;
}

/** The premium comes as text, and shows a decimal like the other amounts. */
const withDecimal = (amount: string) => amount.replace(/^\d+$/, '$&.0');

export function PaymentItemWidget({ order, onCollect, onClose }: Props) {
  const { status, statquatity, unitcname, sumamount, sumpremium } = order;
  const proposalno = order.proposalno ?? '';
  const isUnpaid = status === '0';
  const rows = {
    承保户次: `${order.suminsured}户`,
    总保额: `${NumUtil.decimalText(sumamount ?? 0)}元`,
    总保费: `${withDecimal(sumpremium ?? '0')}元`,
    总承保数量: `${statquatity ?? 0}${unitcname}`,
  };
  return (
    <ListCard
      actions={
        <>
          {isUnpaid && <PrimaryButton small outlined text="关闭" onPressed={onClose} />}
          {status === '2' && (
            <PrimaryButton
              small
              outlined
              text="缴费记录"
              onPressed={() => PaymentRecordWidget.showRecords(proposalno)}
            />
          )}
          {isUnpaid && <PrimaryButton small text="缴费二维码" onPressed={onCollect} />}
        </>
      }
    >
      <ImageTextTitle
        icon="icon_baseinfo"
        title={order.riskcname ?? ''}
        trailing={
          <span className={isUnpaid ? WYXStyles.s14_cFFF29600 : WYXStyles.s14_cFF31D493}>
            {isUnpaid ? '待缴费' : '已缴费'}
          </span>
        }
      />
      <CommonLabel.common_14_666 title="投保单号" value={proposalno} labelType="copy" />
      {Object.entries(rows).map(([title, value]) => (
        <CommonLabel.common_14_666 key={title} title={title} value={value} />
      ))}
    </ListCard>
  );
}
