import { LocationDataModel } from '@/model/common/location_data_model';
import { askForPosition, findPosition } from '@/platform/position';
import { LogUtil } from '@/utils/log_util';

/** Where the phone is at this moment. */
export class AmapLocation {
  /** The position without an address, so that nobody waits for one; null when it isn't found soon. */
  async getLoction(): Promise<LocationDataModel | null> {
    await askForPosition();
    const position = await findPosition(100, 8000);
    LogUtil.get().info('定位结果：', position);
    return position && LocationDataModel.fromJson(position);
  }
}
