// Whatever puts class names together finds the order of the layers settled.
import './base.css';

/** The class names that are given, for an element's `className`. */
export const classNames = (...names: (string | false | null | undefined)[]) =>
  names.filter(Boolean).join(' ');
