import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { useScreenState } from '@/provider/screen_state';
import { DataDictionaryType as dictionaries } from '@/services/common/data_dictionary_type';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { WYXTextView } from '@/widgets/controls/wyx_text_view';
import { HouseholdList } from './household_list';
import css from './insurance_base_info_page.module.css';
import { InsuranceBaseInfoPageState } from './insurance_base_info_page_state';
import { PersonInfoSectionHeader } from './person_info_section_header';
import type { StepProps } from './proposal_editor';

/** The households of a proposal, its area, period and other base data. */
export function InsuranceBaseInfoPage({ editor }: StepProps) {
  const state = useScreenState(InsuranceBaseInfoPageState, editor);
  return (
    <OVKForm state={state.form}>
      <HouseholdList step={state} />
      <section className={css.section}>
        <PersonInfoSectionHeader title="投保地址" icon="icon_baseinfo" />
        <WYXForm
          title="行政区划"
          required
          labelType="select"
          value={state.area}
          selectCallback={state.chooseArea}
          formvalidator={() => null}
        />
      </section>
      <section className={css.section}>
        <PersonInfoSectionHeader title="基本信息" icon="icon_baseinfo" />
        <Kind state={state} />
        <Quantity state={state} />
        <Sales state={state} />
        <Dates state={state} />
      </section>
      <section className={css.texts}>
        <FreeText state={state} title="数据采集依据" field="datacollectionbasis" />
        <FreeText state={state} title="触发责任点" field="responsibilitytrigger" />
      </section>
    </OVKForm>
  );
}

interface Props {
  state: InsuranceBaseInfoPageState;
}

/** What kind of proposal it is. */
function Kind({ state }: Props) {
  const { main, fields, agriFields, riskCode } = state;
  const { text, choice } = fields;
  return (
    <>
      <WYXForm title="险种" value={`${main.classcodename ?? ''}-${main.riskCodeName ?? ''}`} />
      <WYXForm title="政策/商业标识" required value={main.businesstype1name} />
      {main.businesstype1 === '02' && (
        <WYXForm title="中央财政以奖代补" value={main.awardfillname} />
      )}
      {main.proposalno && <WYXForm title="投保单号" required value={main.proposalno} />}
      <WYXForm
        title="关联投保单号"
        {...agriFields.text('linkedProposalNo')}
        onEditingComplete={state.checkLinked}
      />
      <WYXForm title="续保标识" required {...state.renewal} />
      {main.isRenewal && (
        <WYXForm
          title="续保投保单/保单号"
          required
          {...text('repolicyno')}
          onEditingComplete={state.checkRenewed}
        />
      )}
      <WYXForm
        title="保单种类"
        required
        {...choice('policysort', 'policysortname', dictionaries.policySort, { riskCode })}
      />
      <WYXForm
        title="投保方式"
        required
        {...choice('proposaltype', 'proposaltypename', dictionaries.insuredMethod, { riskCode })}
      />
      {riskCode === '3237' && (
        <WYXForm title="是否荷斯坦牛" required {...state.flag('holsteinflag')} />
      )}
      <WYXForm title="是否已验标识" required {...state.flag('inspectionflag')} />
      <WYXForm title="是否承保公示" required {...state.flag('notificationflag')} />
    </>
  );
}

/** How much is insured. */
function Quantity({ state }: Props) {
  const { main, fields, agriFields } = state;
  const isForest = main.templatecode === TemplateCode.forest;
  const isHerd = main.templatecode === TemplateCode.herds;
  return (
    <>
      <WYXForm title="承保数量" required {...state.quantity} />
      <WYXForm title="承保数量单位" required {...state.unit} />
      {isForest && (
        <>
          <WYXForm
            title="林业主体类型"
            required
            {...fields.choice('forestmaintype', 'forestmaintypename', dictionaries.forestMainType)}
          />
          <WYXForm
            title="林业类别"
            required
            {...agriFields.choice('forestry', 'forestryname', dictionaries.forestry)}
          />
        </>
      )}
      <WYXForm
        title="参保农户户次"
        value={String(Math.trunc(main.suminsured ?? 0))}
        formvalidator={() => (main.suminsured ? null : '请选择分户')}
      />
      {main.administration1?.startsWith('140') && !isHerd && (
        <WYXForm
          title={isForest ? '林场分类代码' : '地块类型/农业用地分类'}
          required
          {...agriFields.choice(
            'plotType',
            'plotTypeName',
            isForest ? dictionaries.agriShanXiPlotTypForeste : dictionaries.agriShanXiPlotType,
          )}
        />
      )}
    </>
  );
}

/** Who sells it, and how it is paid. */
function Sales({ state }: Props) {
  const { main, fields, riskCode } = state;
  const { choice } = fields;
  const { institution, salesman, source, agent, agreement } = state.sales;
  return (
    <>
      <WYXForm
        title="业务员类型"
        required
        {...choice('handlertype', 'handlertypename', dictionaries.handlerType)}
      />
      <WYXForm
        title="保额确定方式"
        required
        value={main.paymodename}
        formvalidator={() => (main.paymodename ? null : '请选择保额确定方式')}
      />
      <WYXForm title="归属机构" required {...institution} />
      <WYXForm title="业务员" required {...salesman} />
      <WYXForm
        title="付款方式"
        {...choice('autotransrenewflag', 'autotransrenewflagname', dictionaries.payMethod, {
          riskCode,
        })}
      />
      <WYXForm title="业务来源" {...source} />
      <WYXForm title="代理人/经纪人" {...agent} />
      <WYXForm title="协议号" {...agreement} />
      <WYXForm title="股东业务标识" required {...state.flag('shareholderflag', '')} />
    </>
  );
}

function Dates({ state }: Props) {
  const { fields, period, publicity } = state;
  return (
    <>
      <WYXForm title="保险起期" required {...period('startdate', '保险起期')} />
      <WYXForm title="保险止期" required {...period('enddate', '保险止期')} />
      <WYXForm title="投保日期" {...fields.date('operatedate', { title: '投保日期' })} />
      <WYXForm title="签单日期" {...fields.date('signdate', { title: '签单日期' })} />
      <WYXForm title="公示起期" {...publicity('publicitystarttime', '公示起期')} />
      <WYXForm title="公示止期" {...publicity('publicityendtime', '公示止期')} />
    </>
  );
}

interface FreeTextProps extends Props {
  title: string;
  field: 'datacollectionbasis' | 'responsibilitytrigger';
}

const FreeText = ({ state: { canEdit, fields }, title, field }: FreeTextProps) => {
  const { value, onChanged } = fields.text(field);
  return (
    <>
      <h3>{title}</h3>
      <WYXTextView
        hintText={`请输入${title}`}
        enable={canEdit}
        text={value}
        onChanged={onChanged}
      />
    </>
  );
};
