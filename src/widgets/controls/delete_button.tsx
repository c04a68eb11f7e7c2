import { WYXStyles } from '@/theme/wyx_styles';
import { NumExt } from '@/utils/num_ext';
import css from './delete_button.module.css';
import { ImageButton } from './image_button';

/** Deletes one line of a card. */
export const DeleteButton = ({ onPressed }: { onPressed: () => void }) => (
  <ImageButton
    image="/images/workbench/icon_deleted.svg"
    size={NumExt.scale(14)}
    text="删除"
    textStyle={WYXStyles.s14_cFFFF5353}
    className={css.delete}
    onPressed={onPressed}
  />
);
