// The watermark camera: a live view with the facts of the place, and the review of a picture.
import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import type { ImageModel } from '@/model/common/image_model';
import { LocationDataModel } from '@/model/common/location_data_model';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { onResume } from '@/platform/application';
import { type Camera, type Choice, listCameras } from '@/platform/camera';
import { followAcceleration, followCompass, screenTurns } from '@/platform/motion';
import { accessState } from '@/platform/photos';
import { askForPosition } from '@/platform/position';
import { setStatusBar } from '@/platform/status_bar';
import { ScreenState } from '@/provider/screen_state';
import { AlbumService } from '@/services/common/album_service';
import { type Fix, LocationManager } from '@/services/common/location_manager';
import { Alert } from '@/utils/alert';
import { DateFormat, DateUtil } from '@/utils/date_util';
import { LogUtil } from '@/utils/log_util';
import { ObjectUtil } from '@/utils/object_util';
import { storageMessage } from '@/utils/storage_full';
import { Subscriptions } from '@/utils/subscriptions';
import { CameraHelper, clamp } from './camera_helper';
import {
  calculateAzimuth,
  type Orientation,
  orientationOf,
  quarterTurns,
} from './camera_orientation';
import { putIntoAlbum } from './put_into_album';
import {
  openAlbum,
  type WatermarkCameraParameters,
  WatermarkCameraSelectType,
} from './watermark_camera';
import { stampPhoto } from './watermark_image';

/** How far the phone may be from the place that is photographed, in metres. */
const reach = 500;
const focusMarkMs = 1500;

interface Point {
  x: number;
  y: number;
}

/** The picture under review, on which the camera's view stands still, with what was known then. */
interface Shot {
  /** The photo with its watermark, made while the user looks at it; null when that failed. */
  stamped?: Promise<Blob | null>;
  /** The clockwise quarter turns that put it upright. */
  turns: number;
  location: LocationDataModel | null;
  /** To the minute. */
  time: string;
  /** Where the camera looked, in degrees. */
  angle: string;
}

export class WatermarkCameraPageState extends ScreenState {
  camera: Camera | null = null;
  /** None while the camera is live. */
  shot: Shot | null = null;
  /** The newest photo of the album. */
  lastPhoto: ResponseMaterialDto | null = null;
  /** Where the user has tapped to focus, shown for a moment. */
  focusPoint: Point | null = null;

  private location: LocationDataModel | null = null;
  private timeText = '';
  private readonly subscriptions = new Subscriptions();
  private isClosed = false;
  /** While the camera starts or a photo is saved, no second tap does anything. */
  private isBusy = false;
  private zoom = 1;
  private zoomAtStart = 1;
  private focusTimer?: ReturnType<typeof setTimeout>;
  /** Unknown on iPhones. */
  private orientation?: Orientation;
  private direction: number | null = null;
  private stamping?: Promise<unknown>;
  /** Fixes in a row without a position. */
  private lostFixes = 0;

  get parameters(): WatermarkCameraParameters {
    return this.route.map;
  }

  get selectType(): WatermarkCameraSelectType {
    const { selectType } = this.route.map as { selectType?: WatermarkCameraSelectType };
    return selectType ?? WatermarkCameraSelectType.selectUpload;
  }

  override initState(): void {
    this.subscriptions.add(setStatusBar('#000000'));
    this.subscriptions.add(
      followAcceleration((acceleration) => {
        this.orientation = orientationOf(acceleration) ?? this.orientation;
      }),
    );
    this.subscriptions.add(
      followCompass((north, up) => {
        this.direction = calculateAzimuth(up, north);
      }),
    );
    this.subscriptions.add(onResume(() => this.resume()));
    this.readLastPhoto();
    this.start();
  }

  override dispose(): void {
    this.isClosed = true;
    this.subscriptions.cancel();
    clearTimeout(this.focusTimer);
    this.camera?.release();
    // Another screen may follow the phone by now.
    if (LocationManager.listener !== this.onFix) return;
    LocationManager.listener = null;
    LocationManager.stopLocation();
  }

  private async start(): Promise<void> {
    if (!(await askForPosition().catch(() => false))) {
      Alert('定位权限被拒绝，无法使用水印相机功能');
      return;
    }
    if (this.isClosed) return;
    LocationManager.listener = this.onFix;
    LocationManager.startLocation().catch(() => Alert('定位服务启动失败'));
    if ((await listCameras()).length === 0) Alert('设备没有可用的相机');
    else if (!(await this.startCamera({ facingMode: 'environment' }))) {
      const isRefused = (await accessState('camera')) === 'denied';
      this.tell(isRefused ? '无法访问相机，请在设置中打开相机权限' : '相机初始化失败');
    }
  }

