import { useState } from 'react';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { Alert } from '@/utils/alert';
import { WYXTextView } from '@/widgets/controls/wyx_text_view';
import { showDialog } from '../dialog';
import { ButtonBar } from './buttons';
import { showCommonDialog } from './common_dialog';
import css from './dialogs.module.css';
import { Option } from './option';

/** "1": the farmers pay by themselves; "2": somebody collects for them, which takes a reason. */
type Payment = '1' | '2';
type Callback = (payment: Payment, reason: string) => void;

/** Asks how a premium that the farmers pay themselves is paid. */
export async function showSelectPayment(callback: Callback): Promise<void> {
  const choice = await showDialog<Parameters<Callback>>(
    (close) => <SelectPayment onChosen={close} />,
    { barrierDismissible: true, className: css.dialog },
  );
  if (choice) callback(...choice);
}

function SelectPayment({ onChosen }: { onChosen: (choice?: Parameters<Callback>) => void }) {
  const [payment, setPayment] = useState<Payment>('1');
  const [reason, setReason] = useState('');

  const confirm = () => {
    const choose = () => onChosen([payment, reason]);
    if (payment === '1') choose();
    else if (reason === '') Alert('请填写申请理由');
    else showCommonDialog('该单为自缴保费代收、统收等特殊情况，\n请谨慎提交', choose);
  };

  const option = (value: Payment, text: string) => (
    <Option group="payment" isChosen={payment === value} onTap={() => setPayment(value)}>
      {text}
    </Option>
  );
  return (
    <>
      <p className={classNames(css.payment, WYXStyles.s14_cFF31D493)}>
        当前提交的投保单存在自缴保费，{'\n'}请选择缴费方式
      </p>
      <div className={css.options}>
        {option('1', '正常缴费（推荐）')}
        {option('2', '自缴保费代收、统收（需申请）')}
        {payment === '2' && (
          <WYXTextView
            text={reason}
            hintText="请填写申请理由（必填）"
            textStyle={WYXStyles.s13_cFF333333}
            className={css.reason}
            onChanged={setReason}
          />
        )}
      </div>
      <ButtonBar onCancel={() => onChosen()} onConfirm={confirm} />
    </>
  );
}
