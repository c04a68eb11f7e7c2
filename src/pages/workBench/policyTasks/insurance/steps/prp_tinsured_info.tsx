import { useScreenState } from '@/provider/screen_state';
import { DataDictionaryType as dictionaries } from '@/services/common/data_dictionary_type';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { AddressRow } from './address_row';
import { type PersonProps, PrpTinsuredInfoState } from './prp_tinsured_info_state';

/** Who the applicant or the insured is. */
export function PrpTinsuredInfo(props: PersonProps) {
  const state = useScreenState(PrpTinsuredInfoState, props);
  const { step, person } = props;
  const { text, choice } = state.fields;
  return (
    <>
      <WYXForm
        title="客户名称"
        required
        {...state.name}
        suffixWidget={step.canEdit && <WYXTextButton text="查询" onPressed={state.search} />}
      />
      <WYXForm title="客户代码" {...text('insuredcode')} />
      <Certificate state={state} />
      {state.isUnit ? <Contact state={state} /> : <Details state={state} />}
      <WYXForm
        title="国籍/地区"
        required
        {...choice('countryregions', 'countryregionsname', dictionaries.nationality)}
      />
      {state.hasIdentityCard && (
        <WYXForm
          title="职业(工种)"
          {...choice('occupationcode', 'occupationname', dictionaries.occupation)}
        />
      )}
      <AddressRow required step={step} resident={person} />
      <WYXForm title="详细地址" required {...text('insuredaddress')} />
      <WYXForm title="邮箱" {...text('email')} keyboardType="email" />
      <WYXForm title="开户银行" required {...text('bank')} />
      <WYXForm title="账户" required {...text('account')} />
    </>
  );
}

interface PartProps {
  state: PrpTinsuredInfoState;
}

function Certificate({ state }: PartProps) {
  const { isUnit, fields } = state;
  const { date, choice } = fields;
  const isPerson = state.person.insuredtype === '1';
  return (
    <>
      <WYXForm title="客户类型" required {...state.customerType} />
      {isUnit && (
        <WYXForm
          title="单位性质"
          required
          {...choice(
            'artifcompanynature',
            'artifcompanynaturename',
            dictionaries.artifcompanynature,
          )}
        />
      )}
      <WYXForm title="证件类型" required {...state.certificateType} />
      <WYXForm title="证件号" required {...state.certificateNumber} />
      {isUnit && (
        <WYXForm
          title="证件有效期"
          required
          {...date('identifyvaatelidperiod', { title: '证件有效期' })}
        />
      )}
      {isPerson && state.hasIdentityCard && (
        <>
          <WYXForm
            title="证件有效起期"
            required
            {...date('idstartdate', { title: '证件有效起期' })}
          />
          <WYXForm
            title="证件有效止期"
            required
            {...date('identifyvaatelidperiod', { title: '证件有效止期' })}
          />
        </>
      )}
    </>
  );
}

/** Whom to ask at a unit. */
function Contact({ state: { fields } }: PartProps) {
  const { text } = fields;
  return (
    <>
      <WYXForm title="联系人姓名" required {...text('linkername')} />
      <WYXForm title="联系人地址" required {...text('linkeraddress')} />
      <WYXForm title="联系人手机号" required {...text('linkermobile')} keyboardType="tel" />
    </>
  );
}

/** What only a human being has. */
function Details({ state }: PartProps) {
  const { text, date, choice } = state.fields;
  return (
    <>
      <WYXForm title="手机号" required {...text('mobile')} keyboardType="tel" />
      <WYXForm title="性别" required {...choice('sex', 'sexname', dictionaries.sex)} />
      <WYXForm
        title="生日"
        required
        {...date('birthday', { title: '生日', minValue: new Date(1900, 0, 1) })}
      />
      <WYXForm title="年龄" required {...state.age} />
    </>
  );
}
