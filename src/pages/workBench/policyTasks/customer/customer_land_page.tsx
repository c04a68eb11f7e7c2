import type { MouseEvent } from 'react';
import { LandType } from '@/model/workbench/policyTasks/customer/customer_type';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { TabPages } from '@/widgets/controls/tab_pages';
import { insuranceOf } from '../target_fields';
import css from './customer_land_page.module.css';
import { CustomerLandPageState } from './customer_land_page_state';
import { CustomerLandItemWidget } from './widgets/customer_land_item_widget';

const types = [LandType.plant, LandType.culture, LandType.forest] as const;

interface Props {
  farmer: HistoryCustomerQueryRespDto;
  firstTab: number;
}

/** What the farmer can insure, as the last step of the editor: a tab for each kind. */
export function CustomerLandPage({ farmer, firstTab }: Props) {
  const state = useScreenState(CustomerLandPageState, { firstTab });
  return (
    <div
      className={classNames(css.page, state.hidesTabs && css.withoutTabs)}
      onClickCapture={backToTop}
    >
      <TabPages
        titles={types.map((type) => insuranceOf[type].label)}
        selected={state.tab}
        onSelected={state.select}
        draw={(tab) => (
          <div
            className={css.targets}
            onScroll={({ target, currentTarget }) =>
              target === currentTarget && state.scrolled(currentTarget)
            }
          >
            <CustomerLandItemWidget type={types[tab]!} farmer={farmer} />
          </div>
        )}
      />
    </div>
  );
}

/** What a tap on the open tab does. */
function backToTop({ target, currentTarget }: MouseEvent): void {
  if (!(target as Element).matches('[role="tab"][aria-selected="true"]')) return;
  const list = currentTarget.querySelector(`:not([inert]) > .${css.targets}`);
  list?.scrollTo({ top: 0, behavior: 'smooth' });
}
