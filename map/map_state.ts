// What the surveyor does on the map: look, mark a boundary corner by corner, name and save it.
import type { MapParameters } from '@/pages/workBench/commonTools/map_window';
import { ChangeNotifier } from '@/utils/change_notifier';
import { DateFormat, DateUtil } from '@/utils/date_util';
import {
  areaOf,
  crossesItself,
  distanceBetween,
  distanceTo,
  middleOf,
  ringOf,
  rounded,
} from './boundary';
import { call } from './bridge';
import { MapView } from './map_view';
import {
  type Boundary,
  type Corner,
  gatewayPlots,
  type Plot,
  type PlotStore,
  phonePlots,
  takePhoto,
  type UnsavedPhoto,
} from './plots';
import { packagesOnPhone, satellite } from './tiles';

/** How exact a position must be to become a corner, in metres. */
const exact = 30;
/** Nearer to the last corner, a second one is the same tap again. */
const sameCorner = 1;

const locating = { text: '正在定位…', isProblem: false };

const middleOfChina: Corner = [104, 35];

export class MapState extends ChangeNotifier {
  /** Undefined until they are read, since an empty map would invite to draw them again. */
  plots?: Plot[];
  chosen?: Plot;
  /** The corners marked so far; undefined while nothing is drawn. */
  corners?: Corner[];
  /** That of the plot which is drawn; empty until the boundary is complete. */
  name = '';
  /** What came of the last step, or is still awaited. */
  notice?: { text: string; isProblem: boolean };
  question?: { text: string; answer: (yes: boolean) => void };
  readOnly: boolean;
  /** What is drawn are then damaged plots, above those that the policy insures. */
  readonly isClaim: boolean;
  /** A step that changes something is under way. */
  isBusy = false;

  /** What the gateway said in place of the plots. */
  refusal?: string;
  private hasFailed = false;
  private lacksGround = false;
  private isNaming = false;
  /** What new plots belong to. */
  private readonly number: string;
  private readonly store: PlotStore;
  /** What the policy of a claim insures. */
  private insured: Plot[] = [];
  private user?: { place: Corner; accuracy: number };
  private code = '';
  /** Those that aren't saved yet. */
  private photos: UnsavedPhoto[] = [];
  /** Whether there may be a plot that isn't shown: the answer to its save was lost. */
  private isOutdated = false;
  private isLocating = false;
  private view!: MapView;

  constructor(private readonly parameters: MapParameters) {
    super();
    const { offline, proposalno, readOnly, registno, type } = parameters;
    this.readOnly = readOnly === '1';
    this.isClaim = type === '2';
    this.number = (this.isClaim ? registno : proposalno) ?? '';
    this.store = (offline ? phonePlots : gatewayPlots)(parameters);
  }

  readonly attach = (element: HTMLElement | null) => this.view.attach(element);

  /** What the panel at the foot is about. */
  get panel(): 'loading' | 'failed' | 'overview' | 'plot' | 'drawing' | 'naming' {
    if (this.isNaming) return 'naming';
    if (this.corners) return 'drawing';
    if (this.chosen) return 'plot';
    if (this.hasFailed) return 'failed';
    return this.plots ? 'overview' : 'loading';
  }

  async open(): Promise<void> {
    const { adminstration, offline, url } = this.parameters;
    const packages = offline ? await packagesOnPhone(adminstration) : null;
    this.lacksGround = offline === true && !packages;
    this.view = new MapView(packages ?? satellite(url), (place, code) => this.onTap(place, code));
    this.followUser();
  }

  private followUser(): void {
    const lose = () => {
      this.user = undefined;
      this.view.showUser();
    };
    const watch = () =>
      navigator.geolocation.watchPosition(
        ({ coords: { longitude, latitude, accuracy } }) => {
          this.user = { place: rounded([longitude, latitude]), accuracy };
          this.view.showUser(this.user.place, accuracy);
        },
        lose,
        { enableHighAccuracy: true },
      );
    let watching = watch();
    // Who walks to the next corner with a sleeping phone isn't where it was last awake.
    document.addEventListener('visibilitychange', () => {
      if (document.visibilityState !== 'visible') return;
      navigator.geolocation.clearWatch(watching);
      lose();
      watching = watch();
    });
  }

  /** When the user knows that there are no plots yet, a refusal `isEmpty`. */
  async load(isEmpty = false): Promise<void> {
    this.hasFailed = false;
    this.setState();
    const [own, insured, kept] = await Promise.all([
      this.store.list(this.number),
      this.isClaim
        ? this.store.list(this.parameters.proposalno ?? '')
        : { plotList: [], refusal: undefined },
      call('keptWork'),
    ]);
    this.refusal = own?.refusal ?? insured?.refusal;
    if (!own || !insured || (this.refusal && !isEmpty)) {
      this.hasFailed = true;
      return this.setState();
    }
    this.plots = own.plotList;
    this.isOutdated = false;
    this.insured = insured.plotList;
    this.readOnly ||= own.readOnly === true;
    this.showPlots();
    const { boundary, photos = [] } = (!this.readOnly && kept) || {};
    // The proposal may have got another number since.
    this.photos = photos.map((photo) => ({ ...photo, beforePolicyNum: this.number }));
    if (boundary) await this.offer(boundary);
    if (this.corners?.[0]) this.view.centreOn(this.corners[0]);
    else if (this.plots.length + this.insured.length > 0) this.view.centreOnPlots();
    else await this.locate();
    // Last, since the map mustn't move when the user has begun to draw meanwhile.
    if (this.photos.length > 0) await this.savePhotos();
    if (this.lacksGround && !this.notice) this.tell('本机没有离线地图包，联网时才显示底图');
  }

