import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { Alert } from '@/utils/alert';
import { showSheet } from '@/widgets/base/dialog';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';

export const title = '对话框';

const confirm = () => Alert('确定');

const samples: Record<string, () => void> = {
  提问: () => ShowDialogPage.showCommonDialog('确定删除该照片？', confirm),
  仅确定: () => ShowDialogPage.showCommonDialog('已提交', confirm, { showOnlyConfirm: true }),
  提示: () => ShowDialogPage.alert('是否提交核赔？', confirm),
  带标题: () =>
    ShowDialogPage.alert('理赔公示或直接提交', confirm, {
      title: '理算报告',
      leftTitle: '理赔公示',
      rightTitle: '提交核赔',
      barrierDismissible: true,
    }),
  底部弹窗: () =>
    showSheet((close) => (
      <button type="button" style={{ padding: 40 }} onClick={() => close()}>
        关闭
      </button>
    )),
  加载中: () => {
    showLoading();
    setTimeout(closeLoading, 1500);
  },
  消息: () => Alert('网络错误，请稍候再试(404)'),
};

export default function Dialogs() {
  return Object.entries(samples).map(([name, show]) => (
    <WYXTextButton key={name} text={name} onPressed={show} />
  ));
}
