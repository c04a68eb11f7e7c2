import { useScreenState } from '@/provider/screen_state';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { TemporaryAddState } from './temporary_add_state';
import { TemporaryForm } from './temporary_form';
import css from './temporary_form.module.css';

/** One temporary record: a new one, one to change, to look at, or to collect offline. */
export default function TemporaryAddPage() {
  const state = useScreenState(TemporaryAddState);
  return (
    <div className="page">
      <WYXAppBarWidget title={state.title} />
      <main className={css.content}>
        <TemporaryForm
          form={state.form}
          enableEdit={state.canEdit}
          hasFixedArea={state.isOffline}
          showsAward
          onScan={state.scan}
        />
      </main>
      <BottomBar>
        <PrimaryButton text={state.buttonText} onPressed={state.confirm} />
      </BottomBar>
    </div>
  );
}
