// The way of a case's photos from this phone to the gateway: each is uploaded, all are filed in one
// call, and only then they leave the phone.
//
// There is one for each case in the whole application, until the user signs out. It goes on when its
// screen closes, and the next screen of the case finds it at work.
import { AuthService } from '@/controller/session/auth_service';
import type { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { documents } from '@/platform/folders';
import { CommonFunctionUtil } from '@/services/common/common_function_util';
import {
  type PhonePhoto,
  PhonePhotos,
  type PhotoFacts,
  type PhotoNames,
} from '@/services/workbench/offline/phone_photos';
import { assign } from '@/utils/assign';
import { fileToBase64 } from '@/utils/base64';
import { ChangeNotifier } from '@/utils/change_notifier';
import { LogUtil } from '@/utils/log_util';
import { renumberEntries } from '../editors/kept_entries';
import { readStored } from '../editors/read_stored';
import type { PhotoArchive } from './photo_archive';
import { UploadStatus } from './upload_status';

/** How long the result of a run is shown. */
const resultMs = 2000;

interface Options {
  archive: PhotoArchive;
  /** The name of a type; a photo whose type has none stays on the phone. */
  typeName: (code: string | null) => string | undefined;
  busType?: string;
  showLoading?: boolean;
}

const uploads = new Map<string, PhotoUpload>();

export class PhotoUpload extends ChangeNotifier {
  static of(number: string): PhotoUpload {
    const upload = uploads.get(number) ?? new PhotoUpload(number);
    uploads.set(number, upload);
    return upload;
  }

  /**
   * Runs a save that may give a case another number, and hands what waits on to it. Meanwhile
   * nothing is filed under the old one.
   */
  static async renumber(
    number: string | null,
    save: () => Promise<string | null>,
  ): Promise<string | null> {
    const upload = uploads.get(number ?? '');
    if (upload?.run) upload.stop();
    await upload?.run;
    const saved = await save();
    if (number && saved && saved !== number) {
      uploads.delete(number);
      const waiting = [
        new PhonePhotos(number).renumber(saved),
        // What was done on the map and isn't saved may have cost a walk around a field.
        renumberEntries('map', number, saved),
      ];
      await Promise.all(waiting).catch((error) => LogUtil.get().error(error));
    }
    return saved;
  }

  /** What isn't filed yet. */
  photos: PhonePhoto[] = [];
  status = UploadStatus.idle;
  /** What the present run has uploaded, and what it could not. */
  successList: PhonePhoto[] = [];
  failList: PhonePhoto[] = [];
  /** What the present run has dealt with, also photos that it left out. */
  private readonly done = new Set<PhonePhoto>();
  /** What is sent right after it was taken, beside the runs. */
  private readonly single = new Set<PhonePhoto>();
  /** What is under way, also when nobody looks at it. */
  run?: Promise<void>;
  private reset?: ReturnType<typeof setTimeout>;
  private readonly phone: PhonePhotos;
  private readonly session = AuthService.session;

  private constructor(number: string) {
    super();
    this.phone = new PhonePhotos(number);
  }

  /** What the run has to upload; between runs, what waits. */
  get totalCount(): number {
    if (this.status === UploadStatus.idle) return this.waiting.length;
    const left = this.waiting.filter((photo) => !this.done.has(photo));
    return this.successList.length + this.failList.length + left.length;
  }

  private get waiting(): PhonePhoto[] {
    return this.photos.filter((photo) => !photo.fileId && !this.single.has(photo));
  }

  /** Reads what lies on the phone. A photo that is known stays the same object. */
  async load(): Promise<void> {
    const before = new Set(this.photos);
    const rows = await this.phone.list();
    const known = new Map(this.photos.map((photo) => [photo.fileName, photo]));
    const listed = new Set(rows.map((photo) => known.get(photo.fileName) ?? photo));
    // What was taken meanwhile may not be listed.
    for (const photo of this.photos) if (!before.has(photo)) listed.add(photo);
    this.photos = [...listed];
    this.notifyListeners();
  }

  /** Keeps a new photo on the phone, for a run or for `send`. */
  async add(
    file: Blob,
    facts: PhotoFacts,
    names: PhotoNames,
    { isSingle = false } = {},
  ): Promise<PhonePhoto> {
    const photo = await this.phone.add(file, facts, names);
    this.photos = [...this.photos, photo];
    if (isSingle) this.single.add(photo);
    this.notifyListeners();
    return photo;
  }

  async changeType(photo: PhonePhoto, code: string): Promise<void> {
    await this.phone.changeType(photo, code);
    assign(photo, { typecode: code, fileTypeCode: code });
  }

  async delete(photo: PhonePhoto): Promise<void> {
    await this.phone.delete(photo);
    this.photos = this.photos.filter((other) => other !== photo);
    this.notifyListeners();
  }

  /** Sends all that waits; ends when that is done, or stopped. A run that goes on is joined. */
  start(options: Options): Promise<void> {
    if (this.status !== UploadStatus.running) {
      this.status = UploadStatus.running;
      this.clearResult();
    }
    this.run ??= this.sendAll(options).finally(() => {
      this.run = undefined;
    });
    return this.run;
  }

  /** The photo that is under way still arrives, and what has arrived is filed. */
  stop(): void {
    this.status = UploadStatus.idle;
    this.notifyListeners();
  }

  /** Sends one photo by itself, and tells whether it is filed. */
  async send(photo: PhonePhoto, options: Options): Promise<boolean> {
    try {
      const { busType } = options.archive;
      const isUploaded = await this.upload(photo, { ...options, busType }).catch(() => false);
      return isUploaded === true && (await this.register([photo], options, false)).length === 0;
    } finally {
      this.single.delete(photo);
      this.notifyListeners();
    }
  }

  /** Takes off the phone what the gateway has filed already: its answer may have been lost. */
  async settle(filed: ResponseMaterialDto[], archive: PhotoArchive): Promise<void> {
    const byId = new Map(filed.map((photo) => [photo.fileId, photo]));
    const settled = this.photos.filter(({ storeId }) => storeId && byId.has(storeId));
    for (const photo of settled) {
      const { serialno, lossitemcode } = byId.get(photo.storeId)!;
      assign(photo, { serialno, lossitemcode });
    }
    if (settled.length > 0) await this.leave(settled, archive);
  }

  private async sendAll(options: Options): Promise<void> {
    const next = () => this.waiting.find((photo) => !this.done.has(photo));
    const isRunning = () => this.status === UploadStatus.running;
    do {
      await this.settleStored(options);
      for (let photo = next(); photo && isRunning(); photo = next()) {
        const isUploaded = await this.upload(photo, options).catch(() => false);
        this.done.add(photo);
        if (isUploaded !== null) (isUploaded ? this.successList : this.failList).push(photo);
        this.notifyListeners();
      }
      await this.registerUploaded(options);
      // Who stops a run and starts it again at once finds it here.
    } while (isRunning() && next());
    this.status = UploadStatus.finished;
    this.notifyListeners();
    this.reset = setTimeout(() => {
      this.status = UploadStatus.idle;
      this.clearResult();
    }, resultMs);
  }

  /** What was stored earlier may be filed already. While nobody knows, it isn't filed again. */
  private async settleStored({ archive }: Options): Promise<void> {
    const stored = this.waiting.filter((photo) => photo.storeId && !this.done.has(photo));
    if (stored.length === 0) return;
    const filed = await readStored(
      (unread) => archive.query({ unread }).catch(() => null),
      '如果这里确实还没有影像资料，请选择“继续”；否则请选择“重试”，以免重复上传。',
    );
    if (filed) {
      await this.settle(filed, archive);
      this.successList.push(...stored.filter(({ fileId }) => fileId));
      return;
    }
    for (const photo of stored) this.done.add(photo);
    this.failList.push(...stored);
  }

  private async registerUploaded(options: Options): Promise<void> {
    // Without those that the user has deleted meanwhile.
    const uploaded = this.successList.filter((photo) => this.waiting.includes(photo));
    if (uploaded.length === 0) return;
    const left = await this.register(uploaded, options, true);
    this.successList = this.successList.filter((photo) => !left.includes(photo));
    this.failList = [...this.failList, ...left];
  }

  /** Puts a photo into the file store, unless it is there; null when there is nothing to send. */
  private async upload(
    photo: PhonePhoto,
    { typeName, busType, showLoading = false }: Options,
  ): Promise<boolean | null> {
    const { typecode, directionangle, fileName, latitude, longitude, filePath } = photo;
    const name = typeName(typecode);
    if (name === undefined) return null;
    if (photo.storeId) return true;
    const file = await documents.read(filePath ?? '');
    if (!file || this.session.aborted) return null;
    const stored = await CommonFunctionUtil.fileLoad(
      typecode ?? '',
      name,
      directionangle ?? '',
      await fileToBase64(file),
      fileName ?? '',
      latitude ?? '',
      longitude ?? '',
      { busType, showLoading },
    );
    if (!stored?.fileId) return false;
    await this.phone.noteUpload(photo, stored.fileId, stored.fileUrl);
    return true;
  }

  /** Files photos of the file store, and gives those that aren't filed then. */
  private async register(
    photos: PhonePhoto[],
    { archive }: Options,
    isBatch: boolean,
  ): Promise<PhonePhoto[]> {
    if (this.session.aborted) return photos;
    const isFiled = await archive.register(photos, isBatch).catch(() => false);
    if (isFiled) await this.leave(photos, archive);
    else {
      // They may be filed nevertheless.
      const filed = await archive.query().catch(() => null);
      if (filed) await this.settle(filed, archive);
    }
    return photos.filter(({ fileId }) => !fileId);
  }

  private async leave(photos: PhonePhoto[], { onChanged }: PhotoArchive): Promise<void> {
    for (const photo of photos) photo.fileId = photo.storeId;
    for (const photo of photos) {
      // What stays is found filed when the case is opened again.
      await this.phone.delete(photo).catch((error) => LogUtil.get().warning(error));
    }
    this.photos = this.photos.filter((photo) => !photos.includes(photo));
    this.notifyListeners();
    onChanged?.();
  }

  private clearResult(): void {
    clearTimeout(this.reset);
    this.successList = [];
    this.failList = [];
    this.done.clear();
    this.notifyListeners();
  }
}

// What this user has started ends by itself, and the next one begins anew.
AuthService.signedOut.listen(() => {
  for (const upload of uploads.values()) upload.stop();
  uploads.clear();
});
