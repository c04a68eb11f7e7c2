import { WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from '@/widgets/base/dialog';
import styles from './upgrade_dialog.module.css';

/** Offers the new version; a forced offer can only be accepted. */
export function showUpgrade(notes: string[], forced: boolean): Promise<boolean | undefined> {
  return showDialog<boolean>(
    (close) => (
      <>
        <h2 className={WYXStyles.s16_cFF333333_bold}>是否立即更新禾穗通?</h2>
        <ul className={WYXStyles.s14_cFF333333}>
          {notes.map((note) => (
            <li key={note}>{note}</li>
          ))}
        </ul>
        <div className={styles.buttons}>
          {!forced && (
            <button type="button" className={WYXStyles.s18_cFF999999} onClick={() => close(false)}>
              暂不更新
            </button>
          )}
          <button type="button" className={WYXStyles.s18_primaryColor} onClick={() => close(true)}>
            立即更新
          </button>
        </div>
      </>
    ),
    { className: styles.dialog, onBack: forced ? () => {} : undefined },
  );
}
