import { WYXStyles } from '@/theme/wyx_styles';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import type { AdjustmentStepState } from './adjustment_editor';
import { openDocuments, openPlots, openRecords } from './side_screens';

interface Props {
  state: AdjustmentStepState;
  /** What the green button says and does. */
  mainText: string;
  onMain: () => void;
}

const sideScreens = { 理赔记录: openRecords, 地块信息: openPlots, 影像资料: openDocuments };

/** The foot of every step: other screens of the case, the draft and the way on. */
export function AdjusstmentBottomButtons({ state, mainText, onMain }: Props) {
  const side = (text: string, onPressed: () => void) => (
    <WYXTextButton
      key={text}
      text={text}
      textStyle={WYXStyles.s14_cFF31D493}
      onPressed={onPressed}
    />
  );
  const askForMore = () =>
    ShowDialogPage.moreFunction((index) => state.look(Object.values(sideScreens)[index]!));
  return (
    <BottomBar>
      {state.canEdit
        ? [side('更多操作', askForMore), side('暂存', state.saveDraft)]
        : Object.entries(sideScreens).map(([text, open]) => side(text, () => state.look(open)))}
      <PrimaryButton text={mainText} onPressed={onMain} />
    </BottomBar>
  );
}
