import { type AdministrationLevel, AdministrationModel } from '@/model/common/administration_model';
import { CustomerType } from '@/model/workbench/policyTasks/customer/customer_type';
import {
  CustomerBankInfoDto,
  CustomerBasicInfoDto,
  type HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { assign } from '@/utils/assign';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { mayBeOther } from './other_farmer';
import { photographCard } from './photograph_card';

interface Input {
  type: CustomerType;
  farmer: HistoryCustomerQueryRespDto;
  onChanged: () => Promise<unknown>;
}

const nameKey = (level: AdministrationLevel) => `administration${level}Name` as const;

export class CustomerBaseinfoPageState extends ScreenState<Input> {
  /** Whether a lookup found nothing. */
  hasNoHistory = false;
  readonly fields = new RecordFields(
    () => this.base,
    () => {
      this.setState();
      this.props.onChanged();
    },
  );

  override initState(): void {
    this.base.customerType = this.customerType;
  }

  get base(): CustomerBasicInfoDto {
    this.props.farmer.customerBasicInfoDto ??= new CustomerBasicInfoDto();
    return this.props.farmer.customerBasicInfoDto;
  }

  get isPerson(): boolean {
    return this.props.type === CustomerType.person;
  }

  get customerType(): string {
    return this.isPerson ? '1' : '2';
  }

  /** An identity card can be photographed, and has a validity. */
  get hasIdentityCard(): boolean {
    return this.base.identifyType === '01';
  }

  get validity() {
    return this.fields.date('identifyValidperiod', {
      title: '证件有效期',
      onCancel: () => {
        this.base.identifyValidperiod = '';
        this.setState();
      },
    });
  }

  /** A unit's is that of its contact person, which the insurer keeps under another name too. */
  get phone() {
    const row = this.fields.text('phoneNumber');
    if (this.isPerson) return row;
    const onChanged = (text: string) => {
      row.onChanged(text);
      this.base.linkPhoneNum = text;
    };
    return { ...row, onChanged };
  }

  get area() {
    const { base } = this;
    return this.fields.pick(base.areaName, (change) =>
      AdministrationDialog.show(
        (area) => change(area.toFields(nameKey)),
        AdministrationModel.formJson(base.toJson()),
        { minLevel: 3, isZBX: false },
      ),
    );
  }

  /** Asks whether to take over what the insurer knows of the certificate's holder. */
  async queryHistory(): Promise<void> {
    const { base } = this;
    const found = await CustomerService.queryHistoryCustomerInfo(
      base.customerName,
      this.customerType,
      base.identifyNumber,
      base.identifyType,
      base.identifyValidperiod,
    );
    if (!found) return;
    const known = found.customerBasicInfoDto;
    this.hasNoHistory = !known;
    this.setState();
    if (!known) return;
    const holder = [known.customerName, base.identifyTypecName, base.identifyNumber].join('-');
    ShowDialogPage.showCommonDialog(`为您查询到该农户历史信息，是否带入\n\n${holder}`, () =>
      this.takeOver(known, found),
    );
  }

  private takeOver(known: CustomerBasicInfoDto, found: HistoryCustomerQueryRespDto): void {
    const { farmer } = this.props;
    const formerly = mayBeOther(farmer, known) ? [] : farmer.certificates;
    known.customerType = this.customerType;
    if (!this.isPerson) known.phoneNumber = known.linkPhoneNum || known.phoneNumber;
    assign(farmer, {
      ...found,
      customerBankInfoDto: found.customerBankInfoDto ?? new CustomerBankInfoDto(),
      certificates: [...formerly, ...found.certificates],
    });
    this.setState();
  }

  /** Fills the form from a photographed identity card. */
  async readIdentityCard(): Promise<void> {
    const card = await photographCard();
    if (!card) return;
    const { name: customerName = null, idCardNumber: identifyNumber = null } = card;
    assign(this.base, { customerName, identifyNumber });
    // Another farmer begins with nothing else.
    await this.props.onChanged();
    const sex = await DataDictionaryType.sex.getChipDtoWithDictionary({ chipName: card.sex });
    assign(this.base, {
      sexName: card.sex,
      sex: sex.chipCode,
      identifyValidperiod: card.endDate,
    });
    this.setState();
  }
}
