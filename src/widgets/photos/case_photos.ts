// The photos of a case, by type: those that the gateway has and those that are only on this phone.
// Every screen with photos of a proposal or a claim has one of these, and says what is its own.
import { CacheType } from '@/controller/cache/cache_manager';
import { underOverlay } from '@/controller/event/loading_event';
import { ImageDataModel } from '@/model/common/image_data_model';
import type { Result } from '@/model/common/query_dictionary_resp';
import type { ResponseMaterialDto } from '@/model/common/response_material_dto';
import type { Reading } from '@/services/api/report_failure';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { deleteThumbnails } from '@/services/common/picture_files';
import {
  namesByTime,
  PhonePhoto,
  type PhotoNames,
} from '@/services/workbench/offline/phone_photos';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { ChangeNotifier } from '@/utils/change_notifier';
import { LogUtil } from '@/utils/log_util';
import { storageMessage } from '@/utils/storage_full';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { readStored } from '@/widgets/editors/read_stored';
import type { DataModel } from './added_photos';
import type { PhotoArchive } from './photo_archive';
import { PhotoUpload } from './photo_upload';
import { UploadStatus } from './upload_status';

interface Options {
  /** The number of the proposal or claim that the photos belong to. */
  number: string;
  /** Without it the photos stay on this phone, as those of a proposal collected offline. */
  archive?: PhotoArchive;
  /** The dictionary of their types. */
  codeType?: 'MaterialType' | 'ImageType';
  /** Whether photos of a type may be added, removed and moved. */
  canEdit: (type: Result) => boolean;
  /** A screen that is only looked at leaves out what the gateway doesn't have yet. */
  isReadOnly?: boolean;
  /** Whether types without photos are left out, unless there are no photos at all. */
  hidesEmpty?: boolean;
  /** Whether new photos wait on the phone until the user uploads them; the user may change it. */
  isOffline?: boolean;
  /** Names a new photo of a group. */
  nameIn?: (group: ImageDataModel) => PhotoNames;
  /** Runs when a photo that was to be sent at once has arrived. */
  onSent?: () => void;
}

/** None when they can't be had. */
const loadTypes = (codeType: string, type: CacheType): Promise<Result[]> =>
  DataDictionaryService.queryByMoreCodeType([codeType], true, { type }).catch(() => []);

export class CasePhotos extends ChangeNotifier {
  /** One for each type, in the dictionary's order. */
  groups: ImageDataModel[] = [];
  /** Whether there is nothing to show since the types, or on a screen to look at the photos, failed. */
  hasFailed = false;
  isOffline: boolean;
  /** Whether taps select photos. */
  isBatch = false;
  /** The selected photos by type; the grid changes this very list. */
  selectList: ImageDataModel[] = [];
  readonly upload: PhotoUpload;
  /** Whether those of the gateway have come, and how many there were. */
  private hasFiled = false;
  private filedCount = 0;
  private hasLoaded = false;
  private loading?: Promise<void>;

  constructor(readonly options: Options) {
    super();
    this.isOffline = options.isOffline ?? true;
    this.upload = PhotoUpload.of(options.number);
  }

  /** The photos on the phone are there at once, however long the gateway takes. */
  load = (): Promise<void> => {
    this.loading = this.loadAll().then(() => {
      this.hasLoaded = true;
      this.notifyListeners();
    });
    return this.loading;
  };

  /** Whether photos may lie on this phone. */
  get usesPhone(): boolean {
    return !this.options.isReadOnly;
  }

  /** Whether those of the gateway couldn't be had, so that there may be more than are shown. */
  get isPartial(): boolean {
    return this.hasLoaded && !this.hasFiled && this.options.archive !== undefined;
  }

  /**
   * Whether those of the gateway are known; what couldn't be had is asked for again. Without types they have
   * no place, so that there must be none then.
   */
  async isComplete(): Promise<boolean> {
    if (!this.hasFiled || this.hasFailed) {
      await underOverlay(async () => {
        await this.loading;
        if (this.hasFailed) await this.load();
        if (!this.hasFiled) await this.loadFiled({ isStored: true });
      });
    }
    const isComplete = this.hasFiled && (!this.hasFailed || this.filedCount === 0);
    if (!isComplete && this.hasFailed) Alert('影像资料类型加载失败');
    return isComplete;
  }

  private async loadAll(): Promise<void> {
    const { codeType = 'MaterialType', archive, canEdit } = this.options;
    const types = await loadTypes(codeType, archive ? CacheType.online : CacheType.offline);
    this.groups = types.map((itemResult) =>
      ImageDataModel.with({ itemResult, canEdit: canEdit(itemResult), imageList: [] }),
    );
    this.hasFailed = types.length === 0;
    this.notifyListeners();
    await this.loadFiled({ local: this.usesPhone ? this.loadPhone() : undefined });
  }

  private async query(reading?: Reading): Promise<ResponseMaterialDto[] | null> {
    return (await this.options.archive?.query(reading).catch(() => null)) ?? null;
  }

