import type { ChipDto } from '@/model/common/chip_dto';
import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { regionRows } from '@/widgets/pickers/region_rows';
import { emptyAccount } from '../money/payments';
import type { AdjustmentPayerProps } from './adjustment_payer';

const identityCard = '01';

export class AdjustmentPayerState extends ScreenState<AdjustmentPayerProps> {
  readonly form = new OVKFormState(this.props.canEdit);
  /** Whether all payments are shown where there is one for each household. */
  isExpanded = false;
  private identities: ChipDto[] = [];

  override async initState(): Promise<void> {
    this.identities = await DataDictionaryType.identityType.pickSoruceList();
    this.setState();
  }

  /** Those of the method in use. One that can't be chosen here has none to edit. */
  get payments(): PrplclaimpaymentDto[] {
    const { canEdit, paymentEntryMethod: method, saveAdjustmentReq: adjustment } = this.props;
    if (canEdit && method === PaymentMethod.otherwise) return [];
    return adjustment.paymentsBy(method) ?? [];
  }

  toggle = (): void => {
    this.isExpanded = !this.isExpanded;
    this.setState();
  };

  /** The rows of a payment. */
  rowsOf(payment: PrplclaimpaymentDto) {
    const fields = new RecordFields<PrplclaimpaymentDto>(
      () => payment,
      () => this.setState(),
    );
    const ofPayee = (key: 'payfeename' | 'identifynumber' | 'accountcode') => ({
      ...fields.text(key),
      onEditingComplete: () => {
        emptyAccount(payment);
        update();
      },
    });
    const update = () => {
      this.setState();
      // By then the next field has the focus, and isn't filled in under the finger.
      setTimeout(this.props.onPayment);
    };
    const identity = this.identities.find(({ chipCode }) => chipCode === payment.identifytype);
    return {
      ...fields,
      ofPayee,
      amount: { ...fields.number('payreffee', 0), onEditingComplete: update },
      ...regionRows(fields, ['provincename', 'province'], ['cityname', 'city']),
      identity: fields.pick(identity?.chipName ?? '', (change) =>
        OVKPickerDataService.pickSingleData(
          ({ chipCode }) => change({ identifytype: chipCode }),
          DataDictionaryType.identityType,
          { initCode: payment.identifytype ?? identityCard },
        ),
      ),
    };
  }
}
