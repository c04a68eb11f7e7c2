import { recordOf } from '@/model/json_record';
import { CustomersRespPage } from '@/model/workbench/policyTasks/customer/customers_resp_page';
import type { QueryCustomerReq } from '@/model/workbench/policyTasks/customer/query_customer_req';
import { parseJson } from '@/platform/http';
import { EncryptUtils } from '@/utils/encrypt_utils';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';

export class CustomerQueryService {
  /**
   * Searches the insurer's customer master, encrypted both ways. A page that can't be had has no
   * `content`.
   */
  static async queryCustomers(
    request: QueryCustomerReq,
    { showloading = false } = {},
  ): Promise<CustomersRespPage> {
    const body = { data: EncryptUtils.aesEncrypt(JSON.stringify(request)) };
    const { data: reply } = await netUtils.post(Api.QUERY_CUSTOMERS, body, {
      showLoading: showloading,
    });
    return (
      (reply?.rtnCode === '0000' && reply.data && readPage(reply.data)) ||
      CustomersRespPage.with({ pageNum: 1, pageSize: 10 })
    );
  }
}

/** Reads nothing but an object. */
const pages = recordOf(() => CustomersRespPage);

function readPage(cipherText: string): CustomersRespPage | null {
  try {
    return pages.read(parseJson(EncryptUtils.aesDecrypt(cipherText)));
  } catch {
    return null;
  }
}
