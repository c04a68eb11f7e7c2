import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { useFieldText } from './field_text';
import css from './wyx_search_bar_widget.module.css';

interface Props {
  text?: string | null;
  /** Gets the text at the keyboard's search key and at a tap on "搜索". */
  onSearch: (text: string) => void;
  hintText?: string;
  onChanged?: (text: string) => void;
  /** Adds the button "筛选". */
  onFilter?: () => void;
  /** Adds the button "搜索". */
  showSuffixSearch?: boolean;
  className?: string;
}

/** The search line above a list. */
export function WYXSearchBarWidget({
  text,
  onSearch,
  hintText = '请输入投保单号',
  onChanged,
  onFilter,
  showSuffixSearch = false,
  className,
}: Props) {
  const field = useFieldText<HTMLInputElement>(text, onChanged);
  return (
    <search className={classNames(css.bar, className)}>
      <form
        className={css.box}
        onSubmit={(event) => {
          event.preventDefault();
          field.ref.current!.blur();
          onSearch(field.ref.current!.value);
        }}
      >
        <img src="/images/common/search.svg" alt="" />
        <input
          {...field}
          className={WYXStyles.s14_cFF333333}
          enterKeyHint="search"
          autoComplete="off"
          placeholder={hintText}
          aria-label={hintText}
        />
        {showSuffixSearch && (
          <button type="submit" className={WYXStyles.s14_cFF31D493}>
            搜索
          </button>
        )}
      </form>
      {onFilter && (
        <button
          type="button"
          className={classNames(css.filter, WYXStyles.s14_cFF666666)}
          onClick={() => onFilter()}
        >
          筛选
        </button>
      )}
    </search>
  );
}
