import type { ReactNode } from 'react';
import css from './bottom_bar.module.css';

/** The bar at the foot of a screen, whose buttons share its width. */
export const BottomBar = ({ children }: { children: ReactNode }) => (
  <footer className={css.bar}>{children}</footer>
);
