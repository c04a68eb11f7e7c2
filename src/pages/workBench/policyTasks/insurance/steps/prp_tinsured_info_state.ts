import { RouterUtil } from '@/controller/router/router_util';
import type { ChipDto } from '@/model/common/chip_dto';
import type { Content } from '@/model/workbench/policyTasks/customer/customers_resp_page';
import type { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryType as dictionaries } from '@/services/common/data_dictionary_type';
import { PersonService } from '@/services/workbench/policyTasks/person_service';
import { assign } from '@/utils/assign';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { RecordFields } from '@/widgets/pickers/record_fields';
import type { InsuranceAppliPageState } from './insurance_appli_page_state';
import { emptyBelongings, forgetOwnerOf } from './update_persons';

export interface PersonProps {
  step: InsuranceAppliPageState;
  person: PrpTinsured;
}

export class PrpTinsuredInfoState extends ScreenState<PersonProps> {
  readonly fields = new RecordFields(
    () => this.person,
    () => this.redraw(),
  );

  /** What the certificate's number was before the user began to type in its field. */
  private numberBefore: string | null = null;
  /** Whether the user is typing the name or the number. */
  private isTyping = false;

  get person(): PrpTinsured {
    return this.props.person;
  }

  get isUnit(): boolean {
    return this.person.isUnit;
  }

  get hasIdentityCard(): boolean {
    return this.person.identifytype === '01';
  }

  /** Other rows of the step follow the types. */
  private redraw(): void {
    this.props.step.setState();
  }

  get age() {
    return { ...this.fields.typedNumber('age'), keyboardType: 'numeric' as const };
  }

  get name() {
    const row = this.fields.text('insuredname');
    return {
      ...row,
      onChanged: (text: string) => {
        this.beginTyping();
        row.onChanged(text);
      },
      onEditingComplete: () => this.recognise(),
    };
  }

  private beginTyping(): void {
    if (!this.isTyping) emptyBelongings(this.props.step.proposal, this.person);
    this.isTyping = true;
  }

  get customerType() {
    const { person } = this;
    return this.fields.pick(person.insuredtypename, () =>
      OVKPickerDataService.pickSingleData(this.selectInsureType, dictionaries.insuredType, {
        initCode: person.insuredtype,
      }),
    );
  }

  private selectInsureType = async ({ chipCode, chipName }: ChipDto): Promise<void> => {
    const { person } = this;
    // Its name may be missing, where the dictionary couldn't be had.
    if (chipCode === person.insuredtype) {
      person.insuredtypename = chipName;
      return this.redraw();
    }
    const isPerson = chipCode === '1';
    person.rememberType();
    assign(person, {
      insuredtype: chipCode,
      insuredtypename: chipName,
      identifytype: isPerson ? '01' : '71',
      identifytypename: '',
      insurednature: isPerson ? '3' : '4',
      insurednaturename: '',
    });
    person.forgetCustomer();
    this.redraw();
    await PersonService.translate(person);
    this.redraw();
  };

  get certificateType() {
    const { insuredtype, identifytype } = this.person;
    return this.fields.choice('identifytype', 'identifytypename', dictionaries.identityType, {
      customerType: insuredtype ?? '',
      onChosen: ({ chipCode }) => {
        if (chipCode !== identifytype) this.certificateChanged();
        this.recognise();
      },
    });
  }

  get certificateNumber() {
    const row = this.fields.text('identifynumber');
    return {
      ...row,
      onChanged: (text: string) => {
        this.beginTyping();
        this.numberBefore ??= this.person.identifynumber ?? '';
        row.onChanged(text);
        this.followNumber();
      },
      onEditingComplete: async () => {
        const { person, numberBefore } = this;
        this.numberBefore = null;
        if (numberBefore !== null && numberBefore !== person.identifynumber) {
          this.certificateChanged();
          const isTelling = this.hasIdentityCard && person.identifynumber;
          if (isTelling) await PersonService.readIdentityNumber(person);
        }
        await this.recognise();
      },
    };
  }

  private certificateChanged(): void {
    this.person.forgetCustomer();
    this.followNumber();
  }

  /** The number of this certificate is the organisation's code, too. */
  private followNumber(): void {
    const { person } = this;
    if (person.identifytype === '73') person.organizecode = person.identifynumber;
  }

  private async recognise(): Promise<void> {
    this.isTyping = false;
    emptyBelongings(this.props.step.proposal, this.person);
    await PersonService.recognise(this.person, this.props.step.main.startdate);
    this.redraw();
  }

  /** Fills in the person from the insurer's customer register. */
  search = async (): Promise<void> => {
    const { person, props } = this;
    const customer = (await RouterUtil.navigateWithParameter('/queryCustomer/', '')) as
      | Content
      | undefined;
    LogUtil.get().info(printable(customer));
    if (!customer) return;
    const { riskcode } = props.step.main;
    const { identifynumber } = person;
    const names = PersonService.refreshFromCustomer(person, customer, riskcode ?? '');
    const isOther = person.identifynumber !== identifynumber;
    if (isOther) forgetOwnerOf(props.step.proposal, person);
    this.followNumber();
    this.redraw();
    await names;
    this.redraw();
  };
}
