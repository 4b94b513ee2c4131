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
  /** The status that the stop gets, and the last part of the URL that sets it. */
  end: 'complete' | 'problem';
  /** The stop's id. */
  id(): string;
  /** Set when this stop has kept the run from being closed: the server then saves the stop without the run. */
  skip(): string | undefined;
  /** The related records to load with the stop. */
  include: string;
  /** Loads what the order in the answer lacks. */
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
          // The stop can be over already, if the app was closed before the answer to its last save arrived.
          stop?.order && !isOver(stop)
            ? readOrder(stop.order).pipe(map((order) => ({ stop, order })))
            : of(null),
        ),
      ),
  });
  const driver = latestCustomerId();
  const openedBy = untracked(driver);
  const isSameDriver = computed(() => driver() === openedBy);
  const order = computed(() => (isSameDriver() && loaded.hasValue() ? loaded.value()?.order : undefined));
  const leave = () => navigation.navigateBack(JOURNEY, { replaceUrl: true });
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
    // Another driver has signed in since this page was opened, and has come back to it.
    if (!untracked(isSameDriver))
      void navigation.navigateBack('/staff/delivery/delivery-list', { replaceUrl: true });
  });

  const finish = lastStep(
    isEnded,
    () => isEnded(loaded.value()!.stop),
    // The stop of a cancelled order ends with a problem.
    () => (end === 'complete' ? order() : undefined),
  );
  const boxes = orderBoxes(() => [order() ?? []].flat());
  return {
    /** Undefined until it is loaded. */
    order,
    boxes: computed(() => boxes().get(order()?.id ?? '')),
    pictures,

    /** Resolves to false, after a message, if the store requires a photo and there is none. */
    async checkForPictures(): Promise<boolean> {
      const isFine = !settings()?.picture_mandatory || pictures().length > 0;
      if (!isFine) await dialogs.tell('Atenção!', 'Fotos são obrigatórias para concluir a entrega');
      return isFine;
    },

    /** Saves how the stop ended, then goes back to the journey. */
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
