import { RouterUtil } from '@/controller/router/router_util';
import { useNotifier, useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from '@/widgets/base/dialog';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import css from './ocr_tool_page.module.css';
import { OcrToolPageState } from './ocr_tool_page_state';

/** Reads name and number off a resident identity card. */
export default function OcrToolPage() {
  const state = useScreenState(OcrToolPageState);
  return (
    <main className="page">
      <WYXAppBarWidget title="OCR工具" backgroundImage={false} />
      <div className={classNames(css.content, WYXStyles.s14_cFF333333)}>
        <button
          type="button"
          className={css.scan}
          aria-label="拍摄身份证"
          onClick={() => scanOcr(state)}
        >
          <img src="/images/common/scan-line.svg" alt="" />
        </button>
        <Row title="姓名" value={state.name} />
        <Row title="身份证" value={state.cardNumber} />
      </div>
      <WYXTextButton
        text="确定"
        textStyle={WYXStyles.s18_cFFFFFFFF}
        className={css.confirm}
        onPressed={() => RouterUtil.pop()}
      />
    </main>
  );
}

const Row = ({ title, value }: { title: string; value: string }) => (
  <div className={css.row}>
    {title}
    <output aria-label={title}>{value}</output>
  </div>
);

/** The dialog in which the card is photographed. */
async function scanOcr(state: OcrToolPageState): Promise<void> {
  const isDone = await showDialog<boolean>(
    (close) => <PhotoDialog state={state} onDone={() => close(true)} />,
    { barrierDismissible: true, className: css.dialog },
  );
  if (isDone) state.ocrSuccess();
}

function PhotoDialog({ state, onDone }: { state: OcrToolPageState; onDone: () => void }) {
  const { picture } = useNotifier(state);
  return (
    <>
      <h2 className={WYXStyles.s18_cFF333333_bold}>拍照温馨提示</h2>
      <p className={WYXStyles.s12_cFF666666}>
        请保证证件完整并占据照片80%以上，照片文字清晰可见，避免照片反光
      </p>
      <p className={WYXStyles.s12_cFFF29600}>
        因光线原因可能导致身份证识别错误，请仔细核对并验证信息
      </p>
      <div className={css.card}>
        {picture ? (
          <>
            <button type="button" onClick={() => ShowDialogPage.imgEnlarge(picture)}>
              <img src={`data:;base64,${picture}`} alt="身份证正面" />
            </button>
            <button type="button" className={css.again} onClick={() => state.takePicture()}>
              <img src="/images/common/Refresh.svg" alt="重新拍摄" />
            </button>
          </>
        ) : (
          <button type="button" className={css.empty} onClick={() => state.takePicture()}>
            <img src="/images/common/camera.svg" alt="" />
            身份证正面
          </button>
        )}
      </div>
      <WYXTextButton
        text="完成"
        textStyle={WYXStyles.s18_cFFFFFFFF}
        className={css.done}
        onPressed={onDone}
      />
    </>
  );
}
