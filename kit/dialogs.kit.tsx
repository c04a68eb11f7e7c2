/*
 * Lists one button per dialog, sheet, loading mark or message, each opened by a function in
 * `samples`. Answers come back through two shared callbacks: `confirm` shows a fixed text, and
 * `report` shows whatever it was given.
 */
import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { ImageDataModel } from '@/model/common/image_data_model';
import { saveToAlbum } from '@/platform/album';
import { Alert } from '@/utils/alert';
import { fileToBase64 } from '@/utils/base64';
import { showSheet } from '@/widgets/base/dialog';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { showTitledDialog } from '@/widgets/base/titled_dialog';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { drawPicture } from '../tests/support/pictures';

export const title = '对话框';

const confirm = () => Alert('确定');

/**
 * Accepts any number of arguments, so dialogs with differently shaped answers can share it. `join`
 * turns null and undefined into nothing, so such an answer shows as a gap between commas.
 */
const report = (...answer: unknown[]) => Alert(answer.join('，'));

/**
 * The index gives the codes 00 to 05; the single leading zero keeps them two digits long up to ten
 * entries. Index 2, 身份证反面, is the one that can't be edited.
 */
const groups = ['标的照片', '身份证正面', '身份证反面', '银行卡', '公示照片', '土地流转合同'].map(
  (codecname, i) =>
    ImageDataModel.fromJson({ canEdit: i !== 2, itemResult: { codeCode: `0${i}`, codecname } }),
);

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
  标题和内容: () => showTitledDialog('上传结果', '公示发起成功'),
  清除缓存: () => ShowDialogPage.clearCache('12.4MB', '356.0MB', report),
  更多操作: () => ShowDialogPage.moreFunction(report),
  调整类型: () => ShowDialogPage.showBatchDialog('标的照片: 3张, 银行卡: 1张, ', groups, report),
  // The dialog hands its picture to the callback, which waits for the album to answer before
  // reporting the result.
  二维码: () =>
    ShowDialogPage.showQRCodeDialog(
      async (picture) => report(await saveToAlbum(picture, '二维码')),
      `${location.origin}/app/proposal/fieldline-web/apps/#/face/face?registno=43208322026000027`,
    ),
  暂存结果: () =>
    ShowDialogPage.showCopyDialog('暂存单号 TP3208322026000118', 'TP3208322026000118'),
  缴费方式: () => ShowDialogPage.showSelectPayment(report),
  // Each step needs the result of the one before: the picture is drawn, then encoded, and only
  // then does the dialog open, so it appears a moment after the press.
  放大图片: async () => ShowDialogPage.imgEnlarge(await fileToBase64(await drawPicture(856, 540))),
  // The sheet's content is built by a function that receives `close`, which is how the button
  // inside can dismiss it.
  底部弹窗: () =>
    showSheet((close) => (
      <button type="button" style={{ padding: 40 }} onClick={() => close()}>
        关闭
      </button>
    )),
  // Nothing is being loaded, so a timer ends the loading mark after 1.5 seconds.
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
