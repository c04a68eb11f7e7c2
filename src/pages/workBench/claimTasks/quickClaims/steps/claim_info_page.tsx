import { ChipDto } from '@/model/common/chip_dto';
import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { AdjustmentBenifitInfo } from '../../widgets/adjustment_benifit_info';
import { AdjustmentLossWidget } from '../../widgets/adjustment_loss_widget';
import { LossRows } from '../../widgets/loss_rows';
import { ClaimInfoPageState } from './claim_info_page_state';
import type { StepProps } from './quick_claim_editor';

/** The second step: whom the loss has hit, and what is paid for it. */
export function ClaimInfoPage({ editor }: StepProps) {
  const state = useScreenState(ClaimInfoPageState, editor);
  const { canEdit, facts, losses, coverages } = state;
  return (
    <OVKForm state={state.form}>
      <AdjustmentBenifitInfo
        canEdit={canEdit}
        persons={editor.persons ?? []}
        households={state.households}
        unit={ChipDto.of('', state.quickClaim.policyUnitName ?? '')}
        onAdd={state.addHousehold}
        onDelete={state.deleteHousehold}
        onNoPersons={editor.persons ? undefined : state.queryHousehold}
      />
      {facts && <AdjustmentLossWidget facts={facts} isQuick />}
      <LossRows
        rows={losses}
        coverages={coverages}
        isQuick
        trailing={
          canEdit && <PrimaryButton small text="计算赔付标的信息" onPressed={state.formLosses} />
        }
      />
    </OVKForm>
  );
}
