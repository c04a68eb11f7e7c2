import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { keyOf } from '@/utils/object_key';
import { StringExt } from '@/utils/string_ext';
import { SwipeRow } from '@/widgets/controls/swipe_row';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { openErrors } from '../insurance_error_page';
import css from './household_list.module.css';
import { HouseholdListState } from './household_list_state';
import type { InsuranceBaseInfoPageState } from './insurance_base_info_page_state';
import { PersonInfoSectionHeader } from './person_info_section_header';

/** Whom a proposal insures. */
export function HouseholdList({ step }: { step: InsuranceBaseInfoPageState }) {
  const state = useScreenState(HouseholdListState, step);
  const { shown, canChange, isSelecting, problems } = state;
  return (
    <section>
      <PersonInfoSectionHeader
        title="分户信息"
        icon="icon_hold"
        trailing={
          canChange && (
            <>
              {shown.length > 0 && (
                <WYXTextButton
                  text={isSelecting ? '确认删除' : '删除分户'}
                  textStyle={WYXStyles.s14_cFFFF5353}
                  className={css.delete}
                  onPressed={() => state.deleteSeveral()}
                />
              )}
              <WYXTextButton text="新增分户" onPressed={() => state.add()} />
            </>
          )
        }
      />
      <div>
        {shown.map((household) => (
          <SwipeRow
            key={keyOf(household)}
            onDelete={canChange ? () => state.delete(household) : undefined}
          >
            <Household household={household} state={state} />
          </SwipeRow>
        ))}
      </div>
      {problems.length > 0 && (
        <button type="button" className={css.warning} onClick={() => openErrors(problems)}>
          四要素校验不通过
          <img src="/images/common/right_arrow.svg" alt="" />
        </button>
      )}
      {state.hasTooMany && (
        <p className={css.warning}>该单分户数量过多，如需修改分户信息请到电脑端操作</p>
      )}
    </section>
  );
}

interface HouseholdProps {
  household: CustomerListRespDto;
  state: HouseholdListState;
}

function Household({ household, state }: HouseholdProps) {
  const { customerType, customerName, identifyTypecName, identifyNumber, itemName } = household;
  const isPerson = customerType === '1';
  const number = StringExt.certificateNumberForDesensitization(identifyNumber);
  const mark = state.isSelected(household) ? 'icon_selected' : 'icon_unselect';
  return (
    <button
      type="button"
      className={css.household}
      aria-pressed={state.isSelecting ? state.isSelected(household) : undefined}
      onClick={() => state.tap(household)}
    >
      <span className={classNames(css.badge, !isPerson && css.unit)}>
        {isPerson ? '个人' : '单位'}
      </span>
      <span>
        {`${customerName ?? ''}（${identifyTypecName ?? ''}/${number ?? ''}）${itemName ?? ''}`}
      </span>
      <img
        src={state.isSelecting ? `/images/workbench/${mark}.svg` : '/images/common/right_arrow.svg'}
        alt=""
      />
    </button>
  );
}
