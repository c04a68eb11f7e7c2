// The farmer register: who they are, their bank accounts, and what they can insure.
import {
  CustomerListReqDto,
  type CustomerListRespDto,
  QueryCustomerListResp,
} from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import type { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import {
  CustomerBasicInfoDto,
  HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { type Json, withQuery } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askGateway, askPage } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { isPage, type Reading, reportFailure, succeeded } from '../../api/report_failure';
import { DataDictionaryType, getChipDtoWithSourceList } from '../../common/data_dictionary_type';

export class CustomerService {
  /** One page of the register; null, after a message, when it is refused. */
  static async queryCustomerListInfo(
    query: CustomerListReqDto,
    reading?: Reading,
  ): Promise<QueryCustomerListResp | null> {
    const url = Api.QUERY_CUSTOMER_LIST;
    const rowsOf = ({ content }: QueryCustomerListResp) => content;
    return askPage(QueryCustomerListResp, '查询农户列表', url, query, rowsOf, reading);
  }

  /** Whom the register has under a certificate, if anybody. Fails without an answer. */
  static async findRow(certificate: string): Promise<CustomerListRespDto | undefined> {
    const identifyNumber = certificate.slice(certificate.indexOf(' ') + 1);
    const query = CustomerListReqDto.with({ pageNo: 1, identifyNumber });
    const found = await CustomerService.queryCustomerListInfo(query);
    return found?.content?.find((row) => row.certificate === certificate);
  }

  /** The whole record of a farmer; an empty one without `rtnCode` when it can't be had. */
  static async queryCustomerDetail(customerCode: string): Promise<HistoryCustomerQueryRespDto> {
    const { data } = await netUtils.post(withQuery(Api.QUERY_CUSTOMERINFO, { customerCode }), {});
    if (data?.customerBasicInfoDto) return readFarmer(data);
    reportFailure(Api.QUERY_CUSTOMERINFO, data?.rtnMsg);
    return HistoryCustomerQueryRespDto.of();
  }

  /** All that a farmer can insure; null, after a message, when it is refused. Fails without an answer. */
  static async queryCustomerTargetInfo(customerCode: string): Promise<CustomerTargetDto[] | null> {
    const url = withQuery(Api.QUERYCUSTOMERTARGETINFO, { customerCode });
    const reply = await askGateway('查询农户标的', url, {});
    if (!isPage(url, reply, reply?.customerTargetDtos)) return null;
    return (await readFarmer(reply)).customerTargetDtos ?? [];
  }

  /**
   * What the insurer knows of a certificate's holder: a record without base data when it knows
   * nothing, null when number or type are missing.
   */
  static async queryHistoryCustomerInfo(
    customerName: string | null,
    customerType: string,
    identifyNumber: string | null,
    identifyType: string | null,
    identifyValidperiod: string | null,
  ): Promise<HistoryCustomerQueryRespDto | null> {
    if (!identifyNumber || !identifyType) {
      Alert(identifyNumber ? '请选择证件类型！' : '请输入证件号码！');
      return null;
    }
    const query = {
      customerName,
      identifyNumber,
      identifyType,
      customerType,
      // Spelled as the gateway does.
      identifyVatelidPeriod: identifyValidperiod,
    };
    LogUtil.get().debug(`查询农户历史信息：${printable(query)}`);
    const { data } = await netUtils.post(Api.QUERY_HISTORY_CUSTOMER, query);
    if (data?.customerBasicInfoDto) return readFarmer(data);
    Alert('未查询到相关信息！');
    return new HistoryCustomerQueryRespDto();
  }

  /**
   * Who has the certificate of a farmer; undefined when the gateway knows nobody, and null, after a message,
   * when it can't be told.
   */
  static async findHolder(
    farmer: CustomerBasicInfoDto,
  ): Promise<CustomerBasicInfoDto | undefined | null> {
    const query = {
      ...farmer.toJsonOf(['customerName', 'identifyNumber', 'identifyType', 'customerType']),
      identifyVatelidPeriod: farmer.identifyValidperiod,
    };
    const { data } = await netUtils.post(Api.QUERY_HISTORY_CUSTOMER, query);
    const holder = data?.customerBasicInfoDto;
    if (holder) return CustomerBasicInfoDto.fromJson(holder);
    // It refuses where it knows nobody.
    if (data) return undefined;
    reportFailure(Api.QUERY_HISTORY_CUSTOMER);
    return null;
  }

  /** Null when nobody knows whether it was saved. */
  static async saveAppCustomerInfo(farmer: HistoryCustomerQueryRespDto): Promise<boolean | null> {
    LogUtil.get().debug(`保存农户信息：${printable(farmer)}`);
    const { data } = await netUtils.post(Api.SAVE_CUSTOMER, farmer);
    const isSaved = succeeded(Api.SAVE_CUSTOMER, data);
    return data ? isSaved : null;
  }

  static async deleteCustomer(customerCode: string): Promise<boolean> {
    // Nobody can tell whom a gateway deletes that isn't told.
    if (!customerCode) return succeeded(Api.DELETE_CUSTOMER, null);
    const { data } = await netUtils.post(withQuery(Api.DELETE_CUSTOMER, { customerCode }), {});
    return succeeded(Api.DELETE_CUSTOMER, data);
  }
}

async function readFarmer(reply: Json): Promise<HistoryCustomerQueryRespDto> {
  const farmer = HistoryCustomerQueryRespDto.fromJson(reply);
  const { customerBasicInfoDto: person, customerBankInfoDto: bank, customerTargetDtos } = farmer;
  if (person) {
    const { customerName, identifyNumber, certificate } = person;
    assign(farmer, { holder: { customerName, identifyNumber }, certificates: [certificate] });
  }
  await Promise.all([
    person && renewName(person, 'sexName', 'sex', person.sex),
    person && renewName(person, 'nationalityName', 'nationality', person.nationality),
    bank && renewName(bank, 'openBankProvinceName', 'administration1', bank.openBankProvince),
    // The dictionary of cities has the short codes.
    bank && renewName(bank, 'openBankCityName', 'administration2', bank.openBankCity?.slice(0, 6)),
    ...(customerTargetDtos ?? []).map(fillTargetNames),
  ]);
  return farmer;
}

async function fillTargetNames(target: CustomerTargetDto): Promise<void> {
  if (target.breedType) {
    await renewName(target, 'breedTypeName', 'coverStyle', target.breedType);
    await renewName(target, 'unitName', 'unitcode', target.unit);
  }
  for (const plot of target.plots) await renewName(plot, 'unitName', 'unitcodes', plot.unit);
}

/** Puts the name of a code into the record, which keeps its own where the dictionary has none. */
async function renewName<Field extends string>(
  record: { [field in Field]: string | null },
  field: Field,
  dictionary: keyof typeof DataDictionaryType,
  code: string | null | undefined,
): Promise<void> {
  const entries = await DataDictionaryType[dictionary].pickSoruceList().catch(() => []);
  record[field] = getChipDtoWithSourceList(code, entries).chipName || (record[field] ?? '');
}
