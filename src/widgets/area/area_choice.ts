// What the area sheets have in common: a chosen area for each level, and the list for one of them.
import { ChangeNotifier } from '@/utils/change_notifier';
import { LogUtil } from '@/utils/log_util';
import { type Area, type AreaSource, sameCode } from './area_source';

/** Stands where an area can be chosen and none is. */
export const unchosen: Area = { codeCode: '', codecname: '请选择' };

export const nameOf = ({ codecname }: Area) =>
  codecname === unchosen.codecname ? '' : (codecname ?? '');

export const levelNames = ['省', '市', '区/县', '乡/镇', '村'];

/** A level, 0 being the province, and its areas, unless they can't be had. */
type Offer = [level: number, areas: Area[] | null];

export abstract class AreaChoice<Result> extends ChangeNotifier {
  level = 0;
  /** The areas to choose from. */
  areas: Area[] = [];
  status: 'ready' | 'loading' | 'failed' = 'ready';
  private lastMove!: () => Promise<Offer>;

  constructor(
    /** From the province down; without a code nothing is chosen there. */
    public chosen: Area[],
    private readonly source: AreaSource,
  ) {
    super();
  }

  /** Offers the areas of a level that was tapped. */
  abstract open(level: number): void;

  /** Takes one of the areas. */
  abstract choose(area: Area): void;

  /** The result, unless something is missing, which the user is told. */
  abstract confirm(): Result | undefined;

  readonly retry = () => this.move(this.lastMove);

  protected show(level: number): void {
    this.level = level;
    this.move(async () => [level, await this.areasOf(level)]);
  }

  /** Only the last move asked for counts: an earlier one may take longer. */
  protected async move(find: () => Promise<Offer>): Promise<void> {
    this.lastMove = find;
    this.status = 'loading';
    this.notifyListeners();
    const [level, areas] = await find();
    if (this.lastMove !== find) return;
    this.level = level;
    this.areas = areas ?? [];
    this.status = areas ? 'ready' : 'failed';
    this.notifyListeners();
  }

  protected async areasOf(level: number): Promise<Area[] | null> {
    try {
      return await this.source(this.chosen.slice(0, level).map(({ codeCode }) => codeCode ?? ''));
    } catch (error) {
      LogUtil.get().warning('The areas cannot be loaded', error);
      return null;
    }
  }

  /** Takes the area at the present level; what was chosen below it no longer holds. */
  protected replace(area: Area, below: Area): void {
    this.chosen = this.chosen.map((old, level) => {
      if (level < this.level) return old;
      return level === this.level ? area : below;
    });
  }

  /** Looks up the areas whose code was given without a name. */
  protected async findNames(): Promise<void> {
    const { chosen } = this;
    for (const [level, known] of chosen.entries()) {
      if (!known.codeCode || nameOf(known)) continue;
      const areas = (await this.areasOf(level)) ?? [];
      // A municipality's district may stand as its city.
      const found = areas
        .flatMap((area) => [area, ...(area.listQueryRespDtos ?? [])])
        .find((area) => sameCode(area.codeCode, known.codeCode));
      if (found) chosen[level] = found;
    }
  }
}
