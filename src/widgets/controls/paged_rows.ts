// What a list that comes page by page holds: its rows, which page is next, and where it ends.
import { CommonTools } from '@/controller/event/common_tools';
import { WYXRefreshController } from '@/packages/wyx_refresh/wyx_refresh_controller';
import { Alert } from '@/utils/alert';
import { ChangeNotifier } from '@/utils/change_notifier';

interface PageOfRows {
  rows: unknown[];
}

interface Options<Page extends PageOfRows, Search> {
  /** Asks for one page. Null when it was refused, which the user has been told; fails without an answer. */
  fetch(page: number, search: Search): Promise<Page | null>;
  /** What the user looks for now. Further pages belong to the search that the first one came with. */
  search?(): Search;
  /** The gateway's number of the first page. */
  firstPage?: number;
  /** How many rows a full page has. */
  pageSize?: number;
  /** Whether nothing comes after a page; one that isn't full is the last, unless said otherwise. */
  isLast?(page: Page, isFirst: boolean): boolean;
  /** Told when the user has pulled up the last page. */
  endText?: string;
  /** Whether the list loads by itself as soon as it is shown. */
  loadsAtOnce?: boolean;
  /** What tells two rows apart; needed where rows are removed. */
  keyOf?(row: Page['rows'][number]): unknown;
}

/** One page as it is drawn: it is drawn again only when this object is a new one. */
export interface Chunk<Row> {
  rows: Row[];
}

export class PagedRows<Page extends PageOfRows, Search = unknown> extends ChangeNotifier {
  /** The rows as they came, page by page. */
  chunks: Chunk<Page['rows'][number]>[] = [];
  /** The page that came last, with what the gateway told beside the rows. */
  latest: Page | null = null;
  /** Whether the last attempt to load the first page failed, so that the rows are older. */
  hasFailed = false;
  readonly controller: WYXRefreshController;
  private readonly options: Required<Options<Page, Search>>;
  /** What the rows were found with. */
  private search?: Search;
  private page = 0;
  /** How many rows have gone since the last page came; the gateway's pages have moved up by them. */
  private removed = 0;
  /** The rows of the page that came last, as they came. */
  private latestTexts = new Set<string>();
  /** What has gone while a page was on its way, which may still have it. */
  private readonly gone = new Set<unknown>();
  private refreshing?: Promise<boolean>;
  /** Whether the rows answer an earlier search than the next page would. */
  private isOutdated = false;
  private dropAnswer = () => {};
  /** How many changes had been left unanswered when the rows were asked for. */
  private unanswered = 0;

  constructor(options: Options<Page, Search>) {
    super();
    const { pageSize = 10, loadsAtOnce = true } = options;
    this.options = {
      firstPage: 0,
      pageSize,
      isLast: ({ rows }) => rows.length < pageSize,
      search: () => undefined as Search,
      endText: '',
      loadsAtOnce,
      keyOf: (row) => row,
      ...options,
    };
    this.controller = new WYXRefreshController({ initialRefresh: loadsAtOnce });
  }

  /** Whether there has been an answer, even if it had no rows. */
  get isLoaded(): boolean {
    return this.chunks.length > 0;
  }

  get rows(): Page['rows'] {
    return this.chunks.flatMap(({ rows }) => rows);
  }

  /** Starts over, as after a new search. What was asked for before no longer counts. */
  reload(): void {
    this.isOutdated = true;
    this.dropAnswer();
    if (this.controller.view) this.controller.requestRefresh();
    else this.controller.initialRefresh = true;
  }

  /** Starts over if a change was left unanswered since the rows were asked for. */
  renew(): void {
    const isLoaded = this.isLoaded || this.hasFailed;
    if (isLoaded && this.unanswered < CommonTools.unanswered.changes) this.reload();
  }

