import { useEffect, useState } from 'react';
import { WYXStyles } from '@/theme/wyx_styles';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { showDialog } from '../dialog';
import { DialogHeaderWidget } from '../dialog_header_widget';
import css from './dialogs.module.css';

type Callback = (picture: Blob) => void;

/** Three pixels of the picture for each of the 200 that the code is wide. */
const pixels = 600;

/**
 * Shows the QR code that leads to the face recognition, and stays open meanwhile. "下载二维码" hands
 * its picture to the callback.
 */
export const showQRCodeDialog = async (download: Callback, text: string): Promise<void> =>
  showDialog<void>((close) => <QRCode text={text} onDownload={download} onClose={close} />, {
    barrierDismissible: true,
    className: css.dialog,
  });

interface Props {
  text: string;
  onDownload: Callback;
  onClose: () => void;
}

function QRCode({ text, onDownload, onClose }: Props) {
  const [address, setAddress] = useState<string>();
  useEffect(() => {
    import('@/utils/draw_qr_code').then(({ drawQrCode }) =>
      setAddress(drawQrCode(text, pixels).toDataURL()),
    );
  }, [text]);
  return (
    <>
      <DialogHeaderWidget title="人脸识别二维码" onClose={onClose} />
      <div className={css.code}>{address && <img src={address} alt="二维码" />}</div>
      <WYXTextButton
        text="下载二维码"
        textStyle={WYXStyles.s16_cFFFFFFFF}
        className={css.download}
        enable={address !== undefined}
        onPressed={async () => onDownload(await (await fetch(address!)).blob())}
      />
    </>
  );
}
