// How a work list is written: tabs, rows that come page by page, cards with buttons, a filter sheet.
import type { ChipDto } from '@/model/common/chip_dto';
import { ScreenState, useScreenState } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { CommonLabel } from '@/widgets/controls/common_label';
import { showFilterSheet } from '@/widgets/controls/filter_sheet';
import { ListCard } from '@/widgets/controls/list_card';
import { PagedList } from '@/widgets/controls/paged_list';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { TabPages } from '@/widgets/controls/tab_pages';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSelectedWidget } from '@/widgets/controls/wyx_selected_widget';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { institutionRow } from '@/widgets/pickers/institution_row';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { riskRows } from '@/widgets/pickers/risk_rows';
import css from './lists.kit.module.css';

export const title = '工作列表';

interface Task {
  no: string;
  name: string;
}

const emptyFilter = () => ({
  name: '',
  riskClass: null as ChipDto | null,
  risk: null as ChipDto | null,
  institution: null as ChipDto | null,
  from: '',
  to: '',
});

class TasksState extends ScreenState {
  tab = 0;
  chosen: Task[] = [];
  filter = emptyFilter();
  readonly fields = new RecordFields(
    () => this.filter,
    () => this.setState(),
  );
  readonly lists = ['待处理', '处理中', '已处理'].map(
    (tab, index) =>
      new PagedRows({
        fetch: async (page) => {
          await new Promise((resolve) => setTimeout(resolve, 500));
          const count = index === 2 ? 0 : page === 3 ? 4 : 10;
          const rows = Array.from({ length: count }, (_, row): Task => {
            const no = `13${String(page * 10 + row).padStart(17, '0')}`;
            return { no, name: `${tab}${this.filter.name}第${page * 10 + row + 1}户` };
          });
          return { rows };
        },
        keyOf: ({ no }) => no,
      }),
  );

  select(tab: number) {
    this.tab = tab;
    this.setState();
  }

  choose(task: Task) {
    const isChosen = this.chosen.includes(task);
    this.chosen = isChosen ? this.chosen.filter((other) => other !== task) : [...this.chosen, task];
    this.setState();
  }

  openFilter() {
    showFilterSheet(
      this,
      () => {
        const { riskClass, risk } = riskRows(this.fields, 'riskClass', 'risk');
        const [from, to] = this.fields.daysInOrder('from', 'to', '开始时间不能大于结束时间！');
        return (
          <>
            <CommonLabel title="被保人名称" {...this.fields.text('name')} />
            <CommonLabel title="险种大类" {...riskClass} />
            <CommonLabel title="险种" {...risk} />
            <CommonLabel title="归属机构" {...institutionRow(this.fields, 'institution')} />
            <CommonLabel title="开始时间" {...from} />
            <CommonLabel title="结束时间" {...to} />
          </>
        );
      },
      {
        onReset: () => {
          this.filter = emptyFilter();
          this.setState();
        },
        onQuery: () => this.lists[this.tab].reload(),
      },
    );
  }
}

function Rows({ task: { no, name } }: { task: Task }) {
  return (
    <>
      <CommonLabel.common_14_333 title="投保单号" value={no} labelType="copy" />
      <CommonLabel.common_14_333 title="被保人" value={name} />
    </>
  );
}

export default function Tasks() {
  const state = useScreenState(TasksState);
  return (
    <div className={css.screen}>
      <WYXAppBarWidget
        title="工作列表"
        backgroundImage={false}
        action={<WYXTextButton text="筛选" onPressed={() => state.openFilter()} />}
      />
      <TabPages
        titles={['待处理', '处理中', '已处理']}
        selected={state.tab}
        onSelected={(tab) => state.select(tab)}
        draw={(tab) => (
          <PagedList
            list={state.lists[tab]}
            draw={(task) =>
              tab === 1 ? (
                <WYXSelectedWidget
                  isSelected={state.chosen.includes(task)}
                  onTap={() => state.choose(task)}
                >
                  <Rows task={task} />
                </WYXSelectedWidget>
              ) : (
                <ListCard
                  onTap={() => Alert(task.name)}
                  actions={
                    <>
                      <PrimaryButton
                        small
                        outlined
                        text="删除"
                        onPressed={() => state.lists[tab].remove(task)}
                      />
                      <PrimaryButton small text="提交" onPressed={() => Alert('提交')} />
                    </>
                  }
                >
                  <Rows task={task} />
                </ListCard>
              )
            }
          />
        )}
      />
      <BottomBar>
        <PrimaryButton outlined text="取消" onPressed={() => {}} />
        <PrimaryButton text="确定" onPressed={() => Alert(`已选${state.chosen.length}条`)} />
      </BottomBar>
    </div>
  );
}
