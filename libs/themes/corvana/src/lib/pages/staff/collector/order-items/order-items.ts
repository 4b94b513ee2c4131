import { computed, DestroyRef, inject, type Signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/nav-controller';
import { whyFailed } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { OrderLineModel, OrderModel, ProductModel } from '@qov/plugins/store';
import {
  catchError,
  combineLatest,
  concatMap,
  EMPTY,
  filter,
  firstValueFrom,
  map,
  NEVER,
  of,
  takeUntil,
  tap,
  timeout,
  type Observable,
  type Subscription,
} from 'rxjs';
import { Dialogs, loadOnce } from '../../../../kit';
import { REPLACED, saveMarks, type LineMarks } from '../line-marks';
import { lineView } from '../line-views';
import { CollectorHelperService, isOpen } from '../services/collector-helper.service';

/** How long all pages of a list may take together. */
const LOAD_TIMEOUT_MS = 60_000;

const LINE_FIELDS =
  'id,quantity_fulfilled,quantity,cancelled,collected,replaced,replaces,not_found,product_sku,product_name,' +
  'product_id,product_unit_type,product_weight,categories,customer_notes,total_weight';

/** Fields that may have changed while another page was open: by other staff, or by a save whose answer was lost. */
const REFRESHED = ['quantity_fulfilled', 'quantity', 'cancelled', 'collected', 'replaced'] as const;

interface ReadLines {
  /** Without discounts, which are lines that have no product. */
  lines: OrderLineModel[];
  /** Whether all pages of lines are loaded. */
  isWhole: boolean;
  /** Why the next page failed to load. */
  failure?: unknown;
}

interface ReadOrder extends ReadLines {
  order: OrderModel;
  /** The lines in the current list. A line that needs no more work stays until the list is loaded again. */
  shown: OrderLineModel[];
}

interface LineGroup {
  id: string | number;
  name: string;
  lines: OrderLineModel[];
}

/** The lines of an order in one of the collector's lists, kept up to date with the server. */
export class OrderItems {
  private readonly store = inject(BrevaneDataStore);
  private readonly collector = inject(CollectorHelperService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly ending = inject(DestroyRef);

  private readonly view = computed(() => lineView(this.lineFilter()));
  private refreshing?: Subscription;
  private wasToldEnd = false;
  /** The lines saved since the list was last requested, by line id: the copies in its answer may be older. */
  private readonly saved = new Map<string, OrderLineModel>();

  readonly loaded = loadOnce(
    () => this.read(),
    (_shown, failure) => !whyFailed(failure).isInaccessible,
  );
  readonly shown = computed(() => (this.loaded.hasValue() ? this.loaded.value().shown : []));
  readonly categories = computed(() => byCategory(this.shown()));
  /** Whether every line of the order is loaded. Only then can the list be finished. */
  readonly isWhole = computed(() => this.loaded.hasValue() && this.loaded.value().isWhole);
  private readonly restError = computed(
    () => this.loaded.refreshError() ?? (this.loaded.hasValue() && this.loaded.value().failure),
  );
  /** For `qov-more`: the loading state of the remaining lines, shown below the first ones. */
  readonly rest = {
    value: this.shown,
    isComplete: this.isWhole,
    isLoading: computed(() => !this.restError()),
    moreError: this.restError,
    more: () => this.loaded.refresh(),
  };
  private readonly restEnded = toObservable(computed(() => this.isWhole() || Boolean(this.restError()))).pipe(
    filter(Boolean),
  );

  constructor(
    readonly orderId: Signal<string>,
    /** Which of the lists this is: a `LineFilter`, or another word that somebody has put into the URL. */
    readonly lineFilter: Signal<string>,
  ) {}

  private read(): Observable<ReadOrder> {
    this.refreshing?.unsubscribe();
    this.saved.clear();
    const order = this.store.findRecord(OrderModel, this.orderId(), {
      fields: 'user,id,collector_assigned,total_lines,warehouse',
      include: 'user,collector_assigned',
    });
    const isReadAgain = this.loaded.hasValue();
    let first: ReadOrder | undefined;
    return combineLatest([order, this.readLines()]).pipe(
      concatMap(([order, { lines: read, isWhole, failure }]) => {
        if (failure) {
          if (!first) throw failure;
          return of({ ...first, failure });
        }
        const lines = read.map((line) => this.saved.get(line.id) ?? line);
        const shown = lines.filter((line) => this.shown().includes(line) || this.view().shows(line));
        // After the first page the others are shown all at once, since new lines move the rows on the screen. The
        // "missing" list needs all pages: the replacement of a line may be on the last one.
        if (!isWhole && (isReadAgain || first || !shown.length || this.lineFilter() === 'missing'))
          return EMPTY;
        if (!shown.length) {
          void this.leave(lines);
          return EMPTY;
        }
        return this.addProducts(shown, order.warehouse?.id).pipe(
          map(() => (first = { order, lines, isWhole, shown })),
        );
      }),
      // The "missing" list also shows lines that need no more work, so it may be finished when it opens.
      tap(({ lines, isWhole }) => {
        if (isWhole) void this.markReplaced(lines).then(() => this.checkAllProcessed(lines));
      }),
    );
  }

  /**
   * Completes replacements that were cut off between their two saves, as when the app was closed: the new line is
   * picked, but the old one is not marked as replaced.
   */
  private async markReplaced(lines: OrderLineModel[]): Promise<void> {
    const ids = new Set(lines.filter(({ collected }) => collected).map(({ replaces }) => replaces));
    const open = lines.filter((line) => isOpen(line) && ids.has(line.id));
    // After a failure, the next loading of the list tries again.
    await Promise.all(open.map((line) => this.save(line, REPLACED))).catch(console.error);
  }

  /** Emits all lines loaded so far each time that a page arrives, without discounts. */
  private readLines(): Observable<ReadLines> {
    const query = {
      fields: LINE_FIELDS,
      filter: { order__id: this.orderId() },
      page: { size: 50, number: 1 },
    };
    return this.store.findPageByPage(OrderLineModel, query).pipe(
      takeUntil(NEVER.pipe(timeout(LOAD_TIMEOUT_MS))),
      map((answer) => {
        const { page, pages } = answer.getMeta().meta!.pagination!;
        return { lines: answer.getModels().filter(({ product_id }) => product_id), isWhole: page >= pages };
      }),
      // As a value: an error would end the stream while the products of the first lines are still loading.
      catchError((failure: unknown) => of({ lines: [], isWhole: false, failure })),
    );
  }

  /** Reads the products at the prices of the order's warehouse: they turn the price on a label into a weight. */
  private addProducts(lines: OrderLineModel[], warehouse?: string): Observable<unknown> {
    const ids = new Set(lines.filter(({ product }) => !product).map(({ product_id }) => product_id));
    if (!ids.size) return of(undefined);
    const query = {
      fields: 'first_image,unit_type,weight,name,id,base_price',
      filter: { id__in: [...ids].join(',') },
      page: { size: 50, number: 1 },
    };
    const headers = warehouse ? { 'X-Warehouse': warehouse } : null;
    return this.store.findAllPages2(ProductModel, query, headers).pipe(
      timeout(LOAD_TIMEOUT_MS),
      map((answer) => {
        const products = new Map(answer.getModels().map((product) => [product.id, product]));
        for (const line of lines) line.product ??= products.get(line.product_id!);
      }),
    );
  }

  /** Waits until all lines of a long order are loaded; requests the missing ones again if that failed. */
  async complete(): Promise<void> {
    if (this.restError()) await this.loaded.refresh();
    else await firstValueFrom(this.restEnded);
    if (!this.isWhole()) throw this.restError();
  }

  isDisabled(line: OrderLineModel): boolean {
    return this.view().isSettled(line);
  }

  /** Called on return from a line's page: takes over what was saved there, then refreshes the shown lines. */
  comeBack(): void {
    const { pickedLine } = this.collector;
    const line = this.shown().find(({ id }) => id === pickedLine?.id);
    if (line) {
      line.takeOver(pickedLine!, REFRESHED);
      this.saved.set(line.id, line);
      this.collector.pickedLine = undefined;
      void this.checkAllProcessed();
    }
    this.updateQty();
  }

  private updateQty(): void {
    this.refreshing?.unsubscribe();
    const shown = new Map(this.shown().map((line) => [line.id, line]));
    if (!shown.size) return;
    const query = {
      fields: REFRESHED.join(','),
      filter: { id__in: [...shown.keys()].join(',') },
      page: { size: 50, number: 1 },
    };
    this.refreshing = this.store
      .findAllPages2(OrderLineModel, query)
      .pipe(takeUntilDestroyed(this.ending))
      .subscribe({
        next: (answer) => {
          for (const fresh of answer.getModels()) shown.get(fresh.id)?.takeOver(fresh, REFRESHED);
          void this.checkAllProcessed();
        },
        // Ignored: the next visit to the page requests them again.
        error: () => undefined,
      });
  }

  /** Saves the marks of a line; rejects when the save fails. */
  async save(line: OrderLineModel, marks: LineMarks): Promise<void> {
    // The answer to a running refresh may be older than this save.
    this.refreshing?.unsubscribe();
    this.saved.set(line.id, line);
    await saveMarks(this.store, line, marks);
  }

  /** Once no line of the list needs more work, tells the collector so, one time only, and goes back to the order. */
  async checkAllProcessed(lines = this.isWhole() ? this.loaded.value().lines : []): Promise<void> {
    if (this.wasToldEnd || !this.isDone(lines)) return;
    this.wasToldEnd = true;
    if (await this.showProcessedMessage()) await this.openOrder();
  }

  private isDone(lines: OrderLineModel[]): boolean {
    return lines.length > 0 && lines.every(this.view().isSettled);
  }

  private showProcessedMessage(): Promise<boolean> {
    return this.dialogs.tell('Atenção', 'Você terminou essa lista', 'Ok');
  }

  private async leave(lines: OrderLineModel[]): Promise<void> {
    if (this.isDone(lines)) await this.showProcessedMessage();
    await this.openOrder();
  }

  private async openOrder(): Promise<void> {
    await this.navigation.navigateBack(`/staff/collector/order-info/${this.orderId()}`, { replaceUrl: true });
  }
}

const NO_CATEGORY = { id: '0', name: 'Sem Categoria' };

/** Each line stands under its first category, and the categories in the order in which the lines bring them. */
export function byCategory(lines: readonly OrderLineModel[]): LineGroup[] {
  const groups = new Map<string, LineGroup>();
  for (const line of lines) {
    const { id, name } = line.categories?.[0] ?? NO_CATEGORY;
    const group = groups.get(String(id)) ?? { id, name, lines: [] };
    groups.set(String(id), group);
    group.lines.push(line);
  }
  return [...groups.values()];
}
