import css from './wyx_underline_tab_indicator.module.css';

/** The class name of a `tablist` that marks its selected tab with a short green bar. */
export const WYXUnderlineTabIndicator = css.tabs;
