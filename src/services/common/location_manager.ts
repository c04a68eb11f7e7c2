// Where the phone is, for as long as a screen needs to know.
import { GetLocationReq, type GetLocationResp } from '@/model/common/get_location_resp';
import { LocationDataModel } from '@/model/common/location_data_model';
import { askForPosition, followPosition, type Position } from '@/platform/position';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { ObjectUtil } from '@/utils/object_util';
import { StringExt } from '@/utils/string_ext';
import { LocationService } from './location_service';

/** A position with its address as far as it is known; empty while the phone can't be located. */
export type Fix = Partial<
  Record<
    'longitude' | 'latitude' | 'adCode' | 'province' | 'city' | 'district' | 'street' | 'address',
    string
  >
>;

/** A place whose address was asked for; without an answer yet, or with it. */
interface Place {
  position: Position;
  address?: GetLocationResp;
}

const intervalMs = 3000;
/** How far around a place its address is used, in metres. */
const reach = 50;

export class LocationManager {
  /** Gets every fix: at once with the position alone, and again when its address is known. */
  static listener: ((fix: Fix) => void) | null = null;
  /** The newest fix with a position while the location runs. */
  static latestFix: LocationDataModel | null = null;

  private static isWanted = false;
  private static end: (() => void) | null = null;
  private static position: Position | null = null;
  private static place: Place | null = null;

  static async startLocation(): Promise<void> {
    LocationManager.isWanted = true;
    if (!(await askForPosition())) {
      Alert('需要定位权限!');
      return;
    }
    // The screen may have closed before the user answered.
    if (!LocationManager.isWanted || LocationManager.end) return;
    LocationManager.end = followPosition(intervalMs, (position) =>
      LocationManager.onPosition(position),
    );
  }

  /** The listener stays. */
  static stopLocation(): void {
    LocationManager.isWanted = false;
    LocationManager.end?.();
    LocationManager.end = null;
    LocationManager.position = null;
    LocationManager.latestFix = null;
  }

  private static onPosition(position: Position | null): void {
    LocationManager.position = position;
    if (position && navigator.onLine && !isAt(LocationManager.place, position))
      LocationManager.askForAddress(position);
    LocationManager.tell();
  }

  private static async askForAddress(position: Position): Promise<void> {
    const place: Place = { position };
    LocationManager.place = place;
    const request = GetLocationReq.with({ location: textOf(position) });
    const address = await LocationService.getLocationService(request, {
      reportErrors: false,
    }).catch(() => null);
    // Another place may have been asked for since.
    if (LocationManager.place !== place) return;
    LocationManager.place = address && { position, address };
    if (address && LocationManager.position) LocationManager.tell();
  }

  private static tell(): void {
    const fix = fixOf(LocationManager.position, LocationManager.place);
    // The street is left to those who get the fix itself.
    LocationManager.latestFix =
      LocationManager.position && LocationDataModel.fromJson({ ...fix, street: '' });
    LocationManager.listener?.(fix);
    LogUtil.get().info('定位结果：', fix);
  }
}

const isAt = (place: Place | null, { latitude, longitude }: Position): place is Place =>
  place !== null &&
  ObjectUtil.getDistance(place.position.latitude, place.position.longitude, latitude, longitude) <
    reach;

function fixOf(position: Position | null, place: Place | null): Fix {
  if (!position) return {};
  const known = isAt(place, position) ? place.address : undefined;
  return {
    longitude: String(position.longitude),
    latitude: String(position.latitude),
    adCode: known?.adcode ?? '',
    province: known?.province ?? '',
    city: known?.city ?? '',
    district: known?.district ?? '',
    street: known?.street ?? '',
    address: known?.formattedAddress ?? '',
  };
}

/** As the gateway takes it. */
const textOf = ({ longitude, latitude }: Position) =>
  `${StringExt.getDecimal(String(longitude))},${StringExt.getDecimal(String(latitude))}`;
