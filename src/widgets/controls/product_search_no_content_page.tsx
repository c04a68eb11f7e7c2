import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { PrimaryButton } from './primary_button';
import css from './product_search_no_content_page.module.css';

interface Props {
  message: string;
  image?: string;
  /** Adds the button "重试", for what couldn't be loaded. */
  onRetry?: () => void;
}

/** What a list without rows shows, and a screen without its data. */
export const ProductSearchNoContentPage = ({
  message,
  image = '/images/common/tixiankong.svg',
  onRetry,
}: Props) => (
  <div className={classNames(css.page, WYXStyles.s16_cFF999999_medium)}>
    <img src={image} alt="" />
    {message}
    {onRetry && <PrimaryButton text="重试" className={css.retry} onPressed={onRetry} />}
  </div>
);
