// Temporary records: what is noted of a proposal before it is one.
import type { CacheType } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import {
  TemporaryList,
  type TemporaryListReq,
} from '@/model/workbench/claimTasks/temporary/temporary_list';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { withQuery } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askPage } from '../../api/ask_gateway';
import { inBackground, netUtils } from '../../api/net_utils';
import { noResult, type Reading, reportFailure } from '../../api/report_failure';
import { minuteMs, storedAnswer } from '../../common/stored_answer';

export class TemporaryService {
  /** The number of the saved record; the empty text after a refusal, null when nobody knows. */
  static async save(record: TemporarySaveReq): Promise<string | null> {
    LogUtil.get().info(`暂存单保存请求信息：${printable(record)}`);
    const { data } = await netUtils.post(Api.TEMPORARY_SAVE, record);
    LogUtil.get().info(`保存暂存单的返回信息：${printable(data)}`);
    const isSaved = data?.rtnCode === '0000';
    const number = isSaved && (data.reservationNo || record.reservationNo);
    if (number) return number;
    if (data && !isSaved) Alert(data.rtnMsg);
    else reportFailure(Api.TEMPORARY_SAVE, isSaved ? noResult : null);
    return data && !isSaved ? '' : null;
  }

  /** A page of the records of the user's institution; null, after a message, when it is refused. */
  static async getTemporaryList(
    query: TemporaryListReq,
    reading?: Reading,
  ): Promise<TemporaryList | null> {
    query.comCode = (await AuthService.getUserInfo()).comCode;
    return askPage(
      TemporaryList,
      '查询暂存单列表',
      Api.TEMPORARY_LIST,
      query,
      ({ certificateOfCertificateSmallVoList: rows }) => rows,
      {
        asked: `查询暂存单列表信息：${printable(query)}`,
        answered: '查询暂存单列表的返回信息：',
        ...reading,
      },
    );
  }

  /** Tells whether the record is gone. */
  static async delete(reservationNo: string): Promise<boolean> {
    LogUtil.get().info(`删除暂存单请求信息：${reservationNo}`);
    const { usercode } = await AuthService.getUserInfo();
    const { data } = await netUtils.post(Api.TEMPORARY_DELETE, {
      proposalDeleteReqDtoList: [{ proposalno: reservationNo, usercode }],
    });
    LogUtil.get().info(`删除暂存单的返回信息：${printable(data)}`);
    const isDeleted = data?.rtnCode === '0000';
    if (data) Alert(isDeleted ? '删除成功' : data.rtnMsg);
    else reportFailure(Api.TEMPORARY_DELETE);
    return isDeleted;
  }

  /** The core system's code of an area; null when it isn't known. */
  static checkAdministrative(
    code: string,
    type: CacheType.online | CacheType.offline,
    options?: typeof inBackground,
  ): Promise<string | null> {
    const ask = async () => {
      LogUtil.get().info(`GIS行政区划与核心行政区划映射入参：${code}`);
      const url = withQuery(Api.CHECK_ADMINIST, { administrative: code });
      const { data } = await netUtils.post(url, {}, options);
      LogUtil.get().info(`GIS行政区划与核心行政区划映射反参：${printable(data)}`);
      if (data?.rtnCode === '0000') return data.rtnMsg as string;
      if (data && options !== inBackground) Alert(data.rtnMsg);
      return null;
    };
    return storedAnswer(`administrative=${code}`, ask, { type, ages: [5 * minuteMs] });
  }
}
