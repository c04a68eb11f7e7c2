import type { BurialPointModel } from '@/model/common/burial_point_model';
import { Api } from '../api/api';
import { inBackground, netUtils } from '../api/net_utils';

export class BurialPointService {
  static async saveCustomBurialPoint(model: BurialPointModel): Promise<boolean> {
    const { data } = await netUtils.post(Api.BURIAL_POINT, model, inBackground);
    return data?.rtnCode === '0000';
  }
}
