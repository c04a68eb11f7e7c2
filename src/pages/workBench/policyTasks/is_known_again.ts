import { answerTo } from '@/widgets/base/answer_to';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';

interface Twin {
  /** What it is, in the user's words. */
  kind: string;
  /** What it has in common with what was sent. */
  facts: string;
  number: string | null;
}

/** Asks whether a save without an answer made this one; null when the user leaves that open. */
export const isKnownAgain = ({ kind, facts, number }: Twin): Promise<boolean | null> =>
  answerTo((yes, no) =>
    ShowDialogPage.alert(
      `上次保存没有收到结果，但已有一份${facts}相同的${kind}：\n${number}\n是同一份吗？`,
      yes,
      {
        title: `${kind}可能已保存`,
        leftTitle: '另存新单',
        rightTitle: '是同一份',
        cancelCallback: no,
      },
    ),
  );