  private async startCamera(choice: Choice): Promise<boolean> {
    this.isBusy = true;
    const isWanted = () => !this.isClosed;
    const camera = await CameraHelper.createControllerWithFallback(choice, isWanted);
    this.isBusy = false;
    if (!camera) return false;
    this.camera = camera;
    this.zoom = 1;
    camera.onChange(() => this.setState());
    this.setState();
    return true;
  }

  /** Another application may have taken the camera meanwhile. */
  private async resume(): Promise<void> {
    const { camera, isBusy } = this;
    if (!camera || isBusy || this.shot) return;
    if (camera.isRunning) await camera.resume().catch((error) => LogUtil.get().warning(error));
    else await this.exchangeCamera({ deviceId: camera.id });
  }

  readonly onSwitchCameraPressed = async () => {
    const { camera, isBusy } = this;
    if (!camera || isBusy) return;
    this.isBusy = true;
    if (!(await this.exchangeCamera(await otherCamera(camera)))) this.tell('切换相机失败，请重试');
  };

  /** The camera before stays known, so that a failed exchange can be tried again. */
  private exchangeCamera(choice: Choice): Promise<boolean> {
    this.camera?.release();
    this.setState();
    return this.startCamera(choice);
  }

  /** Tells the user something, as long as this screen is there to read it on. */
  private tell(message: string): void {
    if (!this.isClosed) Alert(message);
  }

  // The place

  private readonly onFix = (fix: Fix): void => {
    const isFound = Boolean(fix.longitude && fix.latitude);
    this.lostFixes = isFound ? 0 : this.lostFixes + 1;
    // The first one also comes when the phone wakes up, and is followed by a position.
    if (this.lostFixes === 2) Alert('获取地址失败');
    if (isFound) this.warnOfDistance(fix);
    this.location = LocationDataModel.fromJson(fix);
    this.timeText = now();
    if (this.shot && isFound) this.completePlace(this.shot, this.location);
    this.setState();
  };

  /** A photo keeps its place. What wasn't known of it may still come while the phone is there. */
  private completePlace(shot: Shot, found: LocationDataModel): void {
    const { location } = shot;
    if (location?.latitude) {
      const { latitude, longitude, address } = location;
      if (address || !found.address || isFar(latitude, longitude, found)) return;
      shot.location = LocationDataModel.with({ ...location, address: found.address });
    } else shot.location = found;
    this.stamp(shot);
  }

  private warnOfDistance(fix: Fix): void {
    const { lat, lng } = this.parameters;
    if (lat && lng && isFar(lat, lng, fix)) Alert('您选择的地点与您的位置超过500米');
  }

  private get hasValidLocation(): boolean {
    const { lat, lng } = this.parameters;
    return Boolean((lat && lng) || (this.location?.latitude && this.location.longitude));
  }

  /** What the user sees of the place: the one that is to be photographed, if there is one. */
  get placeLines(): string[] {
    const { location, time } = this.shot ?? { location: this.location, time: this.timeText };
    if (!location) return [];
    const { lng, lat, name } = this.parameters;
    const address = this.addressOf(location);
    return [
      `经度:${lng ?? location.longitude}`,
      `纬度:${lat ?? location.latitude}`,
      ...(address ? [`拍摄地址:${name ?? address}`] : []),
      `拍摄时间:${time}`,
    ];
  }

  private addressOf(location: LocationDataModel | null): string {
    return location?.address || this.parameters.address || '';
  }

  // The live view

  readonly onScaleStart = () => {
    this.zoomAtStart = this.zoom;
  };

  /** Half as fast as the fingers, which makes it easy to aim. */
  readonly onScaleUpdate = (scale: number) => {
    if (!this.camera || this.shot) return;
    const zoom = this.zoomAtStart * (1 + (scale - 1) * 0.5);
    this.setZoom(clamp(zoom, ...this.camera.zoomLimits));
  };

  private setZoom(zoom: number): void {
    this.zoom = zoom;
    if (this.camera) CameraHelper.safeSetCameraSettings(this.camera, zoom);
  }

  readonly setFocusPoint = (point: Point, size: { width: number; height: number }) => {
    if (!this.camera) return;
    CameraHelper.safeSetFocusAndExposurePoint(this.camera, point, size);
    this.showFocus(point);
    clearTimeout(this.focusTimer);
    this.focusTimer = setTimeout(() => this.showFocus(null), focusMarkMs);
  };

