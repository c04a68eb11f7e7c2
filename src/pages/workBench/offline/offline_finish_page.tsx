import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './offline_finish_page.module.css';

const toWorkbench = () => RouterUtil.popToPage('/off_line/', false);

/** Back to the editor, which takes the mark for the start of another proposal. */
function toNextProposal(): void {
  const editor = navigator.open.findLast(({ name }) => name.includes('/temporary_add/'));
  if (editor) {
    editor.arguments.result = 'hello world';
    while (navigator.top !== editor) RouterUtil.pop();
  } else toWorkbench();
}

/** A proposal was collected offline: what comes next. */
export default function OfflineFinishPage() {
  return (
    <div className="page">
      <WYXAppBarWidget title="投保信息" />
      <main className={css.content}>
        <img src="/images/workbench/complete.svg" alt="" />
        <p className={classNames(css.text, WYXStyles.s14_cFF999999)}>
          {'完成当前任务，您可以在联网环境下\n在【承保数据上传】模块提交'}
        </p>
        <div className={css.buttons}>
          <PrimaryButton outlined text="返回离线工作台" onPressed={toWorkbench} />
          <PrimaryButton text="继续录入" onPressed={toNextProposal} />
        </div>
      </main>
    </div>
  );
}
