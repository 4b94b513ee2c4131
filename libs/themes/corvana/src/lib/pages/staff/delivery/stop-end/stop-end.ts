import { computed, effect, inject, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/nav-controller';
import { pathSegment } from '@qov/core/data';
import { BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { DeliveryLineModel, type OrderModel } from '@qov/plugins/store';
import { defer, map, of, switchMap, type Observable } from 'rxjs';
import { Dialogs, latestCustomerId, pageVisits } from '../../../../kit';
import { lastStep } from '../../hand-over';
import { orderBoxes } from '../../shared';
import { DeliveryHelperService } from '../services/delivery-helper.service';
import { isOver } from '../services/stops';

const JOURNEY = '/staff/delivery/delivery-journey';

interface Options {
  /** What the server calls it. */
  end: 'complete' | 'problem';
  /** The stop's id. */
  id(): string;
  /** Whether the run itself cannot be saved, because of this stop. */
  skip(): string | undefined;
  /** What to read together with the stop. */
  include: string;
  /** Completes the order that has come with the stop. */
  readOrder?(order: OrderModel): Observable<OrderModel>;
}

/** For a page that ends a stop of the driver's run, with photos as a proof. */
export function stopEnd({ end, id, skip, include, readOrder = of }: Options) {
  const store = inject(BrevaneDataStore);
  const helper = inject(DeliveryHelperService);
  const dialogs = inject(Dialogs);
  const navigation = inject(NavController);
  const settings = inject(QOVConfig).storeSettings;
  const pictures = signal<readonly string[]>([]);

  const loaded = rxResource({
    params: id,
    stream: ({ params }) =>
      store.findRecord(DeliveryLineModel, params, { include }).pipe(
        switchMap((stop) =>
          // One that is over is opened by an app that was closed before it heard so.
          stop?.order && !isOver(stop)
            ? readOrder(stop.order).pipe(map((order) => ({ stop, order })))
            : of(null),
        ),
      ),
  });
  const driver = latestCustomerId();
  const opener = untracked(driver);
  const isOpeners = computed(() => driver() === opener);
  const order = computed(() => (isOpeners() && loaded.hasValue() ? loaded.value()?.order : undefined));
  const leave = () => navigation.navigateBack(JOURNEY);
  effect(() => {
    const [failure, isMissing] = [loaded.error(), loaded.hasValue() && !loaded.value()];
    untracked(() => {
      if (failure) void dialogs.tell('Erro!', 'Ocorreu um erro, por favor tente novamente');
      if (failure || isMissing) void leave();
    });
  });

  const isEnded = (by?: DeliveryLineModel) =>
    store
      .findRecord(DeliveryLineModel, id(), { fields: 'id,status,notes' })
      .pipe(map(({ status, notes }) => status === end && (!by || notes === by.notes)));
  const visits = pageVisits();
  effect(() => {
    visits();
    // Another driver has signed in over the page, and comes back to it.
    if (!untracked(isOpeners)) void navigation.navigateBack('/staff/delivery/delivery-list');
  });

  const finish = lastStep(isEnded, () => isEnded(loaded.value()!.stop));
  const boxes = orderBoxes(() => [order() ?? []].flat());
  return {
    /** Undefined until it has come. */
    order,
    boxes: computed(() => boxes().get(order()?.id ?? '')),
    pictures,

    /** Says so where the store wants a photo and there is none. */
    async checkForPictures(): Promise<boolean> {
      const isFine = !settings()?.picture_mandatory || pictures().length > 0;
      if (!isFine) await dialogs.tell('Atenção!', 'Fotos são obrigatórias para concluir a entrega');
      return isFine;
    },

    /** Tells the server, and goes back to the journey once it knows. */
    async send(message: string, proof: Pick<DeliveryLineModel, 'notes' | 'recipient_taxvat'>): Promise<void> {
      const { stop } = loaded.value()!;
      const address = `api/store/delivery-line/${pathSegment(stop.id)}/${end}/`;
      const save = defer(() => {
        const run = helper.deliveryList;
        if (run) run.position_index = (run.position_index ?? 0) + 1;
        Object.assign(stop, proof, { files: pictures() }, skip() && { skip_delivery_save: true });
        return stop.save(null, null, address);
      });
      if (await finish(message, () => save)) await leave();
    },
  };
}
