import type { ChipDto } from '@/model/common/chip_dto';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { OVKCupertinoPick } from './cupertino_pick';

interface Options {
  initCode?: string | null;
  riskCode?: string;
  upperCode?: string;
  /** "1" for a person, "2" for a unit: each has identity types of its own. */
  customerType?: string;
}

const unitIdentities = ['71', '73'];

export class OVKPickerDataService {
  /**
   * For an entry of one of the application's dictionaries, which is what most rows need: a form gets
   * such a row from `RecordFields`.
   */
  static async pickSingleData(
    callback: (chosen: ChipDto) => void,
    type: DataDictionaryType,
    { initCode, riskCode, upperCode, customerType }: Options = {},
  ): Promise<void> {
    // The keyboard goes while the dictionary is on its way.
    (document.activeElement as HTMLElement | null)?.blur();
    let items = await type.pickSoruceList({ riskCode, upperCode });
    if (type === DataDictionaryType.identityType && ['1', '2'].includes(customerType ?? '')) {
      items = items.filter(
        ({ chipCode }) => unitIdentities.includes(chipCode ?? '') === (customerType === '2'),
      );
    }
    await OVKCupertinoPick.dropSingleSelect(callback, items, { initCode });
  }
}
