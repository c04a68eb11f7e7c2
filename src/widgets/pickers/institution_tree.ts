// The institutions among which the user looks for one: what is open, what is chosen and what a
// search leaves.
import type { Data } from '@/model/common/agricultural_tree_rsp';
import type { Organ } from '@/model/common/organ';
import { ChangeNotifier } from '@/utils/change_notifier';

interface Row {
  organ: Organ;
  /** How many institutions lie above it. */
  depth: number;
}

export class InstitutionTree extends ChangeNotifier {
  /** Blank until one is chosen. */
  chosen = blank();
  /** What is searched for. */
  text = '';
  private shown: Organ[];

  /** Without a company there are the given nodes. The last of the codes that is found is chosen. */
  constructor(
    private readonly company: Data | null,
    private readonly initialNodes: Organ[],
    codes: string[],
  ) {
    super();
    this.shown = this.build();
    for (const organ of everyOne(this.shown)) {
      if (organ.code === null || !codes.includes(organ.code)) continue;
      this.chosen = organ;
      for (let above = organ.parent; above; above = above.parent) above.isExpanded = true;
    }
  }

  /** What the list shows, from top to bottom. */
  get rows(): Row[] {
    return [...visible(this.shown)];
  }

  toggle(organ: Organ): void {
    organ.isExpanded = !organ.isExpanded;
    this.notifyListeners();
  }

  choose(organ: Organ): void {
    this.chosen = organ;
    this.notifyListeners();
  }

  /** Leaves what has the text in its name, with all above it. Nothing is chosen any more. */
  search(text: string): void {
    this.text = text;
    this.chosen = blank();
    this.shown = text ? matching(this.build(), text) : this.build();
    this.notifyListeners();
  }

  private build(): Organ[] {
    return this.company?.comCode ? [organOf(this.company)] : this.initialNodes;
  }
}

const blank = (): Organ => ({ name: null, code: null, isExpanded: false, comType: null });

function organOf(company: Data, parent?: Organ): Organ {
  const { comName: name, comCode: code, comType, agriculturalTeamTreeList: below } = company;
  const organ: Organ = { parent, name, code, isExpanded: false, comType };
  if (below?.length) organ.children = below.map((company) => organOf(company, organ));
  return organ;
}

function* everyOne(organs: Organ[]): Generator<Organ> {
  for (const organ of organs) {
    yield organ;
    yield* everyOne(organ.children ?? []);
  }
}

function* visible(organs: Organ[], depth = 0): Generator<Row> {
  for (const organ of organs) {
    yield { organ, depth };
    if (organ.isExpanded) yield* visible(organ.children ?? [], depth + 1);
  }
}

const matching = (organs: Organ[], text: string): Organ[] =>
  organs.flatMap((organ) => {
    const children = matching(organ.children ?? [], text);
    const isLeft = children.length > 0 || organ.name?.includes(text);
    return isLeft ? { ...organ, children, isExpanded: true } : [];
  });
