import { useState } from 'react';
import type { ImageDataModel } from '@/model/common/image_data_model';
import { WYXStyles } from '@/theme/wyx_styles';
import { Alert } from '@/utils/alert';
import { showDialog } from '../dialog';
import { ButtonBar } from './buttons';
import css from './dialogs.module.css';
import { Option } from './option';

/** Asks to which material type the selected photos go; the callback hears its code. */
export async function showBatchDialog(
  summary: string,
  groups: ImageDataModel[],
  callback: (codeCode: string) => void,
): Promise<void> {
  const code = await showDialog<string>(
    (close) => <BatchDialog summary={summary} groups={groups} onChosen={close} />,
    { barrierDismissible: true, className: css.batch },
  );
  if (code) callback(code);
}

interface Props {
  summary: string;
  groups: ImageDataModel[];
  onChosen: (code?: string) => void;
}

function BatchDialog({ summary, groups, onChosen }: Props) {
  const [code, setCode] = useState('');
  const confirm = () => (code ? onChosen(code) : Alert('请选择影像资料类型'));
  return (
    <>
      <p className={WYXStyles.s16_cFF31D493}>{summary}</p>
      <p className={WYXStyles.s16_cFF333333}>请选择需调整至哪种影像资料类型：</p>
      <div className={css.types}>
        {groups
          .filter(({ canEdit }) => canEdit)
          .map(({ typeCode, typeName }) => (
            <Option
              key={typeCode}
              group="materialType"
              isChosen={typeCode === code}
              onTap={() => setCode(typeCode)}
              textStyle={WYXStyles.s16_cFF333333}
            >
              {typeName}
            </Option>
          ))}
      </div>
      <ButtonBar onCancel={() => onChosen()} onConfirm={confirm} />
    </>
  );
}
