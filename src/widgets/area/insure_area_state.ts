import type { CacheType } from '@/controller/cache/cache_manager';
import { Alert } from '@/utils/alert';
import { AreaChoice, levelNames, nameOf, unchosen } from './area_choice';
import { type Area, areaTree } from './area_source';

/** The chosen codes and names, and the names joined to one text. */
export interface InsureArea {
  insureAreaNew: string;
  provinceCodeNew: string;
  provinceNameNew: string;
  cityCodeNew: string;
  cityNameNew: string;
  /** The county. */
  countryCodeNew: string;
  countryNameNew: string;
  townCodeNew: string;
  townNameNew: string;
  villageCodeNew: string;
  villageNameNew: string;
}

const nothing: Area = { codeCode: '', codecname: '' };

/** What to choose before each level. */
const firstChoose = ['', '请选择省', '请选择市', '请选择区/县', '请选择村'];

export class InsureAreaState extends AreaChoice<InsureArea> {
  /** Opens at the deepest level that is chosen. */
  constructor(start: Area[], type: CacheType) {
    super(start, areaTree(type));
    const firstUnchosen = start.findIndex(({ codeCode }) => !codeCode);
    const level = firstUnchosen === -1 ? start.length - 1 : Math.max(firstUnchosen - 1, 0);
    this.level = level;
    if (level === 0) this.chosen[0] = { ...start[0], codecname: unchosen.codecname };
    this.move(async () => {
      if (level > 0) await this.findNames();
      return [level, await this.areasOf(level)];
    });
  }

  override open(level: number): void {
    const above = this.chosen[level - 1];
    const isReady = !above || (above.codeCode && above.codecname !== unchosen.codecname);
    if (isReady) this.show(level);
    else Alert(firstChoose[level]);
  }

  override choose(area: Area): void {
    this.replace(area, nothing);
    const { chosen, level } = this;
    const next = level + 1;
    this.move(async () => {
      const areas = next < chosen.length ? await this.areasOf(next) : [];
      if (!areas?.length) return [level, areas];
      chosen[next] = unchosen;
      return [next, areas];
    });
  }

  override confirm(): InsureArea | undefined {
    const codes = this.chosen.map(({ codeCode }) => codeCode ?? '');
    const names = this.chosen.map(nameOf);
    // Some cities have no counties, some counties no towns.
    const isMoreOffered = this.status === 'loading' || this.areas.length > 0;
    const missing = codes.slice(0, isMoreOffered ? 4 : 2).indexOf('');
    if (missing !== -1) {
      Alert(`${levelNames[missing]}级不能为空！`);
      return;
    }
    return {
      // A municipality is its own city.
      insureAreaNew: names.filter((name, level) => level !== 1 || name !== names[0]).join(''),
      provinceCodeNew: codes[0],
      provinceNameNew: names[0],
      cityCodeNew: codes[1],
      cityNameNew: names[1],
      countryCodeNew: codes[2],
      countryNameNew: names[2],
      townCodeNew: codes[3],
      townNameNew: names[3],
      villageCodeNew: codes[4],
      villageNameNew: names[4],
    };
  }
}
