import { CommonLabel } from '@/widgets/controls/common_label';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import css from './temporary_form.module.css';
import type { TemporaryFormState } from './temporary_form_state';

interface Props {
  form: TemporaryFormState;
  enableEdit: boolean;
  /** Whether the record stays in the area that was chosen before. */
  hasFixedArea?: boolean;
  showsAward?: boolean;
  /** Reads an identity card; the row of its type has a button for that. */
  onScan?: () => void;
}

/** What is noted of a proposal: the area, the risk and who applies. */
export function TemporaryForm({ form, enableEdit, hasFixedArea, showsAward, onScan }: Props) {
  const { rows, record } = form;
  const shared = { enableEdit, bottomLine: true };
  return (
    <>
      <section className={css.section}>
        <ImageTitleWidget icon="/images/workbench/icon_baseinfo.svg" title="基本信息" isGradient />
        <CommonLabel
          title="投保行政区划"
          required
          hintText="省/市/区（县）/乡"
          {...shared}
          {...rows.area}
          enableEdit={enableEdit && !hasFixedArea}
        />
        <CommonLabel title="险种大类" required {...shared} {...rows.riskClass} />
        <CommonLabel title="险种" required {...shared} {...rows.risk} />
        <CommonLabel title="标的名称" required {...shared} {...rows.subjects} />
        <CommonLabel
          title="政策/商业标志"
          labelType="select"
          value={record.businesstype1name}
          {...shared}
        />
        {showsAward && record.businesstype1 === '02' && (
          <CommonLabel
            title="中央财政以奖代补"
            labelType="select"
            value={record.awardfillname}
            {...shared}
          />
        )}
        <CommonLabel title="投保方式" {...shared} {...rows.insuredMethod} />
        <CommonLabel title="参保农户户次" {...shared} {...rows.households} />
      </section>
      <section className={css.section}>
        <ImageTitleWidget icon="/images/workbench/icon_insured.svg" title="投保人信息" isGradient />
        <CommonLabel title="投保人" required {...shared} {...rows.applicant} />
        <CommonLabel
          title="证件类型"
          {...shared}
          {...rows.identityType}
          suffixWidget={
            onScan &&
            record.identifytype === '01' && (
              <button
                type="button"
                className={css.scan}
                aria-label="拍照识别身份证"
                disabled={!enableEdit}
                onClick={onScan}
              >
                <img src="/images/workbench/icon_scan.svg" alt="" />
              </button>
            )
          }
        />
        <CommonLabel title="证件号码" {...shared} {...rows.identityNumber} />
        <CommonLabel title="联系电话" {...shared} {...rows.phone} />
      </section>
    </>
  );
}
