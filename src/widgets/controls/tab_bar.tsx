import { classNames } from '@/theme/class_names';
import css from './tab_bar.module.css';
import { WYXUnderlineTabIndicator } from './wyx_underline_tab_indicator';

export interface TabBarProps {
  titles: string[];
  selected: number;
  onSelected: (tab: number) => void;
  /** Draws the tabs as pills of equal width; the selected one is green. */
  pills?: boolean;
  className?: string;
}

/** The names of what a screen shows side by side or one below the other. */
export const TabBar = ({ titles, selected, onSelected, pills, className }: TabBarProps) => (
  <div
    role="tablist"
    className={classNames(css.bar, pills ? css.pills : WYXUnderlineTabIndicator, className)}
  >
    {titles.map((title, tab) => (
      <button
        // biome-ignore lint/suspicious/noArrayIndexKey: the tabs keep their places
        key={tab}
        type="button"
        role="tab"
        aria-selected={tab === selected}
        className={pills ? css.pill : css.tab}
        onClick={() => onSelected(tab)}
      >
        {title}
      </button>
    ))}
  </div>
);
