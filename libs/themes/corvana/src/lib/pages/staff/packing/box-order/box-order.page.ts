/*
 * Lets a packer record the boxes of one order, print their labels and mark the packing as
 * finished. The order and its box record load together; if there is no record and the order is not
 * cancelled, the page asks for a code, creates the record and opens the form for a box. Changes to
 * the server go through `save`, which checks for a cancellation first and answers undefined on
 * failure, so callers go on only with a result. The flag `mayBeSaved` links one creation to the
 * next: after a failed one, the boxes are read again before anything is created.
 */
import {
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  type Signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { NavController } from '@ionic/angular/nav-controller';
import { pathSegment, type AbstractModel } from '@qov/core/data';
import { BrevaneDataStore, DocumentViewer } from '@qov/core/services';
import { BoxLineModel, BoxModel, OrderModel, type BoxKind } from '@qov/plugins/store';
import { firstValueFrom, forkJoin, map, type Observable } from 'rxjs';
import { WidgetConnectionErrorComponent } from '../../../../components/widget-connection-error/widget-connection-error.component';
import {
  Dialogs,
  EnterLeadsOnDirective,
  LoadedComponent,
  loadOnVisit,
  oneAtATime,
  presence,
} from '../../../../kit';
import {
  BOX_KINDS,
  BoxCountsComponent,
  BoxKindComponent,
  cancellationCheck,
  isCancelled,
  isRefusedAsCancelled,
  OrderSteps,
  release,
  StaffHeaderComponent,
} from '../../shared';
import { Packers } from '../packers.service';

const LIST = '/staff/packing/packing-list';
/**
 * The document is shown and forgotten under this same name, so both calls must use the constant.
 */
const LABELS = 'Etiquetas.pdf';

/** The boxes into which a packer puts an order, with their labels. */
@Component({
  selector: 'qov-box-order',
  imports: [
    BoxCountsComponent,
    BoxKindComponent,
    EnterLeadsOnDirective,
    IonButton,
    IonContent,
    IonFooter,
    IonInput,
    IonRouterLink,
    IonSelect,
    IonSelectOption,
    LoadedComponent,
    ReactiveFormsModule,
    RouterLink,
    StaffHeaderComponent,
    WidgetConnectionErrorComponent,
  ],
  templateUrl: './box-order.page.html',
  styleUrl: './box-order.page.css',
})
export class BoxOrderPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly steps = inject(OrderSteps);
  private readonly dialogs = inject(Dialogs);
  private readonly packers = inject(Packers);
  private readonly navigation = inject(NavController);
  private readonly documents = inject(DocumentViewer);
  private readonly page = inject(DestroyRef);
  private readonly isHere = presence();

  /** From the route. */
  readonly id = input.required<string>();

  /**
   * `forkJoin` gives a value only when both requests have answered and fails if either does, so an
   * undefined `boxList` in a loaded value means that no record was found, not that it is still on
   * its way.
   */
  protected readonly loaded = loadOnVisit(() =>
    forkJoin({
      order: this.store.findRecord(OrderModel, this.id(), {
        fields: 'user,order_num,shipping_address,warehouse,lines,remote_id,step,status,packer_assigned',
        include: 'user,shipping_address,warehouse,lines,step',
      }),
      boxList: this.loadBoxes(),
    }),
  );
  protected readonly order = computed(() => this.loaded.value().order);
  /** The record that holds the order's boxes; undefined until the packer has begun. */
  protected readonly boxList = linkedSignal(() =>
    this.loaded.hasValue() ? this.loaded.value().boxList : undefined,
  );
  /**
   * Empty while there is no record, so the counts below start at 0 and the first suggested code is
   * "001".
   */
  protected readonly boxLines = computed(() => this.boxList()?.lines ?? []);
  protected readonly regularBoxes = this.countOf('regular');
  protected readonly frozenBoxes = this.countOf('frozen');
  protected readonly fragileBoxes = this.countOf('fragile');

  protected readonly showBoxForm = signal(false);
  protected readonly form = new FormGroup({
    code: new FormControl('', { nonNullable: true }),
    type: new FormControl<BoxKind>('regular', { nonNullable: true, validators: [Validators.required] }),
  });
  protected readonly kinds = Object.entries(BOX_KINDS).map(([value, { name }]) => ({ value, name }));
  /**
   * The order is undefined until it is loaded, because `order()` reads the loaded value without a
   * check of its own.
   */
  private readonly isCancelledNow = cancellationCheck(
    () => (this.loaded.hasValue() ? this.order() : undefined),
    async () => {
      // Comes before `leave` and does not depend on it: `leave` skips the navigation when
      // `isHere()` is false, but the order is released either way.
      await release(this.order(), 'packer_assigned', this.packers.user(), this.dialogs);
      await this.leave();
    },
  );
  /** Whether to read the boxes again before the next save: the last one failed, but may have reached the server. */
  private mayBeSaved = false;

  constructor() {
    // Tracks `loaded` alone. It runs again after a refresh, but stops at the first line once the
    // answer contains a record.
    effect(() => {
      if (!this.loaded.hasValue() || this.loaded.value().boxList) return;
      // Untracked: each change of the order would ask again.
      untracked(() => {
        if (!isCancelled(this.order())) void this.createBoxList();
      });
    });
    this.page.onDestroy(() => void this.documents.forget(LABELS));
  }

  private countOf(kind: BoxKind): Signal<number> {
    // Lines of the kinds regular, regular and frozen give 2, 1 and 0 for the three counts.
    return computed(() => this.boxLines().filter(({ type }) => type === kind).length);
  }

  private loadBoxes(): Observable<BoxModel | undefined> {
    // An empty answer makes index 0 undefined, which the page takes as packing not yet begun. If
    // there are several records, the first is used.
    return this.store
      .findAll(BoxModel, { include: 'lines,order', filter: { order__id: this.id() } })
      .pipe(map((answer) => answer.getModels()[0]));
  }

  /** Asks for a code and creates the record for the boxes, then opens the form for the first one. */
  private readonly createBoxList = oneAtATime(async () => {
    const code = await this.dialogs.askFor('Criando empacotamento', {
      message: 'Código do empacotamento',
      placeholder: 'Código do empacotamento',
      value: this.order().order_num,
      yes: 'Ok',
      no: '',
      autocomplete: 'off',
    });
    // Without a code nothing is created, and `openBox` can ask again later.
    if (code === undefined) return;
    const begun = await this.save('Processando', async () => {
      await this.catchUp();
      const { order } = this.loaded.value();
      const user = this.packers.user();
      // If an earlier try did reach the server, `catchUp` has just put its record into `boxList`.
      // That one is used, with the code it already has, and the code entered now is dropped.
      return this.boxList() ?? this.create(this.store.createRecord(BoxModel, { order, user, code }));
    });
    if (!begun) return;
    this.boxList.set(begun);
    this.openBox();
  });

  protected openBox(): void {
    // `createBoxList` calls `openBox` itself at its end. That does not loop, since `boxList` is
    // set by then.
    if (!this.boxList()) {
      void this.createBoxList();
      return;
    }
    // Suggests the next number with three digits: two boxes give "003", and 999 give "1000", as
    // `padStart` never shortens. The type is not named, so it returns to its default, "regular".
    this.form.reset({ code: String(this.boxLines().length + 1).padStart(3, '0') });
    this.showBoxForm.set(true);
  }

  protected cancelBox(): void {
    this.showBoxForm.set(false);
    this.form.reset();
  }

  protected readonly addBox = oneAtATime(async () => {
    if (this.form.invalid) return;
    const { type, code } = this.form.getRawValue();
    const line = await this.save('Adicionando caixa', async () => {
      // Must be taken before `catchUp`, which may replace the list: the comparison below finds the
      // lines that have appeared since.
      const before = this.boxLines();
      await this.catchUp();
      const added = this.boxLines().filter(({ id }) => before.every((known) => known.id !== id));
      const box_list = this.boxList();
      // Say boxes 1 and 2 were known and the last try failed. If the server now also has box 3
      // with the same type and code, that try did take effect, and box 3 is returned instead of a
      // new one. An empty code is left out when a line is created, so a missing code is compared
      // as ''.
      return (
        added.find((box) => box.type === type && (box.code ?? '') === code) ??
        this.create(this.store.createRecord(BoxLineModel, { box_list, type, ...(code && { code }) }))
      );
    });
    if (!line) return;
    const boxList = this.boxList()!;
    // After `catchUp` the line can be in the list already; adding it again would count it twice.
    if (!this.boxLines().some(({ id }) => id === line.id)) boxList.lines = [...this.boxLines(), line];
    this.cancelBox();
    // A browser may repeat a request whose answer was lost, and add a box twice: show all that the server has.
    void this.loaded.refresh();
  });

  /** Reads the boxes again if the last save may have taken effect, so that another try adds nothing twice. */
  private async catchUp(): Promise<void> {
    if (!this.mayBeSaved) return;
    // The flag is cleared only after this read succeeds. If the read fails, the error ends the
    // save before anything is created, and the next try reads again.
    this.boxList.set(await firstValueFrom(this.loadBoxes()));
    this.mayBeSaved = false;
  }

  private async create<T extends AbstractModel>(record: T): Promise<T> {
    // Set before the request, so that it stays true if `save` throws: the record may exist on the
    // server although no answer came.
    this.mayBeSaved = true;
    await firstValueFrom(record.save());
    this.mayBeSaved = false;
    return record;
  }

  protected readonly finishOrder = oneAtATime(async () => {
    const order = this.order();
    const isDone = await this.save('Confirmando Empacotamento', async () => {
      // Changes the loaded order before it is saved, which is why a failure further down discards
      // the change.
      order.step = await firstValueFrom(this.steps.find('fulfillment_completed'));
      await firstValueFrom(order.save());
      return true;
    });
    if (isDone) await this.leave();
    else order.discardChanges();
  });

  private async leave(): Promise<void> {
    if (this.isHere()) await this.navigation.navigateBack(LIST, { replaceUrl: true });
  }

  protected readonly printShippingLabel = oneAtATime(async () => {
    const address = `api/store/order/${pathSegment(this.id())}/print_box_label/`;
    try {
      await this.documents.show(LABELS, async () => {
        // The cast only satisfies the type of the options. At run time the value is still
        // "arraybuffer", so the answer arrives as bytes for the PDF.
        const label = this.store.httget<ArrayBuffer>(address, { responseType: 'arraybuffer' as 'json' });
        // Cancels the request when the packer leaves the page.
        const bytes = await firstValueFrom(label.pipe(takeUntilDestroyed(this.page)));
        return new Blob([bytes], { type: 'application/pdf' });
      });
    } catch (failure) {
      console.error('The labels cannot be shown', failure);
    }
  });

  /** Resolves to undefined when the work fails or the order was cancelled, which the packer is told. */
  private async save<T>(message: string, work: () => Promise<T>): Promise<T | undefined> {
    try {
      // The check runs before each `work`. Undefined stands for "not done", so `work` must resolve
      // to something else, as `finishOrder` does with true.
      return await this.dialogs.during(message, async () =>
        (await this.isCancelledNow()) ? undefined : work(),
      );
    } catch (failure) {
      // The order can be cancelled between the check above and the request, and the server then
      // refuses. This case is tested first so that `tellFailure` does not report it as an ordinary
      // failure.
      if (await isRefusedAsCancelled(failure, this.order(), this.store)) return undefined;
      if (await this.packers.tellFailure(this.id(), failure)) await this.leave();
      return undefined;
    }
  }
}
