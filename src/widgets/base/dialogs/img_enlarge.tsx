import { useState } from 'react';
import { showDialog } from '../dialog';
import css from './dialogs.module.css';

/** Shows one picture, given as Base64, until it is tapped. */
export function imgEnlarge(base64: string): void {
  showDialog<boolean>((close) => <Picture base64={base64} onTap={() => close(true)} />, {
    barrierDismissible: true,
    className: css.enlarged,
  });
}

function Picture({ base64, onTap }: { base64: string; onTap: () => void }) {
  const [failed, setFailed] = useState(false);
  return (
    <button type="button" aria-label="关闭图片" onClick={onTap}>
      {failed ? (
        <p>图片加载失败</p>
      ) : (
        <img src={`data:;base64,${base64}`} alt="" onError={() => setFailed(true)} />
      )}
    </button>
  );
}
