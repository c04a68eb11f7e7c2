// How a form screen is written: the state keeps the record and the form, the markup reads like the
// form. Below it, every kind and look of the labelled row.
import { ScreenState, useScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { WYXColors } from '@/theme/global_style';
import { WYXStyles } from '@/theme/wyx_styles';
import { Alert } from '@/utils/alert';
import { CommonLabel } from '@/widgets/controls/common_label';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { StepEditor } from '@/widgets/controls/step_editor';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { RecordFields } from '@/widgets/pickers/record_fields';
import css from './forms.kit.module.css';

export const title = '表单';

/**
 * `ApplicantState.step` is an index into this list, and the screen tells just 0 from the rest, so
 * a third name would also need its own form and its own branch in `next`.
 */
const steps = ['客户信息', '银行信息'];

/**
 * Its fields are changed in place, and a change reaches the screen when `setState` is called
 * afterwards.
 */
class ApplicantState extends ScreenState {
  step = 0;
  /**
   * One form state serves both steps: whichever form is on screen receives it, and `next` asks it
   * for the verdict.
   */
  readonly form = new OVKFormState();
  /**
   * The record lives here and not in the form markup, so what was typed in the first step is still
   * there after going on and coming back. `households` allows null, which gives a number field a
   * way to be empty.
   */
  readonly person = {
    name: '',
    identifyType: '',
    identifyTypeName: '',
    validUntil: '',
    phone: '13800001234',
    households: 3 as number | null,
    address: '青岚省禾穗市丰收县稻香镇向阳村三组十八号（村委会东侧二百米）',
    bank: '',
  };
  /**
   * Gets functions rather than values: the first looks up the record when called, so replacing
   * `person` as a whole would still be followed, and the second asks for a redraw.
   */
  readonly fields = new RecordFields(
    () => this.person,
    () => this.setState(),
  );

  /**
   * An arrow property because `onStep` receives it detached, where an ordinary method would lose
   * `this`. The step is set before `setState`, so the redraw sees the new one. It moves without
   * validating; that check belongs to `next`.
   */
  goTo = (step: number) => {
    this.step = step;
    this.setState();
  };

  /**
   * Validation comes first, and `firstError` is read after it has failed. A valid form on step 0
   * moves to step 1; on step 1 it alerts 保存. It is an ordinary method, so it has to be called on
   * the state, as the button's arrow function does.
   */
  next() {
    if (!this.form.validate()) Alert(this.form.firstError);
    else if (this.step === 0) this.goTo(1);
    else Alert('保存');
  }
}

/**
 * Each helper returns props that are spread into a row, tying it to a key of `person`. `choice`
 * takes two keys, `identifyType` and `identifyTypeName`. The phone validator returns null when the
 * text is acceptable: the sample number has 11 characters and passes, while 10 would return the
 * message.
 */
function Person({ state: { form, fields } }: { state: ApplicantState }) {
  // The helpers are taken off `fields` and called on their own, so they must not depend on being
  // called as its methods.
  const { text, number, date, choice } = fields;
  return (
    <OVKForm state={form}>
      <WYXForm
        title="客户名称"
        required
        {...text('name')}
        suffixWidget={
          <WYXTextButton text="查询" textStyle={WYXStyles.s14_cFF31D493} onPressed={() => {}} />
        }
      />
      <WYXForm
        title="证件类型"
        required
        {...choice('identifyType', 'identifyTypeName', DataDictionaryType.identityType)}
      />
      <WYXForm title="证件有效期" {...date('validUntil', { title: '证件有效期' })} />
      <WYXForm title="客户代码" value="C20260001" />
      <WYXForm
        title="手机号"
        required
        {...text('phone')}
        keyboardType="tel"
        formvalidator={(text) => (text.length === 11 ? null : '请输入正确的手机号')}
      />
      <WYXForm title="参保户次" {...number('households')} />
      <WYXForm title="详细地址" required {...text('address')} />
    </OVKForm>
  );
}

/**
 * Keeps just the form of the current step mounted, with `state.step` choosing the form and the
 * buttons. At 0 there is a single button, 下一步; at 1 there are 上一步 and 保存. The back button goes
 * straight to step 0, with no validation.
 */
function Applicant() {
  const state = useScreenState(ApplicantState);
  return (
    <div className={css.editor}>
      <StepEditor
        steps={steps}
        current={state.step}
        onStep={state.goTo}
        actions={
          <>
            {state.step > 0 && (
              <PrimaryButton outlined text="上一步" onPressed={() => state.goTo(0)} />
            )}
            <PrimaryButton text={state.step ? '保存' : '下一步'} onPressed={() => state.next()} />
          </>
        }
      >
        <section className={css.card}>
          {state.step === 0 ? (
            <Person state={state} />
          ) : (
            <OVKForm state={state.form}>
              <WYXForm title="开户银行" required {...state.fields.text('bank')} />
            </OVKForm>
          )}
        </section>
      </StepEditor>
    </div>
  );
}

/**
 * Long on purpose as a value, and used in two different row styles to show how each copes with
 * text that may not fit on one line.
 */
const long = '青岚省禾穗市丰收县稻香镇向阳村农业生产专业合作社联合社';

/**
 * Puts the row's variants under headings for comparison: read-only rows, then `filingCase` with
 * its input kinds, then the `common` family with the same two rows in each look. The `as const`
 * list matters: it lets the names index `CommonLabel` as known members instead of arbitrary
 * strings.
 */
function Looks() {
  return (
    <>
      <h3>只读</h3>
      <section className={css.card}>
        <CommonLabel title="投保单号" value="1320260000001234567" labelType="copy" />
        <CommonLabel title="被保人" value={long} />
        <CommonLabel title="险种" value="水稻种植险" backgroundColor={WYXColors.StripeColor} />
        <CommonLabel title="证件类型" labelType="select" enableEdit={false} />
        <CommonLabel title="手机号" value="13800001234" labelType="input" enableEdit={false} />
      </section>
      <h3>filingCase</h3>
      <section className={css.padded}>
        <CommonLabel.filingCase
          title="被保人"
          labelType="select"
          required
          selectCallback={() => {}}
        />
        <CommonLabel.filingCase title="险别" value="水稻种植险" labelType="common" />
        <CommonLabel.filingCase title="受灾面积(亩)" keyboardType="decimal" required />
        <CommonLabel.filingCase title="赔付数量(亩)" value="12.0" keyboardType="decimal" required />
        <CommonLabel.filingCase title="参保农户数量及其所属合作社的名称" value={long} />
        <CommonLabel.filingCase
          title="投保行政区划"
          labelType="select"
          hintText="省/市/区（县）/乡"
          selectCallback={() => {}}
          bottomLine={false}
        />
      </section>
      {(
        [
          'common',
          'common_13_666',
          'common_13_333',
          'common_14_666',
          'common_14_333',
          'common_14_333_11',
          'common_14_333_18',
        ] as const
      ).map((look) => {
        // The capital letter is needed, since JSX takes a lowercase tag for a built-in element.
        // Below, the prefix test ends in an underscore, so `common_14_333_11` and
        // `common_14_333_18` get the card style while `common_14_333` itself gets the padded one.
        const Row = CommonLabel[look];
        return (
          <div key={look}>
            <h3>{look}</h3>
            <section className={look.startsWith('common_14_333_') ? css.card : css.padded}>
              <Row title="报案号" value="4320260000001234567" labelType="copy" />
              <Row title="案件状态" value="处理中" valueStyle={WYXStyles.s13_cFFFEAC21} />
            </section>
          </div>
        );
      })}
    </>
  );
}

export default function Forms() {
  return (
    <div className={css.forms}>
      <Applicant />
      <Looks />
    </div>
  );
}
