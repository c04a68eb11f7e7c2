// The pickers behind most rows of a form: for one entry of a code list, for dates and for photos.
import { CommonTools } from '@/controller/event/common_tools';
import type { ChipDto } from '@/model/common/chip_dto';
import type { Result } from '@/model/common/query_dictionary_resp';
import type { AuditLevelList } from '@/model/workbench/claimTasks/claim_checking/audit_level_resp';
import {
  QueryUnderwriterLevelReq,
  type UnderwriterLevelList,
} from '@/model/workbench/policyTasks/query_underwriter_level';
import { documents } from '@/platform/folders';
import { accessState } from '@/platform/photos';
import { CommonFunctionUtil } from '@/services/common/common_function_util';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { ClaimCheckingService } from '@/services/workbench/claimTasks/claim_checking_service';
import { UnderwritingManagementService } from '@/services/workbench/policyTasks/underwriting_management_service';
import { showSheet } from '@/widgets/base/dialog';
import css from './cupertino_pick.module.css';
import { pickDateFormat, showCupertinoDatePicker } from './date_pick';
import { WatermarkPhotos } from './watermark_photos';
import { showWheelSheet } from './wheel_sheet';

export enum PickerType {
  /** Photos that show when and where they were taken. */
  watermark,
}

type PhotosCallback = (photos: File[]) => void;
type PositionCallback = (photo: File, lat: string, lng: string, directionangle: string) => void;

interface DictionaryOptions {
  /** The dictionary to choose from when no list is given. */
  codeType?: string;
  riskCode?: string;
  sourceList?: Result[];
  initCode?: string | null;
}

interface LevelOptions {
  businessNo?: string | null;
  flowId?: string | null;
  logNo?: string | null;
  /** The level to start at. */
  nodeNo?: string;
  /** "1" for the levels below the task, "2" for those above. */
  direction: '1' | '2';
}

interface ImageOptions {
  multipleFlag?: boolean;
  pickType?: PickerType;
  /** Gets a photo of the watermark camera in place of the callback. */
  latlngCallback?: PositionCallback;
}

export class CupertinoPick {
  static readonly pickDateFormat = pickDateFormat;
  static readonly showCupertinoDatePicker = showCupertinoDatePicker;

  /**
   * For a list of the gateway's own that isn't among `DataDictionaryType`, by its code type, or for
   * entries that came with a reply. Gives back the whole entry.
   */
  static async dropSingleSelect(
    callback: (chosen: Result) => void,
    { codeType = '', riskCode = '', sourceList = [], initCode }: DictionaryOptions,
  ): Promise<void> {
    const items =
      sourceList.length || !codeType
        ? sourceList
        : ((await DataDictionaryService.getDataDictionary(codeType, riskCode)) ?? []);
    await showWheelSheet(
      items.map(({ codecname }) => codecname),
      items.findLastIndex(({ codeCode }) => codeCode !== null && codeCode === initCode),
      (index) => callback(items[index]),
    );
  }

  /** For the level of underwriters that a task goes to. */
  static async dropIncludeSubordinatesSingleSelect(
    callback: (chosen: UnderwriterLevelList) => void,
    { businessNo, flowId, logNo, nodeNo, direction }: LevelOptions,
  ): Promise<void> {
    const levels = await UnderwritingManagementService.queryUnderwriterLevel(
      QueryUnderwriterLevelReq.with({
        businessNo: businessNo ?? '',
        flowId: flowId ?? '',
        logNo: logNo ?? '',
        queryFlag: direction,
      }),
    );
    if (!levels) return;
    await showWheelSheet(
      levels.map(({ nodeName }) => nodeName),
      levels.findLastIndex((level) => level.nodeNo === nodeNo),
      (index) => callback(levels[index]),
      css.lines,
    );
  }

  /** For a level of the approvers of claims. */
  static async dropAuditLevelSingleSelect(
    callback: (chosen: AuditLevelList) => void,
  ): Promise<void> {
    const levels = await ClaimCheckingService.queryAuditLevel();
    if (!levels) return;
    await showWheelSheet(
      levels.map(({ nodeName }) => nodeName),
      0,
      (index) => callback(levels[index]),
      css.lines,
    );
  }

  static selectInsitutionsWidget(
    callback: (chosen: [name: string, index: number]) => void,
    names: string[],
    initialIndex = 0,
  ): Promise<void> {
    return showWheelSheet(
      names,
      initialIndex,
      (index) => callback([names[index], index]),
      css.institutions,
    );
  }

  /** Asks for photos: taken now, or from an album. */
  static async pickImage(
    callback: PhotosCallback,
    { multipleFlag = false, pickType, latlngCallback }: ImageOptions = {},
  ): Promise<void> {
    const isWatermark = pickType === PickerType.watermark;
    // Asked before the tap: Safari opens its camera only while it handles that.
    const access = accessState('camera');
    const sources: Record<string, () => Promise<void>> = {
      拍照: () =>
        isWatermark
          ? CupertinoPick.pushToWatermarkCamera(callback, latlngCallback)
          : CommonFunctionUtil.camera(callback, access),
      手机相册: () =>
        CommonFunctionUtil.pickImageMulti(callback, { maxCount: multipleFlag ? 9 : 1 }),
      ...(isWatermark && { 水印相册: () => chooseWatermarkPhotos(callback) }),
      取消: async () => {},
    };
    const open = await showSheet<() => Promise<void>>(
      (close) => (
        <>
          <h2 hidden>添加照片</h2>
          {Object.entries(sources).map(([name, source]) => (
            <button key={name} type="button" onClick={() => close(source)}>
              {name}
            </button>
          ))}
        </>
      ),
      { className: css.sources },
    );
    await open?.();
  }

  static async pushToWatermarkCamera(
    callback: PhotosCallback,
    latlngCallback?: PositionCallback,
  ): Promise<void> {
    const taken = await WatermarkPhotos.take(CommonTools.offlineAddress ?? '');
    const photo = taken && (await documents.read(taken.path));
    if (!photo) return;
    if (latlngCallback) latlngCallback(photo, taken.lat, taken.lng, taken.directionangle);
    else callback([photo]);
  }
}

async function chooseWatermarkPhotos(callback: PhotosCallback): Promise<void> {
  const paths = await WatermarkPhotos.choose();
  const photos = await Promise.all(paths.map((path) => documents.read(path)));
  const found = photos.filter((photo) => photo !== null);
  if (found.length) callback(found);
}

export class OVKCupertinoPick {
  /** For choices that the screen has at hand. */
  static dropSingleSelect(
    callback: (chosen: ChipDto) => void,
    items: ChipDto[],
    { initCode }: { initCode?: string | null } = {},
  ): Promise<void> {
    return showWheelSheet(
      items.map(({ chipName }) => chipName),
      items.findLastIndex(({ chipCode }) => chipCode !== null && chipCode === initCode),
      (index) => callback(items[index]),
      css.lines,
    );
  }
}
