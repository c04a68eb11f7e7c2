import { ChipDto } from '@/model/common/chip_dto';
import type { PrplclaimlossDto } from '@/model/workbench/claimTasks/filingcase/query_claim_loss_list_res_dto';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { RecordFields } from '@/widgets/pickers/record_fields';
import type { Registration } from './registration';

interface Props {
  line: PrplclaimlossDto;
  registration: Registration;
}

/** What one coverage is estimated to cost. */
export class EstimatedLossState extends ScreenState<Props> {
  readonly fields = new RecordFields(
    () => this.props.line,
    () => this.setState(),
  );

  get kind() {
    const { line, registration } = this.props;
    const names = new Map<string | null, string | null>();
    for (const { kindcode, kindname } of registration.coverages) {
      if (!names.has(kindcode)) names.set(kindcode, kindname);
    }
    const kinds = [...names].map(([code, name]) => ChipDto.of(code, name));
    return this.fields.pick(line.kindname, (change) =>
      OVKCupertinoPick.dropSingleSelect(
        ({ chipCode: kindcode, chipName: kindname }) =>
          change({ kindcode, kindname, itemcode: '', itemdetailname: '', itemkindno: null }),
        kinds,
        { initCode: line.kindcode },
      ),
    );
  }

  get item() {
    const { line, registration } = this.props;
    const coverages = registration.coverages.filter(({ kindcode }) => kindcode === line.kindcode);
    const items = coverages.map(({ itemcode, itemdetailname }) =>
      ChipDto.of(itemcode, itemdetailname),
    );
    return this.fields.pick(line.itemdetailname, (change) =>
      OVKCupertinoPick.dropSingleSelect(
        (chosen) => {
          // Several coverages may be alike but for their number.
          const { chipCode, chipName } = chosen;
          if (chipCode === line.itemcode && chipName === line.itemdetailname) return;
          const { itemcode, itemdetailname, itemkindno } = coverages[items.indexOf(chosen)]!;
          change({ itemcode, itemdetailname, itemkindno });
        },
        items,
        { initCode: line.itemcode },
      ),
    );
  }

  get feeType() {
    const { line } = this.props;
    return this.fields.pick(line.lossfeetypename, (change) =>
      OVKPickerDataService.pickSingleData(
        ({ chipCode: lossfeetype, chipName: lossfeetypename }) =>
          change({ lossfeetype, lossfeetypename }),
        DataDictionaryType.lossFeeType,
        { initCode: line.lossfeetype || '0' },
      ),
    );
  }
}
