import type { PaidFeeDto } from '@/model/workbench/claimTasks/adjustment/paid_fee_dto';
import { useScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { PaidFeeState } from './paid_fee_state';

/** What a fee is for, and who gets it. */
export function PaidFee({ fee }: { fee: PaidFeeDto }) {
  const { choice, text, amount, region } = useScreenState(PaidFeeState, fee);
  const { adjustFeeType, payObjectType, currency, paytype, payeenature, payobjectcode } =
    DataDictionaryType;
  const { province, city } = region();
  return (
    <>
      <WYXForm title="费用名称" {...choice('chargecode', 'chargename', adjustFeeType)} />
      <WYXForm title="支付类型" {...choice('payobjecttype', 'payobjecttypename', payObjectType)} />
      <WYXForm title="赔款接受人" {...text('payobjectname')} />
      <WYXForm title="币种" {...choice('paycurrency', 'paycurrencyname', currency)} />
      <WYXForm title="费用金额" {...amount('chargeamount')} />
      <WYXForm title="计入赔款金额" {...amount('sumrealpay')} />
      <WYXForm title="付款性质" value={fee.paynaturename} />
      <WYXForm title="付款类型" {...choice('paytype', 'paytypename', adjustFeeType)} />
      <WYXForm title="付款方式" {...choice('payway', 'paywayname', paytype)} />
      <WYXForm title="收款人性质" {...choice('payeenature', 'payeenaturename', payeenature)} />
      <WYXForm title="支付对象" {...choice('payobjectcode', 'payobjectcodename', payobjectcode)} />
      <WYXForm title="省份" {...province} />
      <WYXForm title="城市" {...city} />
      <WYXForm
        title="银行类别"
        {...choice('payfeebanktypecode', 'payfeebanktypename', DataDictionaryType.claimBankCode)}
      />
      <WYXForm title="开户行全称" {...text('unitname')} />
      <WYXForm title="收款人账号" {...text('accountcode')} />
      <WYXForm title="收款人户名" {...text('payfeename')} />
      <WYXForm title="付款金额" {...amount('payreffee')} />
    </>
  );
}