  /**
   * Shows what the gateway has, some of which may still lie on the phone, too. Gives all of it; null when
   * that can't be had. A refusal is for the user to judge where all of them are saved next.
   */
  protected async loadFiled({
    local,
    isStored = false,
  }: {
    local?: Promise<void>;
    isStored?: boolean;
  } = {}): Promise<ResponseMaterialDto[] | null> {
    const { archive, isReadOnly, hidesEmpty } = this.options;
    const before = this.shownAsFiled;
    const filed = await (isStored ? readStored((unread) => this.query({ unread })) : this.query());
    await local;
    this.hasFiled = filed !== null;
    if (!filed) {
      // Who looks at a case mustn't take it for one without photos.
      this.hasFailed ||= isReadOnly === true && archive !== undefined;
      this.notifyListeners();
      return null;
    }
    this.filedCount = filed.length;
    await this.upload.settle(filed, archive!);
    // One that is known stays the same object, whose picture is there.
    const known = new Map(this.shownAsFiled.map((photo) => [photo.fileId, photo]));
    const most = archive!.mostShown ?? filed.length;
    const shown = filed
      .filter(({ fileId }, index) => index < most || known.has(fileId))
      .map((photo) => assign(known.get(photo.fileId) ?? photo, photo));
    // What was filed since the question isn't in the answer.
    const newer = this.photos.filter((photo) => !before.includes(photo));
    const photos = [...new Set([...shown, ...newer])];
    this.place((group) => photos.filter(({ typecode }) => typecode === group.typeCode));
    if (hidesEmpty && filed.length > 0) {
      this.groups = this.groups.filter(({ imageList }) => imageList!.length > 0);
      this.notifyListeners();
    }
    return filed;
  }

  protected get photos(): ResponseMaterialDto[] {
    return this.groups.flatMap(({ imageList }) => imageList!);
  }

  private get shownAsFiled(): ResponseMaterialDto[] {
    return this.photos.filter(({ fileId }) => fileId);
  }

  /** Shows what lies on the phone, also what other screens have added meanwhile. */
  async loadPhone(): Promise<void> {
    await this.upload.load().catch((error) => LogUtil.get().error(error));
    this.adoptUnknown();
    const photos = new Set([...this.shownAsFiled, ...this.upload.photos]);
    this.place((group) => [...photos].filter(({ typecode }) => typecode === group.typeCode));
  }

  /** A photo whose type is no more shows in the last group that can be changed. */
  private adoptUnknown(): void {
    const codes = new Set(this.groups.map(({ typeCode }) => typeCode));
    const last = this.groups.findLast(({ canEdit }) => canEdit);
    if (!last) return;
    for (const photo of this.upload.photos) {
      if (!codes.has(photo.typecode ?? '')) photo.typecode = last.typeCode;
    }
  }

  /** Keeps new photos on the phone, and sends them unless the user works offline. */
  add = async (added: DataModel[]): Promise<void> => {
    const { archive, nameIn = (group) => namesByTime(group.typeName), onSent } = this.options;
    const isSingle = !this.isOffline && archive !== undefined;
    const photos: PhonePhoto[] = [];
    await underOverlay(async () => {
      for (const { imageDataModel: group, file, ...position } of added) {
        const facts = { fileTypeCode: group.typeCode, ...position };
        try {
          const photo = await this.upload.add(file, facts, nameIn(group), { isSingle });
          photos.push(photo);
          group.imageList = [...new Set([...group.imageList!, photo])];
        } catch (error) {
          LogUtil.get().error('A photo was not kept', error);
          Alert(storageMessage(error, '照片保存失败，请重试'));
        }
        this.notifyListeners();
      }
    });
    if (!isSingle) return;
    for (const photo of photos) {
      if (await this.upload.send(photo, this.sending(true))) onSent?.();
      else Alert('影像资料上传失败!');
    }
  };

  /** Starts a run over all photos that wait, or stops it. */
  send = async (start: boolean, { showLoading = false } = {}): Promise<void> => {
    if (!start) return this.upload.stop();
    await this.upload.start(this.sending(showLoading));
    // There is a network again.
    if (!this.hasFiled) await this.loadFiled();
  };

  private sending(showLoading: boolean) {
    const names = new Map(this.groups.map((group) => [group.typeCode, group.typeName]));
    const typeName = (code: string | null) => names.get(code ?? '');
    return { archive: this.options.archive!, typeName, showLoading };
  }

  setOffline = (isOffline: boolean): void => {
    if (this.upload.status === UploadStatus.running) Alert('正在上传图片中，请稍后操作！');
    else this.isOffline = isOffline;
    this.notifyListeners();
  };

  /** What was selected stays selected until something is done with it. */
  toggleBatch = (): void => {
    this.isBatch = !this.isBatch;
    this.notifyListeners();
  };

