import { CacheType } from '@/controller/cache/cache_manager';
import { AdministrationModel, administrationLevels } from '@/model/common/administration_model';
import { Alert } from '@/utils/alert';
import { AreaChoice, nameOf, unchosen } from './area_choice';
import { type Area, areaDictionary, areaTree, fullCode } from './area_source';

export interface AdministrationSettings {
  /** Whether codes down to the county have 12 digits, from the area tree, or 6, from the dictionary. */
  isZBX?: boolean;
  /** The deepest level to choose from, 3 to 5. */
  maxLevel?: number;
  /** The deepest level that must be chosen. */
  minLevel?: number;
}

export class AdministrationDialogState extends AreaChoice<AdministrationModel> {
  private readonly isZBX: boolean;
  private readonly minLevel: number;

  constructor(
    start: AdministrationModel,
    { isZBX = true, maxLevel = 5, minLevel = 3 }: AdministrationSettings,
  ) {
    const given = administrationLevels.slice(0, maxLevel).map((level) => {
      const codeCode = start[`administration${level}`];
      const codecname = start[`administrationname${level}`] || unchosen.codecname;
      return codeCode ? { codeCode, codecname } : unchosen;
    });
    super(given, isZBX ? areaTree(CacheType.online) : areaDictionary);
    this.isZBX = isZBX;
    this.minLevel = minLevel;
    this.level = this.firstUnchosen;
    this.move(async () => {
      // From the start, also when it is repeated after a failure.
      const chosen = [...given];
      this.chosen = chosen;
      await this.findNames();
      // A province, city or county that no list knows has to be chosen anew.
      for (const level of [0, 1, 2]) if (!nameOf(chosen[level])) chosen[level] = unchosen;
      const level = this.firstUnchosen;
      return [level, chosen[level].codeCode ? [] : await this.areasOf(level)];
    });
  }

  /** The last level when there is none. */
  private get firstUnchosen(): number {
    const level = this.chosen.findIndex(({ codeCode }) => !codeCode);
    return level === -1 ? this.chosen.length - 1 : level;
  }

  override open(level: number): void {
    if (this.chosen.slice(0, level).every(({ codeCode }) => codeCode)) this.show(level);
  }

  override choose(area: Area): void {
    this.replace(area, unchosen);
    const { level } = this;
    if (level < this.chosen.length - 1) this.show(level + 1);
    else this.move(async () => [level, []]);
  }

  override confirm(): AdministrationModel | undefined {
    if (!this.chosen[this.minLevel - 1]?.codeCode) {
      Alert(`请选择至第${this.minLevel}级`);
      return;
    }
    const result = new AdministrationModel();
    for (const level of administrationLevels) {
      const area = this.chosen[level - 1] ?? unchosen;
      const code = area.codeCode ?? '';
      const isOfTree = this.isZBX && level < 4 && code !== '';
      result[`administration${level}`] = isOfTree ? fullCode(code) : code;
      result[`administrationname${level}`] = nameOf(area);
    }
    return result;
  }
}
