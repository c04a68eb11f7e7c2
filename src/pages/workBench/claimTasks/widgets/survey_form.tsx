import type { PrplcheckGisDto } from '@/model/workbench/claimTasks/prplcheck_gis_dto';
import { CommonLabel } from '@/widgets/controls/common_label';
import css from './survey_form.module.css';
import type { SurveyFacts, SurveyFormState } from './survey_form_state';

interface Props {
  form: SurveyFormState;
  /** Whether the day of the survey only stands there. */
  hasFixedDate?: boolean;
  /** Whether every number must be filled in, not only those of animals. */
  needsNumbers?: boolean;
}

/** The rows of what a survey has found. */
export function SurveyForm({ form, hasFixedDate, needsNumbers = false }: Props) {
  const { canEdit, isOfAnimals, locations } = form.options;
  const amount = (
    title: string,
    fact: Parameters<SurveyFormState['number']>[0],
    unit: keyof SurveyFacts,
    required = needsNumbers,
  ) => (
    <CommonLabel
      title={title}
      required={required}
      enableEdit={canEdit}
      bottomLine
      {...form.number(fact)}
      suffixWidget={<span className={css.unit}>{form.facts()[unit]}</span>}
    />
  );
  const row = { enableEdit: canEdit, bottomLine: true };
  return (
    <div className={css.form}>
      <CommonLabel
        title="查勘日期"
        required
        {...row}
        {...form.checkDate}
        enableEdit={canEdit && !hasFixedDate}
      />
      {locations().map((location, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: nothing else tells two new ones apart
        <Location key={index} form={form} location={location} />
      ))}
      <CommonLabel title="出险户次" required {...row} {...form.number('damageInsured')} />
      <CommonLabel title="出险时间" required {...row} {...form.moment} />
      <CommonLabel title="出险地点" required {...row} {...form.place} />
      {amount('赔付数量', 'lossesNumber', 'lossesUnitName')}
      {isOfAnimals ? (
        <>
          {amount('死亡数量', 'deathQuantity', 'deathUnitName', true)}
          {amount('扑杀数量', 'killQuantity', 'killUnitName', true)}
        </>
      ) : (
        <>
          {amount('成灾面积', 'affectedArea', 'affectedUnitName')}
          {amount('绝产面积', 'noProductionArea', 'noProductionUnitName')}
          {amount('受灾面积', 'disasterArea', 'disasterUnitName')}
        </>
      )}
      {amount('预估金额', 'estimateLoss', 'currency')}
      <CommonLabel title="出险原因" required {...row} {...form.cause} />
      <CommonLabel title="受损标的" required {...row} {...form.subject} />
      <CommonLabel title="灾害事件" {...row} {...form.event} />
      {isOfAnimals && <CommonLabel title="是否无害化" required {...row} {...form.disposal} />}
    </div>
  );
}

/** A place where the survey was made: its address, and where on earth it lies. */
function Location({ form, location }: { form: SurveyFormState; location: PrplcheckGisDto }) {
  const { canEdit, locations } = form.options;
  const all = locations();
  const { latitude, longitude, checkaddress } = location;
  return (
    <div className={css.location}>
      <CommonLabel
        title="查勘地点"
        required
        labelType="input"
        enableEdit={canEdit}
        value={checkaddress}
        onChanged={(text) => {
          location.checkaddress = text;
        }}
      />
      {canEdit && (
        <div className={css.actions}>
          <button type="button" className={css.position} onClick={() => form.photograph(location)}>
            {latitude && longitude ? (
              `${latitude},${longitude}`
            ) : (
              <>
                <img src="/images/workbench/xiangji.svg" alt="" />
                点击此处拍照，自动带出经纬度
              </>
            )}
          </button>
          {all.length > 1 && (
            <button
              type="button"
              className={css.remove}
              onClick={() => form.removeLocation(location)}
            >
              删除
            </button>
          )}
          {location === all.at(-1) && (
            <button type="button" className={css.add} onClick={form.addLocation}>
              增加
            </button>
          )}
        </div>
      )}
    </div>
  );
}
