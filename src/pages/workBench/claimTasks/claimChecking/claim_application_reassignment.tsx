import { useScreenState } from '@/provider/screen_state';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXTextView } from '@/widgets/controls/wyx_text_view';
import { ClaimFacts } from '../widgets/claim_card';
import { ClaimTitleWidget } from './children/claim_title_widget';
import css from './claim_application_reassignment.module.css';
import { ClaimApplicationReassignmentState } from './claim_application_reassignment_state';

/** Asks for somebody else to take a task. */
export default function ClaimApplicationReassignment() {
  const state = useScreenState(ClaimApplicationReassignmentState);
  const { registNo, info, username, confirm } = state;
  return (
    <div className="page">
      <WYXAppBarWidget title="申请改派" backgroundImage={false} />
      <main className={css.cards}>
        <ClaimTitleWidget title="改派申请" icon="icon_info">
          <ClaimFacts
            rows={{
              报案号: registNo,
              被保险人名称: info.insuredname,
              险种: info.riskcodename,
              承保机构: info.comname,
              改派申请人: username,
              申请时间: info.reassignmenttime,
            }}
          />
        </ClaimTitleWidget>
        <ClaimTitleWidget title="申请原因" icon="icon_edit">
          <WYXTextView
            text={state.reason}
            hintText="请输入申请改派原因,100字以内"
            maxLength={100}
            onChanged={(text) => {
              state.reason = text;
            }}
            className={css.reason}
          />
        </ClaimTitleWidget>
      </main>
      <BottomBar>
        <span className={css.left} />
        <PrimaryButton text="确认" onPressed={confirm} />
      </BottomBar>
    </div>
  );
}