  /** Offers the boundary that an earlier visit has left. */
  private async offer({ code, corners, name }: Boundary): Promise<void> {
    const isSaved = this.plots!.some(
      (plot) =>
        plot.code === code &&
        plot.name === name.trim() &&
        JSON.stringify(plot.bounds.coordinates) === JSON.stringify([ringOf(corners)]),
    );
    if (isSaved) return this.keep();
    this.code = code;
    this.name = name;
    this.view.centreOn(corners[0]!);
    this.showCorners(corners);
    if (!(await this.ask('是否继续标记上次未保存的边界？'))) this.stopDrawing();
  }

  /** The page may be ended at any moment, and the corners may have cost a walk around the field. */
  private keep(): Promise<void> {
    const { code, corners, name, photos } = this;
    const boundary = corners?.length ? { code, corners, name } : undefined;
    return call('keepWork', boundary || photos.length > 0 ? { boundary, photos } : null);
  }

  /** Shows where the user is, unless the user has begun to draw meanwhile: the answer can take seconds. */
  async locate(): Promise<void> {
    const isDrawing = this.corners !== undefined;
    const place = this.user?.place ?? (await this.findUser());
    if (this.view.hasCentre && !isDrawing && this.corners) return;
    if (place) this.view.centreOn(place);
    else if (!this.view.hasCentre) this.view.centreOn(middleOfChina, 4);
  }

  private async findUser(): Promise<Corner | null> {
    this.isLocating = true;
    this.tell();
    const found = await call('location').finally(() => {
      this.isLocating = false;
    });
    if (this.notice === locating) this.tell();
    return found && [Number(found.lng), Number(found.lat)];
  }

  private onTap(place: Corner, code?: string): void {
    if (this.isNaming || this.isBusy) return;
    if (this.corners) this.mark(place);
    else this.choose(this.plots?.find((plot) => plot.code === code));
  }

  choose(plot?: Plot): void {
    this.chosen = plot;
    this.tell();
    this.showPlots();
  }

  draw(): void {
    // Made once: a second attempt to save replaces what the first one left.
    this.code = `${this.parameters.usercode}${Date.now()}`;
    this.name = '';
    this.choose();
    this.showCorners([]);
  }

  private mark(place: Corner): void {
    const last = this.corners!.at(-1);
    if (last && distanceBetween(last, place) < sameCorner) return void this.tell('该位置已标记');
    this.showCorners([...this.corners!, place]);
  }

  /** For who walks along the boundary. */
  async markPosition(): Promise<void> {
    if (!this.user) await this.locate();
    if (!this.user || this.panel !== 'drawing') return;
    const { place, accuracy } = this.user;
    this.view.centreOn(place);
    if (accuracy <= exact) return this.mark(place);
    this.tell(`当前定位误差约${Math.round(accuracy)}米，请到开阔处稍候重试`);
  }

  undo(): void {
    this.showCorners(this.corners!.slice(0, -1));
  }

  /** Back to the boundary, which may still be corrected. */
  stopNaming(): void {
    this.isNaming = false;
    this.tell();
  }

  /** The corners may have cost a walk around the field. */
  async cancelDrawing(): Promise<void> {
    if (this.corners!.length > 0 && !(await this.ask('是否放弃已标记的边界？'))) return;
    this.stopDrawing();
    if (this.isOutdated) await this.load();
  }

  private stopDrawing(): void {
    this.isNaming = false;
    this.showCorners();
  }

  get area(): string {
    return areaOf(this.corners ?? []).toFixed(2);
  }

  get total(): string {
    return this.plots!.reduce((sum, { area }) => sum + Number(area), 0).toFixed(2);
  }

  /** The first one that no plot has. */
  private get nextName(): string {
    const names = this.plots!.map(({ name }) => name);
    let number = names.length + 1;
    while (names.includes(`地块${number}`)) number++;
    return `地块${number}`;
  }

  readonly finish = this.step(async () => {
    const corners = this.corners!;
    if (corners.length < 3) return this.tell('请至少标记3个边界点');
    if (crossesItself(corners)) return this.tell('地块边界有交叉，请撤销后重新标记');
    if (Number(this.area) === 0) return this.tell('地块面积过小，请撤销后重新标记');
    if (!(await this.isNear(corners))) return;
    this.isNaming = true;
    this.rename(this.name || this.nextName);
    this.tell();
  });