  askToMove = (): void => {
    if (!this.hasSelection()) return;
    const counts = this.selectList.map(
      (entry) => `${entry.typeName}: ${entry.imageList!.length}张, `,
    );
    ShowDialogPage.showBatchDialog(counts.join(''), this.groups, this.move);
  };

  askToDelete = (): void => {
    if (!this.hasSelection()) return;
    const question = '删除后不可恢复，请确认是否继续删除？';
    ShowDialogPage.showCommonDialog(
      `已选影像类型资料数：${this.selected.length}\n${question}`,
      async () => {
        await this.delete(this.selected);
        this.endBatch();
      },
    );
  };

  private get selected(): ResponseMaterialDto[] {
    return this.selectList.flatMap(({ imageList }) => imageList ?? []);
  }

  private hasSelection(): boolean {
    if (this.selectList.length === 0) Alert('请先选择影像资料');
    return this.selectList.length > 0;
  }

  private endBatch(): void {
    this.selectList = [];
    this.isBatch = false;
    this.notifyListeners();
  }

  private move = async (code: string): Promise<void> => {
    const { local, filed, open } = await this.sort(this.selected);
    for (const photo of local) {
      const change = this.upload.changeType(photo, code);
      if (await isDone(change, '操作失败，请重试')) this.put([photo], code);
    }
    const isMoved =
      filed.length === 0 || (await this.options.archive!.move(filed, code).catch(() => false));
    if (isMoved) this.put(filed, code);
    // What nobody knows to be there, or moved, stays selected for another attempt.
    if (open.length > 0) return void Alert('操作失败，请重试');
    // A colleague may have deleted one of them, or only the answer was lost.
    if (!isMoved && !(await this.loadFiled())) return;
    this.endBatch();
  };

  /** Deletes photos wherever they are. Those on the phone go without a word. */
  delete = async (photos: ResponseMaterialDto[]): Promise<void> => {
    const { local, filed, open } = await this.sort(photos);
    for (const photo of local) {
      if (await isDone(this.upload.delete(photo), '删除失败')) this.take([photo]);
    }
    if (open.length > 0) Alert('删除失败');
    if (filed.length === 0) return;
    const answer = await this.deleteFiled(filed);
    if (answer === true) {
      for (const { fileId } of filed) deleteThumbnails(fileId!);
      this.options.archive!.onChanged?.();
    }
    // Without an answer the user has been told so.
    if (answer !== null) Alert(answer === true ? '删除成功' : answer || '删除失败');
  };

  private async deleteFiled(photos: ResponseMaterialDto[]): Promise<boolean | string | null> {
    const answer = await this.options.archive!.delete(photos, this.isBatch).catch(() => null);
    if (answer === true) {
      this.take(photos);
      return true;
    }
    // The answer may be lost, or that of an earlier attempt.
    const filed = await this.loadFiled();
    const left = photos.filter((photo) => filed?.some(({ fileId }) => fileId === photo.fileId));
    if (!filed || left.length === photos.length) return answer;
    return left.length === 0 || this.deleteFiled(left);
  }

  /**
   * Tells photos on the phone from those that the gateway has. Where the answer to their filing was lost,
   * it is asked; those that it doesn't tell of are open.
   */
  private async sort(photos: ResponseMaterialDto[]) {
    const isLocal = (photo: ResponseMaterialDto): photo is PhonePhoto =>
      photo instanceof PhonePhoto && !photo.fileId;
    const mayBeFiled = (photo: ResponseMaterialDto) =>
      isLocal(photo) && photo.storeId !== '' && this.options.archive !== undefined;
    const isKnown = !photos.some(mayBeFiled) || (await underOverlay(() => this.loadFiled()));
    const open = isKnown ? [] : photos.filter(mayBeFiled);
    const local = photos.filter(isLocal).filter((photo) => !open.includes(photo));
    return { local, filed: photos.filter((photo) => !isLocal(photo)), open };
  }

  private take(photos: ResponseMaterialDto[]): void {
    const without = (group: ImageDataModel) =>
      group.imageList!.filter((photo) => !photos.includes(photo));
    for (const entry of this.selectList) entry.imageList = without(entry);
    this.selectList = this.selectList.filter(({ imageList }) => imageList!.length > 0);
    this.place(without);
  }

  private put(photos: ResponseMaterialDto[], code: string): void {
    this.take(photos);
    for (const photo of photos) assign(photo, { typecode: code, fileTypeCode: code });
    this.place((group) =>
      group.typeCode === code ? [...group.imageList!, ...photos] : group.imageList!,
    );
  }

  private place(photosOf: (group: ImageDataModel) => ResponseMaterialDto[]): void {
    for (const group of this.groups) group.imageList = photosOf(group);
    this.notifyListeners();
  }
}

/** Whether the phone could do it; the user has been told otherwise. */
const isDone = (change: Promise<void>, failure: string) =>
  change.then(
    () => true,
    (error) => {
      Alert(storageMessage(error, failure));
      return false;
    },
  );
