import {
  CustomerBankInfoDto,
  type HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { Alert } from '@/utils/alert';
import { RecordFields } from '@/widgets/pickers/record_fields';

export class CustomerBankinfoPageState extends ScreenState<HistoryCustomerQueryRespDto> {
  readonly fields = new RecordFields(
    () => this.bank,
    () => this.setState(),
  );

  private get bank(): CustomerBankInfoDto {
    this.props.customerBankInfoDto ??= new CustomerBankInfoDto();
    return this.props.customerBankInfoDto;
  }

  get province() {
    const { bank } = this;
    const before = bank.openBankProvince;
    return this.fields.choice(
      'openBankProvince',
      'openBankProvinceName',
      DataDictionaryType.administration1,
      {
        onChosen: ({ chipCode }) => {
          if (chipCode === before) return;
          Object.assign(bank, { openBankCity: '', openBankCityName: '' });
          this.setState();
        },
      },
    );
  }

  get city() {
    const province = this.bank.openBankProvince;
    const row = this.fields.choice(
      'openBankCity',
      'openBankCityName',
      DataDictionaryType.administration2,
      { upperCode: province?.slice(0, 6) },
    );
    return province ? row : { ...row, selectCallback: () => void Alert('请先选择所在省份') };
  }
}
