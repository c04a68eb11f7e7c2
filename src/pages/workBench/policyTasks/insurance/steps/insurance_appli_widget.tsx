import { WYXStyles } from '@/theme/wyx_styles';
import { ImageButton } from '@/widgets/controls/image_button';

/** "添加" at the end of a section's title. */
export const AddBtn = ({ onPressed }: { onPressed: () => void }) => (
  <ImageButton
    image="/images/workbench/icon_add.svg"
    size={16}
    text="添加"
    textStyle={WYXStyles.s14_cFF31D493}
    onPressed={onPressed}
  />
);
