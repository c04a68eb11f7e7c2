import type { ReactNode } from 'react';
import { WYXStyles } from '@/theme/wyx_styles';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';

interface Props {
  title: string;
  /** The name of a picture of the workbench. */
  icon?: string;
  trailing?: ReactNode;
}

/** The title above a section of a step. */
export const PersonInfoSectionHeader = ({ title, icon = 'icon_insured', trailing }: Props) => (
  <ImageTitleWidget
    icon={`/images/workbench/${icon}.svg`}
    title={<span className={WYXStyles.s14_cFF333333}>{title}</span>}
    rightWidget={trailing}
  />
);
