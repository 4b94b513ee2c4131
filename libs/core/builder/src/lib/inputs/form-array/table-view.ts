import { computed, linkedSignal, signal, untracked, type Signal } from '@angular/core';
import { cellWords, firstOrder, type Column } from '../../cell.component';

const ROWS_PER_PAGE = 20;

const TEXTS = new Intl.Collator('pt-BR', { numeric: true });

/** A row, by the record or the plain values that its cells show. */
interface Row {
  key: object;
  values: object;
}

/** The rows that a table shows: those with the searched text, in the chosen order, page by page. */
export class TableView<R extends Row> {
  private readonly searched = computed(() => this.columns().filter(({ filter }) => filter !== false));
  readonly search = signal('');
  /** Short tables need no search, but the box stays once it is there: somebody may be typing in it. */
  readonly hasSearch = linkedSignal<boolean, boolean>({
    source: () => this.searched().length > 0 && this.rows().length > ROWS_PER_PAGE,
    computation: (isLong, before) => isLong || Boolean(before?.value),
  });
  /** The key of the column by which the rows are sorted, after a "-" for the reverse order; empty for none. */
  readonly order = linkedSignal(() => firstOrder(this.columns()));

  private readonly byKey = computed(() => new Map(this.rows().map((row) => [row.key, row])));
  private readonly keys = computed(() => [...this.byKey().keys()], {
    equal: (one, other) => one.length === other.length && one.every((key, place) => key === other[place]),
  });
  private readonly found = computed(() => {
    if (!this.search()) return this.keys();
    const words = folded(this.search()).split(/\s+/);
    return this.keys().filter((key) => {
      const cells = this.searched().map((column) => this.read(key, column, cellWords));
      const text = folded(cells.join('\n'));
      return words.every((word) => text.includes(word));
    });
  });
  private readonly sorted = computed(() => {
    const order = this.order();
    const column = this.columns().find(({ key }) => key === order.replace(/^-/, ''));
    if (!column) return this.found();
    const way = order.startsWith('-') ? -1 : 1;
    return this.found()
      .map((key) => ({ key, place: this.read(key, column, placeOf) }))
      .sort((one, other) => way * compare(one.place, other.place))
      .map(({ key }) => key);
  });

  readonly pages = computed(() => Math.max(1, Math.ceil(this.found().length / ROWS_PER_PAGE)));
  readonly page = linkedSignal<number, number>({
    source: this.pages,
    computation: (pages, before) => Math.min(before?.value ?? 1, pages),
  });
  readonly shown = computed(() =>
    this.sorted()
      .slice((this.page() - 1) * ROWS_PER_PAGE, this.page() * ROWS_PER_PAGE)
      .map((key) => this.byKey().get(key)!),
  );

  constructor(
    private readonly rows: Signal<readonly R[]>,
    private readonly columns: Signal<readonly Column[]>,
  ) {}

  /** Not tracked: a changed row keeps its place until the user sorts or searches again. */
  private read(key: object, column: Column, textOf: typeof cellWords): string {
    return untracked(() => textOf(this.byKey().get(key)!.values, column));
  }

  directionOf({ key }: Column): 'ascending' | 'descending' | null {
    if (this.order() === key) return 'ascending';
    return this.order() === `-${key}` ? 'descending' : null;
  }

  sortBy({ key }: Column): void {
    this.show({ order: this.order() === key ? `-${key}` : key });
  }

  turn(pages: number): void {
    this.page.update((page) => Math.min(Math.max(1, page + pages), this.pages()));
  }

  /** Shows other rows, or another order, from the first page on. */
  show({ search = this.search(), order = this.order() }): void {
    this.search.set(search);
    this.order.set(order);
    this.page.set(1);
  }
}

/** Dates are written with the day first, which would sort them by it. */
function placeOf(values: object, column: Column): string {
  const value = (values as Record<string, unknown>)[column.key];
  return value instanceof Date ? String(value.getTime()) : cellWords(values, column);
}

/** Numbers go by their size, all else by the alphabet. */
const compare = (one: string, other: string) => sizeOf(one) - sizeOf(other) || TEXTS.compare(one, other);

/** Reads "1200.5" as the server writes it, and "R$ 1.200,50" as people do. */
const sizeOf = (text: string) => Number(text.replace(/R\$\s*|\.(?=.*,)/g, '').replace(',', '.') || NaN);

/** Without capitals and accents, as people search. */
const folded = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().trim();
