// The screen of a task that somebody decides: what there is to read, the opinion, and the decisions.
import type { ReactNode } from 'react';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './approval_screen.module.css';
import { CommonLabel } from './common_label';
import { ImageTitleWidget } from './image_title_widget';
import { PrimaryButton } from './primary_button';
import { WYXAppBarWidget } from './wyx_app_bar_widget';
import { WYXTextButton } from './wyx_text_button';
import { WYXTextView } from './wyx_text_view';

/** What buttons do, by their texts. */
type Actions = Record<string, () => void>;

interface Decision {
  /** The name of a picture of the workbench. */
  icon?: string;
  /** The ready-made opinion that was chosen last. */
  phrase: string;
  choosePhrase: () => void;
  opinion: string;
  onOpinion: (opinion: string) => void;
  /** Those that a task usually ends with. */
  main: Actions;
  others: Actions;
  /** Whether the others have a green edge. */
  outlined?: boolean;
}

interface Props {
  title: string;
  /** Stands before the links. */
  guide?: string;
  /** What else there is to read. */
  links: Actions;
  /** Cards, one below the other. */
  children: ReactNode;
  /** Only for those who may decide. */
  decision?: Decision | false;
}

export const ApprovalScreen = ({ title, guide, links, children, decision }: Props) => (
  <main className="page">
    <WYXAppBarWidget title={title} />
    <nav className={css.guide}>
      {guide && <h2 className={WYXStyles.s14_cFF333333_bold}>{guide}</h2>}
      {Object.entries(links).map(([text, open]) => (
        <WYXTextButton key={text} text={text} onPressed={open} />
      ))}
    </nav>
    <div className={css.body}>
      {children}
      {decision && <Opinion decision={decision} />}
    </div>
    {decision && (
      <footer className={css.decisions}>
        <div>
          {Object.entries(decision.main).map(([text, decide]) => (
            <PrimaryButton key={text} text={text} onPressed={decide} />
          ))}
        </div>
        <div className={decision.outlined ? css.outlined : undefined}>
          {Object.entries(decision.others).map(([text, decide]) =>
            decision.outlined ? (
              <PrimaryButton key={text} outlined text={text} onPressed={decide} />
            ) : (
              <WYXTextButton key={text} text={text} onPressed={decide} />
            ),
          )}
        </div>
      </footer>
    )}
  </main>
);

const Opinion = ({ decision }: { decision: Decision }) => (
  <section className={css.opinion}>
    <ImageTitleWidget
      icon={`/images/workbench/${decision.icon ?? 'icon_approvaling'}.svg`}
      title="审批信息"
      showBorder
      className={css.title}
    />
    <CommonLabel
      title="审批片语"
      labelType="select"
      value={decision.phrase}
      selectCallback={decision.choosePhrase}
      className={css.phrase}
    />
    <WYXTextView text={decision.opinion} onChanged={decision.onOpinion} className={css.text} />
  </section>
);
