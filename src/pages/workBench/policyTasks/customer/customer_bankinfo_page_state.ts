import {
  CustomerBankInfoDto,
  type HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { regionRows } from '@/widgets/pickers/region_rows';

export class CustomerBankinfoPageState extends ScreenState<HistoryCustomerQueryRespDto> {
  readonly fields = new RecordFields(
    () => this.bank,
    () => this.setState(),
  );

  private get bank(): CustomerBankInfoDto {
    this.props.customerBankInfoDto ??= new CustomerBankInfoDto();
    return this.props.customerBankInfoDto;
  }

  get region() {
    return regionRows(
      this.fields,
      ['openBankProvince', 'openBankProvinceName'],
      ['openBankCity', 'openBankCityName'],
      {
        noProvince: '请先选择所在省份',
        findCities: (province) =>
          DataDictionaryType.administration2.pickSoruceList({ upperCode: province.slice(0, 6) }),
      },
    );
  }
}
