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
    fetch: (page) => this.load(page),
    pageSize,
    // The first page never ends the list.
    isLast: ({ rows, page }) => page > 0 && rows.length < pageSize,
    loadsAtOnce: false,
  });
  /** What the rows were found by, whatever has been typed since. */
  private query = new QueryCustomerReq();
  /** What the gateway calls the first page, which is asked for as 0. */
  private firstPage = 0;
  private certificateTypes: ChipDto[] = [];

  private async load(page: number) {
    if (page === 0) this.startQuery();
    const pageNo = page === 0 ? 0 : this.firstPage + page;
    const [{ content, pageNum }, types] = await Promise.all([
      CustomerQueryService.queryCustomers(Object.assign(this.query, { pageNo })),
      DataDictionaryType.identityType.pickSoruceList().catch(() => this.certificateTypes),
    ]);
    if (page === 0) this.firstPage = pageNum ?? 0;
    this.certificateTypes = types;
    return { rows: content ?? [], page };
  }

  private startQuery(): void {
    const { customerName, identityType, identifyNumber } = this.criteria;
    this.query = QueryCustomerReq.with({
      customerName,
      identifyNumber,
      identityType,
      pageSize,
      inceptionDate: decodeURIComponent(this.route.text),
    });
    // Somebody who may no longer be on the screen must not be given back.
    this.choose(null);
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
