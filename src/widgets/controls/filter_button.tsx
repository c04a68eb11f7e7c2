import { WYXStyles } from '@/theme/wyx_styles';
import { NumExt } from '@/utils/num_ext';
import { IconTextAlignment, ImageButton } from './image_button';

/** Opens the filters of a list, from its title bar or the line above its rows. */
export const FilterButton = ({ onPressed }: { onPressed: () => void }) => (
  <ImageButton
    image="/images/workbench/icon_filter.svg"
    size={NumExt.scale(16)}
    text="筛选"
    textStyle={WYXStyles.s14_cFF333333}
    alignment={IconTextAlignment.iconRightTextLeft}
    onPressed={onPressed}
  />
);
