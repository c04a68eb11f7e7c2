import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { CommonLabel } from '@/widgets/controls/common_label';
import { PagedList } from '@/widgets/controls/paged_list';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './process_records_page.module.css';
import { ProcessRecordsPageState } from './process_records_page_state';

/** What has happened with a claim so far, or what the insured were told. */
export default function ProcessRecordsPage() {
  const { list, isLog } = useScreenState(ProcessRecordsPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="工作流记录" backgroundImage={false} />
      <PagedList
        list={list}
        emptyText={isLog ? null : '暂无数据'}
        draw={({ node, rows }, index) => (
          <div className={css.entry}>
            <div className={classNames(css.index, WYXStyles.s14_cFFFFFFFF_sem)}>
              <span>{index + 1}</span>
              <span>{node}</span>
            </div>
            <div className={css.card}>
              {Object.entries(rows).map(([title, value]) => (
                <CommonLabel.common_13_333 key={title} title={title} value={value} />
              ))}
            </div>
          </div>
        )}
      />
    </div>
  );
}