  private showFocus(point: Point | null): void {
    this.focusPoint = point;
    this.setState();
  }

  readonly onCaptureButtonPressed = () => {
    const { camera, isBusy } = this;
    if (!camera || isBusy || this.shot) return;
    if (!this.hasValidLocation) {
      Alert('正在获取位置信息，请稍后再试或检查定位权限设置');
      return;
    }
    const picture = CameraHelper.safeTakePicture(camera);
    if (!picture) {
      Alert('拍照失败，请重试');
      return;
    }
    // A view that has turned with the phone is upright already.
    const turned = screenTurns();
    const orientation = (((this.orientation ?? turned) + 4 - turned) % 4) as Orientation;
    this.shot = {
      turns: quarterTurns(orientation, camera.lens),
      location: this.location,
      time: now(),
      angle: (this.direction ?? 0).toFixed(1),
    };
    this.stamp(this.shot, picture);
    this.setState();
  };

  // The review

  readonly onReturnToCamera = () => {
    this.shot = null;
    this.setState();
    this.resume();
  };

  readonly saveWatermarkedImage = async () => {
    const { shot } = this;
    if (!shot || this.isBusy) return;
    this.isBusy = true;
    showLoading();
    try {
      await this.save(shot);
    } catch (error) {
      LogUtil.get().error(`保存水印图片失败: ${error}`);
      this.tell(`保存失败: ${storageMessage(error, '请重试')}`);
    } finally {
      this.isBusy = false;
      closeLoading();
      this.resume();
    }
  };

  private stamp(shot: Shot, picture?: VideoFrame): Promise<Blob | null> {
    const { turns, location, time } = shot;
    const address = this.addressOf(location);
    const before = this.stamping;
    const stamp = async () => {
      // One photograph at a time is in memory.
      await before;
      if (this.shot !== shot) {
        picture?.close();
        return null;
      }
      const user = await AuthService.getUserInfo();
      const facts = { location, address, time, user };
      return stampPhoto(picture ?? this.camera!.picture(), turns, facts);
    };
    shot.stamped = stamp().catch((error) => {
      LogUtil.get().error(`绘制水印图片失败: ${error}`);
      return null;
    });
    this.stamping = shot.stamped;
    return shot.stamped;
  }

  private async save(shot: Shot): Promise<void> {
    const picture = await (shot.stamped ?? this.stamp(shot));
    if (!picture) {
      shot.stamped = undefined;
      this.tell('生成水印图片失败');
      return;
    }
    const kept = await putIntoAlbum(
      picture,
      { ...shot, aspectRatio: this.camera?.aspectRatio },
      this,
    );
    if (!kept) return;
    this.setZoom(1);
    this.shot = null;
    this.showLastPhoto(kept.stored);
    // A session that ended meanwhile has closed this screen.
    if (kept.result && navigator.top === this.route) RouterUtil.pop(kept.result);
  }

  // The album

  private async readLastPhoto(): Promise<void> {
    try {
      const { usercode } = await AuthService.getUserInfo();
      const [newest] = await AlbumService.query(usercode ?? '', { count: 1 });
      this.showLastPhoto(newest);
    } catch (error) {
      LogUtil.get().error(`获取本地图片失败: ${error}`);
    }
  }

  private showLastPhoto(photo: ImageModel | undefined): void {
    const filePath = photo?.fileAbsolutePath;
    if (filePath === this.lastPhoto?.filePath) return;
    this.lastPhoto = filePath ? ResponseMaterialDto.with({ filePath }) : null;
    this.setState();
  }

  readonly onImagePreviewPressed = async () => {
    await openAlbum();
    await this.readLastPhoto();
  };
}

function isFar(lat: string, lng: string | null, { latitude, longitude }: Fix | LocationDataModel) {
  const places = [lat, lng, latitude, longitude].map(Number) as [number, number, number, number];
  return ObjectUtil.getDistance(...places) > reach;
}

const now = () => DateUtil.getNowDateStr(DateFormat.YEAR_MONTH_DAY_HOUR_MINUTE);

/** The other side's camera; on devices that don't know sides, the next one. */
async function otherCamera({ lens, id }: Camera): Promise<Choice> {
  if (lens !== 'external') return { facingMode: lens === 'back' ? 'user' : 'environment' };
  const ids = (await listCameras()).map(({ deviceId }) => deviceId);
  return { deviceId: ids[(ids.indexOf(id ?? '') + 1) % ids.length] };
}
