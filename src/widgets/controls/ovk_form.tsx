import type { ReactNode } from 'react';
import { useNotifier } from '@/provider/screen_state';
import css from './ovk_form.module.css';
import { FormContext, type OVKFormState } from './ovk_form_state';

interface Props {
  state: OVKFormState;
  children: ReactNode;
}

/** The rows (`WYXForm`) that `state.validate()` checks together. */
export function OVKForm({ state, children }: Props) {
  useNotifier(state);
  return (
    <FormContext value={state}>
      {children}
      <p className={css.announcement} aria-live="assertive">
        {/* Made anew, so that the same message is read again. */}
        <span key={state.changes}>{state.firstError}</span>
      </p>
    </FormContext>
  );
}
