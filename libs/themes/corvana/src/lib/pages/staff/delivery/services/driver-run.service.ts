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
  /** Counts what the driver has put in and taken out. */
  private edits = 0;

  readonly user = signal<UserModel | null>(null);
  /** Another driver has the phone now, or nobody. */
  readonly driverChanges = new Subject<void>();

  readonly held = toSignal(this.runs, { requireSync: true });
  readonly stops = signal<readonly DeliveryLineModel[]>([]);
  /** Every run that is held, the latest at once. */
  readonly changes = this.runs.pipe(filter((run) => run !== undefined));

  /** One that is closed makes room for the next, which may take a while to come. */
  readonly hasValue = computed(() => this.held() !== undefined && this.held()!.status !== 'complete');
  readonly value = () => this.held()!;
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
    // A driver who has begun to arrange his stops goes on from there.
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

  /** Changes or arranges the stops on the phone, ahead of the server. */
  setStops(stops: readonly DeliveryLineModel[]): void {
    this.edits++;
    this.keep(stops);
  }

  /** Answers can come late: another driver may have the phone by then. */
  add(stop: DeliveryLineModel): void {
    if (stop.delivery_list?.id === this.held()?.id && !stopOf(this.stops(), stop.order))
      this.setStops([...this.stops(), stop]);
  }

  remove(order: OrderModel): void {
    this.setStops(this.stops().filter((stop) => stop.order?.id !== order.id));
  }

  /**
   * Reads the held run anew, or looks for one where none is held; whoever has no open run gets a new one.
   * Resolves when that has ended, well or not.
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

  /** Holds a run once it comes, unless somebody else has the phone by then. */
  private take(coming: Observable<DeliveryModel>): Promise<DeliveryModel | undefined> {
    const run = coming.pipe(
      takeUntil(this.driverChanges),
      tap((one) => this.hold(one)),
    );
    return lastValueFrom(run, { defaultValue: undefined });
  }

  /** The driver's open run, if there is one. */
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
   * Asks now what has become of the held run, and holds the answer, also where the server has closed the run.
   * Resolves to nothing when that cannot be found out.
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
          // The answer may not know yet what has changed while it was on its way.
          .pipe(switchMap((run) => (edits === this.edits ? of(run) : this.readHeld())))
      );
    });
  }

  /** Begins a new run. Without an answer the former one stays. */
  async startNew(): Promise<void> {
    await this.take(this.create()).catch(console.error);
  }

  private create(): Observable<DeliveryModel> {
    const user = this.user();
    return user ? this.store.createRecord(DeliveryModel, { user, status: 'draft' }).save() : EMPTY;
  }

  /** Writes what the server has made of the stops into those that are held. */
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
}
