import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './product_search_no_content_page.module.css';

interface Props {
  message: string;
  image?: string;
}

/** What a list without rows shows. */
export const ProductSearchNoContentPage = ({
  message,
  image = '/images/common/tixiankong.svg',
}: Props) => (
  <div className={classNames(css.page, WYXStyles.s16_cFF999999_medium)}>
    <img src={image} alt="" />
    {message}
  </div>
);
