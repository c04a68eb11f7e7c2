import type { AdministrationModel } from '@/model/common/administration_model';
import { showSheet } from '@/widgets/base/dialog';
import {
  AdministrationDialogState,
  type AdministrationSettings,
} from './administration_dialog_state';
import { AreaSheet } from './area_sheet';

export class AdministrationDialog {
  /** Asks for an administrative area, starting at a given one. */
  static async show(
    callback: (area: AdministrationModel) => void,
    start: AdministrationModel,
    settings: AdministrationSettings = {},
  ): Promise<void> {
    const state = new AdministrationDialogState(start, settings);
    const area = await showSheet<AdministrationModel>((close) => (
      <AreaSheet choice={state} close={close} />
    ));
    if (area) callback(area);
  }
}
