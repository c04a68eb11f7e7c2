import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './image_button.module.css';

interface Props {
  normalImage: string;
  selectedImage: string;
  /** Width and height of the picture in pixels. */
  size: number;
  text: string;
  isSelected: boolean;
  onTap?: () => void;
  className?: string;
}

/** One of several choices, ticked by its picture. */
export function ResourceButtonImage({
  normalImage,
  selectedImage,
  size,
  text,
  isSelected,
  onTap,
  className,
}: Props) {
  return (
    <button
      type="button"
      className={classNames(css.button, WYXStyles.s14_cFF333333, className)}
      aria-pressed={isSelected}
      onClick={() => onTap?.()}
    >
      <img src={isSelected ? selectedImage : normalImage} alt="" width={size} height={size} />
      {text}
    </button>
  );
}
