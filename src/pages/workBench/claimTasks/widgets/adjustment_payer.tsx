// Who receives the compensation of an adjustment or a quick claim.
import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { useScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { SectionCard } from '@/widgets/controls/section_card';
import { SegmentControl } from '@/widgets/controls/segment_control';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { isInCash } from '../money/may_submit_payments';
import css from './adjustment_payer.module.css';
import { AdjustmentPayerState } from './adjustment_payer_state';
import { LineCards } from './line_cards';

export interface AdjustmentPayerProps {
  canEdit: boolean;
  paymentEntryMethod: PaymentMethod;
  /** Adds a payment after that position, −1 where there is none, or deletes the one there. */
  onAdd: (isAdd: boolean, position: number) => void;
  /** Brings the others up to date once a payment has another payee or amount. */
  onPayment: () => void;
  /** Hears of another method; without it there is only the one. */
  onSelect?: (method: PaymentMethod) => void;
  /** Has the payments, which are changed in place. */
  saveAdjustmentReq: SaveAdjustmentReqDto;
}

const { byHand, byHousehold, byPayee, otherwise } = PaymentMethod;
const methods = { 按汇总: byHand, 按分户: byHousehold, 合并支付: byPayee, 其他: otherwise };

export function AdjustmentPayer(props: AdjustmentPayerProps) {
  const state = useScreenState(AdjustmentPayerState, props);
  const { canEdit, paymentEntryMethod: method, onAdd, onSelect } = props;
  const { payments, isExpanded } = state;
  const isFolded = method === byHousehold && !isExpanded;
  const hasOther = !canEdit && method === otherwise;
  const choices = Object.entries(methods).filter(([, choice]) => hasOther || choice !== otherwise);
  return (
    <OVKForm state={state.form}>
      <SectionCard title="支付对象信息" icon="icon_payer">
        {onSelect && (
          <SegmentControl
            titles={choices.map(([title]) => title)}
            index={choices.findIndex(([, choice]) => choice === method)}
            onChanged={(position) => canEdit && onSelect(choices[position]![1])}
            className={css.methods}
          />
        )}
      </SectionCard>
      <LineCards
        lines={isFolded ? payments.slice(0, 1) : payments}
        draw={(payment) => (
          <Payment payment={payment} isByHand={method === byHand} rows={state.rowsOf(payment)} />
        )}
        canEdit={canEdit && method === byHand}
        onAdd={(position) => onAdd(true, position)}
        onDelete={(position) => onAdd(false, position)}
      />
      {method === byHousehold && payments.length > 1 && (
        <button type="button" className={css.more} onClick={state.toggle}>
          {isExpanded ? '收起' : `共${payments.length}条信息，点击展开`}
          <img src={`/images/workbench/icon_${isExpanded ? 'un' : ''}expanded.svg`} alt="" />
        </button>
      )}
    </OVKForm>
  );
}

interface PaymentProps {
  payment: PrplclaimpaymentDto;
  /** Otherwise its households tell who is paid. */
  isByHand: boolean;
  rows: ReturnType<AdjustmentPayerState['rowsOf']>;
}

function Payment({ payment, isByHand, rows }: PaymentProps) {
  const { text, ofPayee, amount, choice, province, city, identity } = rows;
  const { paytype, payeenature, payobjectcode, claimBankCode } = DataDictionaryType;
  const payee = choice('payeenature', 'payeenaturename', payeenature);
  const needsAccount = !isInCash(payment);
  return (
    <>
      {isByHand ? (
        <>
          <WYXForm title="付款性质" value="赔款" />
          <WYXForm title="付款类型" value="赔款" />
        </>
      ) : (
        <WYXForm title="收款人类型" {...payee} />
      )}
      <WYXForm title="付款方式" required {...choice('payway', 'paywayname', paytype)} />
      <WYXForm title="收款人户名" required enableEdit={isByHand} {...ofPayee('payfeename')} />
      {isByHand ? (
        <WYXForm title="收款人性质" required {...payee} />
      ) : (
        <WYXForm title="收款人账号/卡号" value={payment.accountcode} />
      )}
      <WYXForm
        title="支付对象类型"
        required
        {...choice('payobjectcode', 'payobjectcodename', payobjectcode)}
      />
      <WYXForm title="收款人证件类型" required enableEdit={isByHand} {...identity} />
      <WYXForm
        title="收款人证件号码"
        required
        enableEdit={isByHand}
        {...ofPayee('identifynumber')}
      />
      <WYXForm title="省份" required={needsAccount} {...province} />
      <WYXForm title="城市" required={needsAccount} {...city} />
      <WYXForm
        title={isByHand ? '银行类别' : '开户银行名称'}
        required={needsAccount}
        {...choice('payfeebanktypecode', 'payfeebanktypename', claimBankCode)}
      />
      <WYXForm
        title={isByHand ? '开户行全称' : '开户银行'}
        required={needsAccount}
        {...text('unitname')}
      />
      {isByHand && (
        <WYXForm
          title="收款人账号"
          required={needsAccount}
          {...ofPayee('accountcode')}
          keyboardType="numeric"
        />
      )}
      <WYXForm title={isByHand ? '付款金额' : '合计支付金额(含垫付)'} required {...amount} />
      {!isByHand && <WYXForm title="摘要" {...text('remark')} />}
    </>
  );
}
