import { WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from '@/widgets/base/dialog';
import { ButtonBar } from '@/widgets/base/dialogs/buttons';
import css from './upgrade_dialog.module.css';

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
        <ButtonBar
          onCancel={forced ? undefined : () => close(false)}
          onConfirm={() => close(true)}
          cancel="暂不更新"
          confirm="立即更新"
        />
      </>
    ),
    { className: css.dialog, onBack: forced ? () => {} : undefined },
  );
}
