import type { CustomerType } from '@/model/workbench/policyTasks/customer/customer_type';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { useScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { CommonLabel } from '@/widgets/controls/common_label';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { CustomerBaseinfoPageState } from './customer_baseinfo_page_state';
import css from './customer_page.module.css';

interface Props {
  type: CustomerType;
  farmer: HistoryCustomerQueryRespDto;
  /** Asks whether another farmer is named by now. */
  onChanged: () => Promise<unknown>;
}

/** Who the farmer is, as the first step of the editor. */
export function CustomerBaseinfoPage(props: Props) {
  const state = useScreenState(CustomerBaseinfoPageState, props);
  return (
    <>
      <section className={css.card}>
        <Identity state={state} />
      </section>
      {state.hasNoHistory && (
        <p className={classNames(css.tip, WYXStyles.s12_cFFFF6363)}>
          未查询到该农户历史信息，请自行录入。
        </p>
      )}
      <section className={css.card}>
        <Details state={state} />
      </section>
    </>
  );
}

interface PartProps {
  state: CustomerBaseinfoPageState;
}

function Identity({ state }: PartProps) {
  const { text, choice } = state.fields;
  return (
    <>
      <CommonLabel title="农户姓名" {...text('customerName')} />
      <CommonLabel
        title="证件类型"
        required
        {...choice('identifyType', 'identifyTypecName', DataDictionaryType.identityType, {
          customerType: state.customerType,
        })}
        suffixWidget={
          state.hasIdentityCard && (
            <button
              type="button"
              className={css.icon}
              aria-label="拍照识别身份证"
              onClick={() => state.readIdentityCard()}
            >
              <img src="/images/workbench/icon_scan.svg" alt="" />
            </button>
          )
        }
      />
      <CommonLabel title="证件号码" required {...text('identifyNumber')} />
      {state.hasIdentityCard && <CommonLabel title="证件有效期" {...state.validity} />}
      <PrimaryButton
        small
        text="查询"
        className={css.query}
        onPressed={() => state.queryHistory()}
      />
    </>
  );
}

function Details({ state }: PartProps) {
  const { isPerson, fields } = state;
  const { text, choice } = fields;
  return (
    <>
      {isPerson && (
        <>
          <CommonLabel
            title="性别"
            required
            {...choice('sex', 'sexName', DataDictionaryType.sex)}
          />
          <CommonLabel
            title="职业"
            required
            {...choice('occupation', 'occupationName', DataDictionaryType.occupation)}
          />
        </>
      )}
      <CommonLabel
        title="农业主体类型"
        {...choice('agrimainType', 'agrimainTypecName', DataDictionaryType.subjectNumber)}
      />
      {isPerson ? (
        <>
          <CommonLabel
            title="是否建档立卡户"
            required
            {...choice('regisCardFlag', 'regisCardFlagName', DataDictionaryType.awardfill)}
          />
          <CommonLabel
            title="是否贫困户"
            required
            {...choice('poorHouseHoldFlag', 'poorHouseHoldFlagName', DataDictionaryType.awardfill)}
          />
        </>
      ) : (
        <>
          <CommonLabel title="联系人" required {...text('linkName')} />
          <CommonLabel title="联系人地址" required {...text('linkAddress')} />
        </>
      )}
      <CommonLabel
        title={isPerson ? '手机号码' : '联系人手机号'}
        required
        keyboardType="tel"
        {...state.phone}
      />
      <CommonLabel title="邮箱" keyboardType="email" {...text('email')} />
      <CommonLabel
        title="国籍/地区"
        {...choice('nationality', 'nationalityName', DataDictionaryType.nationality)}
      />
      <CommonLabel title="邮政编码" keyboardType="numeric" {...text('postalCode')} />
      <CommonLabel title="通讯地址" required {...state.area} />
      <CommonLabel title="详细地址" {...text('mailAddress')} />
    </>
  );
}
