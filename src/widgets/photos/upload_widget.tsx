import { useRef } from 'react';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { UploadStatus } from './upload_status';
import css from './upload_widget.module.css';

interface Props {
  /** What the current run has uploaded, and what it could not. */
  successList: readonly unknown[];
  failList: readonly unknown[];
  /** What the run has to upload; between runs, what waits. */
  totalCount: number;
  /** Starts the upload, or stops it. */
  uploadCallback: (start: boolean) => void;
  uploadStatus: UploadStatus;
  /** 0 for photos, 1 for records. */
  type: 0 | 1;
}

/** Uploads what waits, and says how that goes. It takes up room only while there is something to say. */
export function UploadWidget(props: Props) {
  const isOpen = props.totalCount > 0 || props.uploadStatus !== UploadStatus.idle;
  // While it closes, the last words stay.
  const said = useRef(props);
  if (isOpen) said.current = props;
  return (
    <section className={classNames(css.banner, isOpen && css.open)} aria-label="上传">
      {said.current.uploadStatus === UploadStatus.finished ? (
        <Result {...said.current} />
      ) : (
        <Progress {...said.current} />
      )}
    </section>
  );
}

function Progress({
  successList,
  failList,
  totalCount,
  uploadCallback,
  uploadStatus,
  type,
}: Props) {
  const remaining = totalCount - successList.length - failList.length;
  const isRunning = uploadStatus === UploadStatus.running;
  const ask = () =>
    ShowDialogPage.showCommonDialog(
      isRunning
        ? '文件上传中，中断会导致部分上传失败，是否确认中断?'
        : '需消耗流量，是否确认开始上传?',
      () => uploadCallback(!isRunning),
    );
  return (
    <div className={css.progress}>
      <p className={WYXStyles.s14_cFFFFFFFF}>
        {type === 0 && '影像'}待传输 {remaining}项
      </p>
      <button
        type="button"
        className={classNames(css.button, WYXStyles.s14_cFFFFFFFF)}
        onClick={ask}
      >
        {isRunning ? '取消' : '上传'}
      </button>
      <progress value={successList.length} max={totalCount || 1} aria-label="已上传" />
      <p className={WYXStyles.s12_cFFFFFFFF}>
        {((successList.length * 100) / (totalCount || 1)).toFixed(1)}%
      </p>
    </div>
  );
}

function Result({ successList, failList }: Props) {
  const [icon, text] = successList.length
    ? ['complete', '上传成功！']
    : ['failed_icon', '上传失败！'];
  return (
    <div className={css.result} role="status">
      <img src={`/images/workbench/${icon}.svg`} alt="" />
      <div>
        <p className={WYXStyles.s16_cFFFFFFFF_bold}>{text}</p>
        <p>
          成功{successList.length}项，失败{failList.length}项
        </p>
      </div>
    </div>
  );
}
