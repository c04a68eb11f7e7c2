import type { PointerEvent, ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import css from './tech_action_card.module.css';

interface Props {
  /** What the card does under a finger: it shrinks, sinks, or shows where it was touched. */
  animType: 'scale' | 'lift' | 'ripple';
  children: ReactNode;
  className?: string;
}

/** A white card around a button. */
export const TechActionCard = ({ animType, children, className }: Props) => (
  <div
    className={classNames(css.card, css[animType], className)}
    onPointerDown={animType === 'ripple' ? placeRipple : undefined}
  >
    {children}
  </div>
);

function placeRipple({ currentTarget, clientX, clientY }: PointerEvent<HTMLElement>) {
  const { left, top } = currentTarget.getBoundingClientRect();
  currentTarget.style.setProperty('--x', `${clientX - left}px`);
  currentTarget.style.setProperty('--y', `${clientY - top}px`);
}
