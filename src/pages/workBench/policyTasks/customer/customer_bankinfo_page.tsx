import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { useScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { CommonLabel } from '@/widgets/controls/common_label';
import { CustomerBankinfoPageState } from './customer_bankinfo_page_state';
import css from './customer_page.module.css';

/** The farmer's bank account, as the second step of the editor. */
export function CustomerBankinfoPage({ farmer }: { farmer: HistoryCustomerQueryRespDto }) {
  const { fields, region } = useScreenState(CustomerBankinfoPageState, farmer);
  const { text, choice } = fields;
  return (
    <section className={css.card}>
      <CommonLabel title="开户网点所在省份" {...region.province} />
      <CommonLabel title="开户网点所在城市" {...region.city} />
      <CommonLabel
        title="银行大类"
        required
        {...choice('bankType', 'bankTypeCname', DataDictionaryType.accBankCode)}
      />
      <CommonLabel title="开户银行" required {...text('openBank')} />
      <CommonLabel title="收款人户名" required {...text('accountName')} />
      <CommonLabel
        title="收款人账号/卡号"
        required
        keyboardType="numeric"
        {...text('accountNum')}
      />
    </section>
  );
}
