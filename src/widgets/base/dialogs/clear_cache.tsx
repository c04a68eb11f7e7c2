import { useState } from 'react';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from '../dialog';
import { PillButtons } from './buttons';
import { showCommonDialog } from './common_dialog';
import css from './dialogs.module.css';
import { Option } from './option';

type Callback = (page: boolean, offline: boolean) => void;

/**
 * Asks which caches to clear; the sizes are texts to be shown. `unsent` says what of the offline data
 * exists nowhere else.
 */
export async function clearCache(
  pageSize: string,
  offlineSize: string,
  callback: Callback,
  unsent = '',
): Promise<void> {
  const choice = await showDialog<Parameters<Callback>>(
    (close) => <ClearCache {...{ pageSize, offlineSize, unsent }} onChosen={close} />,
    { barrierDismissible: true, className: css.dialog },
  );
  if (choice) callback(...choice);
}

interface Props {
  pageSize: string;
  offlineSize: string;
  unsent: string;
  onChosen: (choice?: Parameters<Callback>) => void;
}

function ClearCache({ pageSize, offlineSize, unsent, onChosen }: Props) {
  const [page, setPage] = useState(true);
  const [offline, setOffline] = useState(false);

  const confirm = () => {
    const question = `${offline ? unsent : ''}确定删除吗？`;
    if (page || offline) showCommonDialog(question, () => onChosen([page, offline]));
    else onChosen();
  };

  return (
    <>
      <h2 className={classNames(css.title, WYXStyles.s16_cFF333333)}>请选择需清除的缓存数据</h2>
      <div className={css.options}>
        <Option isChosen={page} onTap={() => setPage(!page)}>
          页面图片、数据缓存（{pageSize})
        </Option>
        <Option isChosen={offline} onTap={() => setOffline(!offline)}>
          离线数据缓存（{offlineSize})
        </Option>
      </div>
      {offline && (
        <p className={classNames(css.warning, WYXStyles.s12_cFFFF6363)} role="alert">
          清除离线数据后，若使用离线功能需重新{'\n'}下载数据包，确认清除？
        </p>
      )}
      <PillButtons onCancel={() => onChosen()} onConfirm={confirm} />
    </>
  );
}
