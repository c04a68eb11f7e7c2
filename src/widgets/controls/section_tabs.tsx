// The sections of a long form, one below the other. A bar of tabs stays in view: it shows where the
// user is, and a tap goes to a section.
import { type ReactNode, useRef, useState } from 'react';
import css from './section_tabs.module.css';
import { TabBar } from './tab_bar';

interface Props {
  /** Stands above the tabs and moves away with the form. */
  header?: ReactNode;
  sections: Record<string, ReactNode>;
}

export function SectionTabs({ header, sections }: Props) {
  const body = useRef<HTMLDivElement>(null);
  const [selected, setSelected] = useState(0);
  const titles = Object.keys(sections);
  const parts = () => [...body.current!.querySelectorAll(':scope > section')];

  const scrolled = () => {
    const { scrollTop, clientHeight, scrollHeight } = body.current!;
    const isAtEnd = scrollTop + clientHeight >= scrollHeight - 1;
    const bar = body.current!.querySelector('[role=tablist]')!.getBoundingClientRect().bottom;
    const passed = parts().findLastIndex((part) => part.getBoundingClientRect().top <= bar + 2);
    setSelected(isAtEnd ? titles.length - 1 : Math.max(passed, 0));
  };

  return (
    <div ref={body} className={css.body} onScroll={scrolled}>
      {header}
      <TabBar
        pills
        className={css.bar}
        titles={titles}
        selected={selected}
        onSelected={(tab) => parts()[tab]!.scrollIntoView({ behavior: 'smooth' })}
      />
      {Object.entries(sections).map(([title, section]) => (
        <section key={title} aria-label={title}>
          {section}
        </section>
      ))}
    </div>
  );
}
