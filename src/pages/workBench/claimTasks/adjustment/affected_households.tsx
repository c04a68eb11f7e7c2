import { useScreenState } from '@/provider/screen_state';
import { AdjustmentBenifitInfo } from '../widgets/adjustment_benifit_info';
import type { StepProps } from './adjustment_editor';
import { AffectedHouseholdsState } from './affected_households_state';

/** Whom the loss has hit, in the first step. */
export function AffectedHouseholds({ editor }: StepProps) {
  const state = useScreenState(AffectedHouseholdsState, editor);
  return (
    <AdjustmentBenifitInfo
      canEdit={editor.canEdit}
      persons={editor.persons}
      onNoPersons={editor.persons.length > 0 ? undefined : state.loadPersons}
      households={state.households}
      unit={editor.unit}
      onAdd={state.add}
      onDelete={state.delete}
    />
  );
}
