import { WYXStyles } from '@/theme/wyx_styles';
import { NumExt } from '@/utils/num_ext';
import css from './bottom_add_delete_widget.module.css';
import { ImageButton } from './image_button';

interface Props {
  /** Adds the button "新增". */
  onAdd?: (() => void) | false;
  /** Adds the button "删除". */
  onDelete?: (() => void) | false;
}

/** The bar under a card that can be added to or deleted. */
export const BottomAddDeleteWidget = ({ onAdd, onDelete }: Props) => (
  <div className={css.bar}>
    {onAdd && button('新增', 'icon_add_black', onAdd)}
    {onDelete && button('删除', 'icon_delete_lian', onDelete)}
  </div>
);

const button = (text: string, icon: string, onPressed: () => void) => (
  <ImageButton
    image={`/images/workbench/${icon}.svg`}
    size={NumExt.scale(16)}
    text={text}
    textStyle={WYXStyles.s14_cFF333333}
    onPressed={onPressed}
  />
);
