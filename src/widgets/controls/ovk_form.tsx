import type { ReactNode } from 'react';
import { useNotifier } from '@/provider/screen_state';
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
      <p className="spoken" aria-live="assertive">
        {/* Made anew, so that the same message is read again. */}
        <span key={state.changes}>{state.firstError}</span>
      </p>
    </FormContext>
  );
}
