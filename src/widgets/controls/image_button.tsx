import { dropSecondTap } from '@/platform/second_tap';
import { classNames } from '@/theme/class_names';
import type { WYXStyle } from '@/theme/wyx_styles';
import css from './image_button.module.css';

/** Where the picture of an `ImageButton` stands. */
export const IconTextAlignment = {
  iconTopTextBottom: 'column',
  iconBottomTextTop: 'column-reverse',
  iconLeftTextRight: 'row',
  iconRightTextLeft: 'row-reverse',
} as const;

interface Props {
  image: string;
  /** Width and height of the picture in pixels. */
  size: number;
  text: string;
  textStyle?: WYXStyle;
  onPressed?: () => void;
  alignment?: (typeof IconTextAlignment)[keyof typeof IconTextAlignment];
  className?: string;
}

/**
 * A button of a picture and a text. The spaces come with the class name. A double tap adds or deletes
 * one line, not two.
 */
export function ImageButton({
  image,
  size,
  text,
  textStyle,
  onPressed,
  alignment = IconTextAlignment.iconLeftTextRight,
  className,
}: Props) {
  return (
    <button
      type="button"
      className={classNames(css.button, textStyle, className)}
      style={{ flexDirection: alignment }}
      onClick={() => {
        dropSecondTap();
        onPressed?.();
      }}
    >
      <img src={image} alt="" width={size} height={size} />
      {text}
    </button>
  );
}
