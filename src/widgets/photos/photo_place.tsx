import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';

/** What is to happen when the user comes near an element. */
const arrivals = new WeakMap<Element, () => void>();

const observer = new IntersectionObserver(
  (changes) => {
    for (const { target, isIntersecting } of changes) if (isIntersecting) arrivals.get(target)?.();
  },
  // A screen ahead, in browsers that know how.
  { scrollMargin: '100% 0px' } as IntersectionObserverInit,
);

interface Props {
  /** Whether it is drawn at once. */
  isFirst: boolean;
  children: ReactNode;
}

/** A photo's place in a grid; what stands there is drawn once the user has come near. */
export function PhotoPlace({ isFirst, children }: Props) {
  const place = useRef<HTMLLIElement>(null);
  const [isNear, setIsNear] = useState(isFirst);
  useLayoutEffect(() => {
    const { current } = place;
    if (isNear || !current) return;
    arrivals.set(current, () => setIsNear(true));
    observer.observe(current);
    return () => observer.unobserve(current);
  }, [isNear]);
  return <li ref={place}>{isNear && children}</li>;
}