  /** Loads the first page again; the rows stay until there is an answer. False when it was refused. */
  readonly refresh = (): Promise<boolean> => {
    // The next page, which may take minutes on a weak signal, is of no use any more.
    if (!this.refreshing) this.dropAnswer();
    this.refreshing ??= this.readFirst().finally(() => {
      this.refreshing = undefined;
    });
    return this.refreshing;
  };

  /** Adds the next page; after a search that failed, the first page takes the place of the rows. */
  readonly more = async (): Promise<boolean> => {
    if (this.isOutdated || this.refreshing) return this.refresh();
    const { pageSize, keyOf, isLast, endText } = this.options;
    const { removed } = this;
    const next = this.page + 1 - Math.ceil(removed / pageSize);
    const page = await this.ask(next, this.search as Search);
    if (page === undefined) return true;
    if (page === null) return false;
    const known = new Set(removed > 0 ? this.rows.map(keyOf) : []);
    // New rows at the top push others on to the next page, and some gateways repeat the last one for ever.
    const { latestTexts } = this;
    const rows = this.present(page).filter(
      (row) => !known.has(keyOf(row)) && !latestTexts.has(textOf(row)),
    );
    this.removed -= removed;
    this.show([...this.chunks, { rows }], next, page);
    const isRepeated = page.rows.every((row) => latestTexts.has(textOf(row)));
    if (isRepeated) this.controller.loadNoData();
    if (endText && (isRepeated || isLast(page, false))) Alert(endText);
    return true;
  };

  /** Takes a row away that the gateway has deleted. */
  remove(row: Page['rows'][number]): void {
    this.removed++;
    this.gone.add(this.options.keyOf(row));
    this.chunks = this.chunks.map((chunk) =>
      chunk.rows.includes(row) ? { rows: chunk.rows.filter((other) => other !== row) } : chunk,
    );
    this.notifyListeners();
  }

  /** Draws a row again that has changed in place, or all of them. */
  redraw(row?: Page['rows'][number]): void {
    this.chunks = this.chunks.map((chunk) =>
      row === undefined || chunk.rows.includes(row) ? { ...chunk } : chunk,
    );
    this.notifyListeners();
  }

  private async readFirst(): Promise<boolean> {
    const { firstPage } = this.options;
    const { unanswered } = this;
    try {
      let page: Page | null | undefined;
      let search: Search;
      do {
        search = this.options.search();
        this.unanswered = CommonTools.unanswered.changes;
        page = await this.ask(firstPage, search);
      } while (page === undefined);
      // Many gateways refuse where there is nothing. The user has read why.
      const rows = page ? this.present(page) : [];
      this.hasFailed = false;
      this.removed = page ? page.rows.length - rows.length : 0;
      this.isOutdated = false;
      this.search = search;
      this.show([{ rows }], firstPage, page);
      return page !== null;
    } catch (error) {
      this.hasFailed = true;
      this.unanswered = unanswered;
      this.notifyListeners();
      throw error;
    }
  }

  private present({ rows }: Page): Page['rows'] {
    return rows.filter((row) => !this.gone.has(this.options.keyOf(row)));
  }

  /** The page; undefined when meanwhile something else has been asked for. */
  private ask(page: number, search: Search): Promise<Page | null | undefined> {
    const dropped = new Promise<undefined>((resolve) => {
      this.dropAnswer = () => resolve(undefined);
    });
    this.gone.clear();
    return Promise.race([this.options.fetch(page, search), dropped]);
  }

  private show(chunks: Chunk<Page['rows'][number]>[], number: number, page: Page | null): void {
    this.chunks = chunks;
    this.page = number;
    this.latest = page ?? this.latest;
    this.latestTexts = new Set(page?.rows.map(textOf));
    const isFirst = number === this.options.firstPage;
    if (!page || this.options.isLast(page, isFirst)) this.controller.loadNoData();
    else this.controller.resetNoData();
    this.notifyListeners();
  }
}

/** What a row says, without what is blank. */
const textOf = (record: unknown) =>
  JSON.stringify({ ...(record as object) }, (_, value) => value || undefined);
