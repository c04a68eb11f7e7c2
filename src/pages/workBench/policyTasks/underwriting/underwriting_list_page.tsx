import type { CSSProperties } from 'react';
import type { Content } from '@/model/workbench/policyTasks/underwriting_list_resp';
import { useScreenState } from '@/provider/screen_state';
import { WYXColors } from '@/theme/global_style';
import { ChoiceChip } from '@/widgets/controls/choice_chip';
import { CommonLabel } from '@/widgets/controls/common_label';
import { CopyButton } from '@/widgets/controls/copy_button';
import { FilterButton } from '@/widgets/controls/filter_button';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import { ListCard } from '@/widgets/controls/list_card';
import { PagedList } from '@/widgets/controls/paged_list';
import { TabPages } from '@/widgets/controls/tab_pages';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './underwriting_list_page.module.css';
import { UnderWritingListPageState } from './underwriting_list_page_state';

/** The tasks of the underwriters: those that wait, those under way and those decided. */
export default function UnderWritingListPage() {
  const state = useScreenState(UnderWritingListPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="核保管理" />
      <TabPages
        titles={state.tabs.map(({ chipName }) => chipName ?? '')}
        selected={state.tab}
        onSelected={(tab) => state.select(tab)}
        action={<FilterButton onPressed={() => state.showFilter()} />}
        draw={(tab) => (
          <>
            {state.isProcessed(tab) && (
              <div className={css.toggles}>
                {state.toggles.map((toggle) => (
                  <ChoiceChip
                    key={toggle.name}
                    text={toggle.name}
                    isChosen={toggle.isOn}
                    onTap={() => state.toggle(toggle)}
                  />
                ))}
              </div>
            )}
            <PagedList
              list={state.lists[tab]}
              draw={(task) => <UnderWritingItemWidget task={task} onTap={() => state.open(task)} />}
            />
          </>
        )}
      />
    </div>
  );
}

const statuses: Record<string, string> = {
  '0': '核保通过',
  '1': '待核保',
  '2': '核保中',
  '3': '下发修改',
  '4': '拒保',
  '5': '提交上级',
};

/** How wide a number and its title are, beside the height of the text. */
const lengthOf = (businessNo: string) => 4 + 0.62 * businessNo.length;

function UnderWritingItemWidget({ task, onTap }: { task: Content; onTap: () => void }) {
  const businessNo = task.businessNo ?? '';
  const rows = {
    被保险人名称: task.insured,
    险种: task.riskName,
    签单保费: task.sumpremium,
    归属机构: task.comName,
    提交时间: task.submitTime,
    起保日期: task.startdate,
    状态: statuses[task.status ?? ''],
  };
  return (
    <ListCard onTap={onTap} className={css.card}>
      <ImageTitleWidget
        icon="/images/workbench/icon_baseinfo.svg"
        title={
          <span
            className={css.number}
            style={{ '--length': lengthOf(businessNo) } as CSSProperties}
          >
            业务号：{businessNo}
          </span>
        }
        rightWidget={<CopyButton text={businessNo} />}
        showBorder
        className={css.title}
      />
      {Object.entries(rows).map(([title, value], index) => (
        <CommonLabel.common_14_666
          key={title}
          title={title}
          value={value}
          backgroundColor={index % 2 === 1 ? WYXColors.StripeColor : undefined}
          className={css.row}
        />
      ))}
    </ListCard>
  );
}
