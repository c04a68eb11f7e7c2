import { HomeInformationDto } from '@/model/home/home_information_dto';
import { entriesOf } from '@/model/json_record';
import { DateUtil } from '@/utils/date_util';
import { safeStr } from '@/utils/json_analytic';
import { LogUtil } from '@/utils/log_util';
import { Api } from '../api/api';
import { inBackground, netUtils } from '../api/net_utils';

export class HomeService {
  /** One page of the notices that are published today; pages count from 0. */
  static async queryHomeInformation(pageNo: number): Promise<HomeInformationDto[]> {
    const request = {
      nowDate: `${DateUtil.getNowDateStr()} 23:59:59`,
      pageNo,
      pageSize: 20,
      sendDestination: 'APP',
      sendStatus: '1',
      systemCode: 'Agriculture',
    };
    const { data } = await netUtils.post(Api.HOME_INFORMATION, request, { showLoading: false });
    LogUtil.get().info(`请求URL首页资讯服务:${Api.HOME_INFORMATION}`);
    return entriesOf(data?.result?.content)
      .map((notice) => HomeInformationDto.fromJson(notice))
      .filter(({ sendStatus }) => sendStatus === '1');
  }

  /** The name of a notice's operator; empty when the gateway gives none. */
  static async queryHomeInformationDetail(id: string): Promise<string> {
    const url = `${Api.HOME_INFORMATION_DETAIL}/${id}`;
    const reply = await netUtils.get(url, undefined, inBackground);
    return reply.rtnCode === '0000' ? safeStr(reply.data?.[0]?.operatorName) : '';
  }
}
