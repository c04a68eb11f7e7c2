import { AdministrationModel } from '@/model/common/administration_model';
import type { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import type { PrpTbeneficialowner } from '@/model/workbench/policyTasks/proposal/unit_people';
import { assign } from '@/utils/assign';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { CommonLabel } from '@/widgets/controls/common_label';
import type { StepState } from './proposal_editor';

interface Props {
  step: StepState;
  resident: PrpTinsured | PrpTbeneficialowner;
  /** Shows a star; the form lets an empty one pass. */
  required?: boolean;
}

/** Where somebody lives, down to the county. */
export function AddressRow({ step, resident, required }: Props) {
  const { addressprovincename, addressprefecturename, addresscountyname } = resident;
  const take = (area: AdministrationModel) => {
    assign(resident, {
      addressprovince: area.administration1,
      addressprovincename: area.administrationname1,
      addressprefecture: area.administration2,
      addressprefecturename: area.administrationname2,
      addresscounty: area.administration3,
      addresscountyname: area.administrationname3,
    });
    step.setState();
  };
  return (
    <CommonLabel
      title="所在地"
      required={required}
      labelType="select"
      enableEdit={step.canEdit}
      value={[addressprovincename, addressprefecturename, addresscountyname].join('')}
      selectCallback={() =>
        AdministrationDialog.show(take, AdministrationModel.formJson(resident.toJson()), {
          maxLevel: 3,
          isZBX: false,
        })
      }
    />
  );
}
