import { useNotifier, useScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { CommonLabel } from '@/widgets/controls/common_label';
import { PagedList } from '@/widgets/controls/paged_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXRadioTile } from '@/widgets/pickers/wyx_radio_tile';
import css from './query_customer_page.module.css';
import { QueryCustomersPageState } from './query_customer_page_state';

/** Finds somebody in the insurer's customer register, for a person of a proposal. */
export default function QueryCustomersPage() {
  const state = useScreenState(QueryCustomersPageState);
  const { text, choice } = state.fields;
  const { rows, isLoaded, hasFailed } = useNotifier(state.list);
  const isInVain = rows.length === 0 && (isLoaded || hasFailed);
  return (
    <main className="page">
      <WYXAppBarWidget title="投保单制作" />
      <CommonLabel title="客户名称" required bottomLine {...text('customerName')} />
      <CommonLabel
        title="证件类型"
        bottomLine
        {...choice('identityType', 'typeName', DataDictionaryType.identityType)}
      />
      <CommonLabel title="证件号" bottomLine {...text('identifyNumber')} />
      <div className={css.query}>
        <PrimaryButton small text="查询" onPressed={() => state.list.reload()} />
      </div>
      {rows.length > 0 && (
        <p className={classNames(css.banner, WYXStyles.s12_cFFFF6363)}>
          请从以下查询结果中选择一项
        </p>
      )}
      <PagedList
        list={state.list}
        emptyText="无查询结果"
        draw={(customer) => (
          <WYXRadioTile
            value={customer}
            groupValue={state.chosen}
            onChanged={state.choose}
            title={state.textOf(customer)}
            className={css.customer}
          />
        )}
      />
      <BottomBar>
        <PrimaryButton text={isInVain ? '返回' : '确定'} onPressed={() => state.confirm()} />
      </BottomBar>
    </main>
  );
}