  rename(name: string): void {
    this.name = name;
    this.keep();
    this.setState();
  }

  /** Whether the user stands near enough to vouch for a plot, or says so. */
  private async isNear(corners: Corner[]): Promise<boolean> {
    const { checkUserAndBlockRegional, distance, isStrongVerification } = this.parameters;
    const limit = Number(distance) || 0;
    if (!checkUserAndBlockRegional || limit === 0) return true;
    if (this.user && distanceTo(corners, this.user.place) <= limit) return true;
    const problem = this.user ? `当前位置距离地块超过${limit / 1000}公里` : '未获取到当前位置';
    if (!isStrongVerification) return this.ask(`${problem}，是否继续？`);
    this.tell(`${problem}，不能绘制该地块`);
    return false;
  }

  readonly save = this.step(async () => {
    const { usercode, username, adminstration, appliname, type } = this.parameters;
    const corners = this.corners!;
    const plot: Plot = {
      code: this.code,
      name: this.name.trim(),
      area: this.area,
      bounds: { type: 'Polygon', coordinates: [ringOf(corners)] },
      pac: adminstration,
      beforePolicyNum: this.number,
      policyPerson: appliname ?? null,
      type: type ?? '1',
      createdBy: usercode ?? '',
      userName: username ?? '',
      createdTime: DateUtil.getNowDateStr(DateFormat.NORMAL),
    };
    const problem = await this.store.save(plot);
    this.isOutdated ||= problem?.isOpen === true;
    if (problem) return this.tell(problem.text);
    this.plots = [...this.plots!.filter(({ code }) => code !== plot.code), plot];
    this.stopDrawing();
    this.choose(plot);
    this.tell('地块已保存', false);
  });

  readonly remove = this.step(async () => {
    const plot = this.chosen!;
    if (!(await this.ask(`是否删除地块“${plot.name}”？`))) return;
    const problem = await this.store.remove(plot);
    if (problem) return this.tell(problem.text);
    await call('deletePhotos', plot.code);
    this.photos = this.photos.filter(({ blockno }) => blockno !== plot.code);
    this.keep();
    this.plots = this.plots!.filter((other) => other !== plot);
    this.choose();
    this.tell('地块已删除', false);
  });

  readonly takePhoto = this.step(async () => {
    const plot = this.chosen!;
    this.tell();
    const photo = await takePhoto(plot, middleOf(plot));
    if (!photo) return;
    if (!this.parameters.offline && !photo.fileId) {
      return this.tell('照片未上传，可在水印相册中找到');
    }
    this.photos.push(photo);
    while (!(await this.savePhotos())) {
      if (await this.ask('照片未保存到地块，是否重试？')) continue;
      // What may have arrived is looked for when the map is opened again.
      this.photos = this.photos.filter(({ isOpen }) => isOpen);
      return void this.keep();
    }
    this.tell('照片已保存', false);
  });

  /** Tries each of them, and tells whether none is left. */
  private async savePhotos(): Promise<boolean> {
    let failure: string | undefined;
    for (const photo of [...this.photos]) {
      const attempt = { ...photo };
      photo.isOpen = true;
      await this.keep();
      const problem = await this.store.addPhoto(attempt);
      photo.isOpen = problem?.isOpen === true;
      if (!problem) this.photos = this.photos.filter((other) => other !== photo);
      await this.keep();
      failure ??= problem?.text;
    }
    if (failure) this.tell(failure);
    return !failure;
  }

  async goBack(): Promise<void> {
    if (this.corners?.length && !(await this.ask('地块尚未保存，是否离开？'))) return;
    call('goBack');
  }

  /** A step that changes something; until it has ended no other one begins. */
  private step<Args extends unknown[]>(work: (...args: Args) => Promise<void>) {
    return async (...args: Args): Promise<void> => {
      if (this.isBusy) return;
      this.isBusy = true;
      this.setState();
      try {
        await work(...args);
      } catch (error) {
        // The page around the map hears of it.
        reportError(error);
        this.tell('操作失败，请重试');
      }
      this.isBusy = false;
      this.setState();
    };
  }

  private ask(text: string): Promise<boolean> {
    return new Promise((resolve) => {
      const answer = (yes: boolean) => {
        this.question = undefined;
        this.setState();
        resolve(yes);
      };
      this.question = { text, answer };
      this.setState();
    });
  }

  private tell(text?: string, isProblem = true): void {
    // Who does something else meanwhile still waits for the position.
    const standing = this.isLocating ? locating : undefined;
    this.notice = text ? { text, isProblem } : standing;
    this.setState();
  }

  private showPlots(): void {
    this.view.showPlots(this.plots ?? [], this.insured, this.chosen);
    this.setState();
  }

  private showCorners(corners?: Corner[]): void {
    this.corners = corners;
    this.keep();
    this.view.showBoundary(corners ?? []);
    this.tell();
  }

  private setState(): void {
    this.notifyListeners();
  }
}
