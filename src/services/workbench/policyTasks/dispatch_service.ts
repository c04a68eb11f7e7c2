import { CacheManager } from '@/controller/cache/cache_manager';
import { AgriculturalTreeRsp } from '@/model/common/agricultural_tree_rsp';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';

const treeLifeMs = 5 * 60_000;

export class DispatchService {
  /** An institution with everything below it. */
  static async queryAgriculturalTree(comCode: string): Promise<AgriculturalTreeRsp> {
    const cache = CacheManager.openCache();
    const key = `queryAgriculturalTree${comCode}`;
    const stored = await cache.getWithTime<string>(key, treeLifeMs);
    if (stored) return AgriculturalTreeRsp.fromJson(JSON.parse(stored));

    const tree = AgriculturalTreeRsp.fromJson(
      await netUtils.get(Api.AGRICULTURALTREE, { comCode }),
    );
    if (tree.code === '0000') cache.saveWithTime(key, JSON.stringify(tree));
    return tree;
  }
}
