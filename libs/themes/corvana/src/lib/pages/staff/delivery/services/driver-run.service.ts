import { computed, inject, Injectable, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { QueryResult } from '@qov/core/data';
import { AuthUserService, BrevaneDataStore } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { DeliveryLineModel, DeliveryModel, type OrderModel } from '@qov/plugins/store';
import {
  BehaviorSubject,
  defer,
  EMPTY,
  filter,
  firstValueFrom,
  lastValueFrom,
  map,
  of,
  Subject,
  switchMap,
  takeUntil,
  tap,
  type Observable,
} from 'rxjs';
import type { Loadable } from '../../../../kit';
import { inRouteOrder, stopOf } from './stops';

const WITH_STOPS = {
  include: 'lines,lines.order,lines.order.shipping_address,lines.order.user,lines.images',
};

/** The signed-in driver's one open run and its stops. */
@Injectable({ providedIn: 'root' })
export class DriverRun implements Loadable<DeliveryModel> {
  private readonly store = inject(BrevaneDataStore);
  private readonly runs = new BehaviorSubject<DeliveryModel | undefined>(undefined);
  private readonly failure = signal<unknown>(undefined);
  private reading?: Promise<void>;
  /** Counts the changes that the driver makes to the stops: an answer requested before a change is outdated. */
  private edits = 0;

  readonly user = signal<UserModel | null>(null);
  /** Emits when another driver signs in, and when the driver signs out. */
  readonly driverChanges = new Subject<void>();

  /** The run that the phone has loaded and shows. */
  readonly held = toSignal(this.runs, { requireSync: true });
  readonly stops = signal<readonly DeliveryLineModel[]>([]);

  /** False for a closed run: the next one is still being created. */
  readonly hasValue = computed(() => this.held() !== undefined && this.held()!.status !== 'complete');
  readonly value = () => this.held()!;
  /** Whether the run is open, but no draft any more. It may have no stops. */
  readonly areOrdersFixed = computed(() => this.hasValue() && this.held()!.status !== 'draft');
  readonly error = () => (this.hasValue() ? undefined : this.failure());
  readonly reload = () => this.refresh();

  constructor() {
    inject(AuthUserService).userChanges.subscribe((user) => {
      const isOther = user?.id !== this.user()?.id;
      this.user.set(user);
      if (isOther) this.startOver();
    });
  }

  private startOver(): void {
    this.driverChanges.next();
    this.reading = undefined;
    this.runs.next(undefined);
    this.stops.set([]);
    if (this.user()) void this.refresh();
  }

  hold(run: DeliveryModel): void {
    // Keeps the stops in the order in which the driver has arranged them so far.
    const places = new Map(
      this.held()?.id === run.id ? this.stops().map(({ id }, place) => [id, place]) : [],
    );
    const placeOf = ({ id }: DeliveryLineModel) => places.get(id) ?? places.size;
    const stops = [...(run.lines ?? [])].sort((one, other) => placeOf(one) - placeOf(other));
    this.keep(inRouteOrder(stops), run);
    this.runs.next(run);
  }

  private keep(stops: readonly DeliveryLineModel[], run = this.held()): void {
    if (run) run.lines = [...stops];
    this.stops.set(stops);
  }

  /** Changes or arranges the stops on the phone, before the server has saved it. */
  setStops(stops: readonly DeliveryLineModel[]): void {
    this.edits++;
    this.keep(stops);
  }

  /** Ignores a stop of another run: its request may have been sent before another driver signed in. */
  add(stop: DeliveryLineModel): void {
    if (stop.delivery_list?.id === this.held()?.id && !stopOf(this.stops(), stop.order))
      this.setStops([...this.stops(), stop]);
  }

  remove(order: OrderModel): void {
    this.setStops(this.stops().filter((stop) => stop.order?.id !== order.id));
  }

  /**
   * Reads the loaded run again, or looks for one if none is loaded. A driver without an open run gets a new one.
   * Resolves when that has ended, also when it has failed.
   */
  refresh(): Promise<void> {
    if (this.reading) return this.reading;
    const reading = this.read().finally(() => {
      if (this.reading === reading) this.reading = undefined;
    });
    return (this.reading = reading);
  }

  private async read(): Promise<void> {
    this.failure.set(undefined);
    const found = this.held() ? this.readHeld() : this.find().pipe(map((answer) => answer.getModels()[0]));
    await this.take(
      found.pipe(switchMap((run) => (run && run.status !== 'complete' ? of(run) : this.create()))),
    ).catch((failure: unknown) => {
      console.error(failure);
      this.failure.set(failure);
    });
  }

  /** Shows the run that the request returns, unless another driver has signed in meanwhile. */
  private take(coming: Observable<DeliveryModel>): Promise<DeliveryModel | undefined> {
    const run = coming.pipe(
      takeUntil(this.driverChanges),
      tap((one) => this.hold(one)),
    );
    return lastValueFrom(run, { defaultValue: undefined });
  }

  /** Requests the driver's open run. Without one, the list is empty. */
  find(): Observable<QueryResult<DeliveryModel>> {
    return defer(() =>
      this.store.findAll(DeliveryModel, {
        ...WITH_STOPS,
        filter: { user: this.user()?.id, status__in: 'draft,assigned,in_progress' },
        page: { size: 1 },
      }),
    );
  }

  /**
   * Reads the loaded run again and shows it, even if the server has closed it. Resolves to undefined when no run is
   * loaded or the request fails.
   */
  async update(): Promise<DeliveryModel | undefined> {
    return this.held() && this.take(this.readHeld()).catch(() => undefined);
  }

  private readHeld(): Observable<DeliveryModel> {
    return defer(() => {
      const { edits } = this;
      return (
        this.store
          .findRecord(DeliveryModel, this.value().id, WITH_STOPS)
          // The driver has changed the stops since the request was sent: its answer is outdated.
          .pipe(switchMap((run) => (edits === this.edits ? of(run) : this.readHeld())))
      );
    });
  }

  /** Creates a new run. If the request fails, the former one stays. */
  async startNew(): Promise<void> {
    await this.take(this.create()).catch(console.error);
  }

  private create(): Observable<DeliveryModel> {
    const user = this.user();
    return user ? this.store.createRecord(DeliveryModel, { user, status: 'draft' }).save() : EMPTY;
  }

  /** Reads the status of the run's stops from the server again. */
  async updateStatuses(): Promise<void> {
    const ids = this.stops().map(({ id }) => id);
    if (!ids.length) return;
    const reading = this.store.findAllPages2(DeliveryLineModel, {
      fields: 'id,status',
      filter: { id__in: ids.join(',') },
    });
    const answer = await firstValueFrom(reading).catch(() => undefined);
    for (const found of answer?.getModels() ?? [])
      this.stops()
        .find(({ id }) => id === found.id)
        ?.takeOver(found, ['status']);
  }

  // This app doesn't use the members below.

  /** Emits the loaded run at once, then every other that takes its place. */
  readonly changes = this.runs.pipe(filter((run) => run !== undefined));
}
