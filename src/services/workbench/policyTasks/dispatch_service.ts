import { CacheManager } from '@/controller/cache/cache_manager';
import { AgriculturalTreeRsp } from '@/model/common/agricultural_tree_rsp';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';
import { minuteMs, storedAnswer } from '../../common/stored_answer';

export class DispatchService {
  /** An institution with everything below it. */
  static async queryAgriculturalTree(comCode: string): Promise<AgriculturalTreeRsp> {
    const tree = await storedAnswer(
      `queryAgriculturalTree${comCode}`,
      (options) => netUtils.get(Api.AGRICULTURALTREE, { comCode }, options),
      {
        cache: CacheManager.openCache(),
        ages: [5 * minuteMs],
        isKept: ({ code }) => code === '0000',
      },
    );
    return AgriculturalTreeRsp.fromJson(tree);
  }
}
