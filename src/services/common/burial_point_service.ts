import type { BurialPointModel } from '@/model/common/burial_point_model';
import { Api } from '../api/api';
import { inBackground, netUtils } from '../api/net_utils';

export class BurialPointService {
  static async saveCustomBurialPoint(model: BurialPointModel): Promise<boolean> {
    const reply = await netUtils.post(Api.BURIAL_POINT, model.toJson(), {
      ...inBackground,
      dealResponse: true,
    });
    return reply.rtnCode === '0000';
  }
}
