import { RouterUtil } from '@/controller/router/router_util';
import type { ChipDto } from '@/model/common/chip_dto';
import type { Content } from '@/model/workbench/policyTasks/customer/customers_resp_page';
import { QueryCustomerReq } from '@/model/workbench/policyTasks/customer/query_customer_req';
import { ScreenState } from '@/provider/screen_state';
import {
  DataDictionaryType,
  getChipDtoWithSourceList,
} from '@/services/common/data_dictionary_type';
import { CustomerQueryService } from '@/services/workbench/policyTasks/customer_query_service';
import { assign } from '@/utils/assign';
import { StringExt } from '@/utils/string_ext';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { RecordFields } from '@/widgets/pickers/record_fields';

const pageSize = 20;

export class QueryCustomersPageState extends ScreenState {
  readonly criteria = { customerName: '', identityType: '', typeName: '', identifyNumber: '' };
  readonly fields = new RecordFields(
    () => this.criteria,
    () => this.setState(),
  );
  chosen: Content | null = null;
  readonly list = new PagedRows({
    search: () => this.query,
    fetch: (page, query) => this.load(page, query),
    pageSize,
    // The first page never ends the list.
    isLast: ({ rows }, isFirst) => !isFirst && rows.length < pageSize,
    loadsAtOnce: false,
  });
  /** What the gateway calls the first page, which is asked for as 0. */
  private firstPage = 0;
  private certificateTypes: ChipDto[] = [];

  private async load(page: number, query: QueryCustomerReq) {
    // Somebody who may no longer be on the screen must not be given back.
    if (page === 0) this.choose(null);
    const pageNo = page === 0 ? 0 : this.firstPage + page;
    const [{ content, pageNum }, types] = await Promise.all([
      CustomerQueryService.queryCustomers(assign(query, { pageNo })),
      DataDictionaryType.identityType.pickSoruceList().catch(() => this.certificateTypes),
    ]);
    if (page === 0) this.firstPage = pageNum ?? 0;
    this.certificateTypes = types;
    return { rows: content ?? [] };
  }

  private get query(): QueryCustomerReq {
    const { customerName, identityType, identifyNumber } = this.criteria;
    return QueryCustomerReq.with({
      customerName,
      identifyNumber,
      identityType,
      pageSize,
      inceptionDate: decodeURIComponent(this.route.text),
    });
  }

  choose = (customer: Content | null): void => {
    this.chosen = customer;
    this.setState();
  };

  /** A customer in one line. */
  textOf({ customerMainReqDto: main }: Content): string {
    const type = getChipDtoWithSourceList(main?.certificateType, this.certificateTypes);
    const number = StringExt.certificateNumberForDesensitization(main?.certificateNumber);
    return [main?.customerCName, type.chipName, number].join('-');
  }

  confirm(): void {
    RouterUtil.pop(this.chosen ?? undefined);
  }
}
