import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { isPricedByKilo, whyFailed } from '@qov/core/data';
import { BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { OrderLineModel } from '@qov/plugins/store';
import { add, checkmark, remove } from 'ionicons/icons';
import { EMPTY, firstValueFrom, tap } from 'rxjs';
import { ProductFirstImageComponent } from '../../../../components/product-first-image/product-first-image.component';
import { Dialogs, LoadedComponent, loadOnce, oneAtATime } from '../../../../kit';
import { StaffHeaderComponent } from '../../shared';
import { saveMarks } from '../line-marks';
import { notesText } from '../line-notes';
import { excessText, getTotalQty, weightText } from '../line-quantities';
import { CollectorHelperService } from '../services/collector-helper.service';

const CHANGED_ELSEWHERE = ['quantity_fulfilled', 'cancelled', 'replaced'] as const;

/** The page on which the collector confirms how much of a line was picked. */
@Component({
  selector: 'market-collector-item-pick',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    LoadedComponent,
    ProductFirstImageComponent,
    StaffHeaderComponent,
  ],
  templateUrl: './item-pick.page.html',
  styleUrl: './item-pick.page.css',
})
export class ItemPickPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly collector = inject(CollectorHelperService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly settings = inject(QOVConfig).storeSettings;

  /** The order's id, from the route. */
  readonly order = input.required<string>();
  /** The line's id, from the route. */
  readonly orderLine = input.required<string>();

  /** The quantity just found, set by the page before. It counts once: reopening this URL must not add it again. */
  private readonly found = this.collector.quantity_fulfilled;
  protected readonly icons = { add, checkmark, remove };
  protected readonly loaded = loadOnce(() => this.loadOrderLine(this.orderLine()));
  protected readonly line = computed(() => this.loaded.value());
  protected readonly isWeighed = computed(() => isPricedByKilo(this.line().sold));
  /** The picked quantity, with what was saved earlier: in units, or in kilograms for weighed products. */
  protected readonly fulfilledQty = signal(0);
  private readonly roundedQty = computed(() => Number(this.fulfilledQty().toFixed(4)));
  /** Whether the collector may exceed the ordered quantity without being asked again, after "Sim para todos". */
  private allowExtra = false;
  /** The quantity sent last: the server may have saved it even if its answer was lost. */
  private sent?: number;

  protected readonly getTotalQty = computed(() => getTotalQty(this.line()));
  protected readonly notes = computed(() => notesText(this.line()));
  protected readonly canDecrease = computed(
    () => this.fulfilledQty() > 1 && this.fulfilledQty() > this.line().quantity_fulfilled,
  );

  constructor() {
    this.collector.quantity_fulfilled = 0;
  }

  private loadOrderLine(id: string) {
    // After a restart of the app the found quantity is unknown, and so is whether it was saved.
    if (!this.found) {
      void this.navigation.navigateBack(`/staff/collector/order-info/${this.order()}`, { replaceUrl: true });
      return EMPTY;
    }
    return this.store
      .findRecord(OrderLineModel, id, { include: 'product' })
      .pipe(tap((line) => this.fulfilledQty.set(Number(line.quantity_fulfilled) + this.found)));
  }

  protected getFulfilledQty(writeUnity = false): string {
    if (this.isWeighed()) return weightText(this.fulfilledQty());
    return `${Math.round(this.fulfilledQty())}${writeUnity ? ' unid.' : ''}`;
  }

  protected decreaseQty(): void {
    if (this.canDecrease()) this.fulfilledQty.update((quantity) => quantity - 1);
  }

  protected async increaseQty(): Promise<void> {
    const { quantity, replaces } = this.line();
    if (this.fulfilledQty() < quantity || replaces || (await this.mayExceedOrder()))
      this.fulfilledQty.update((picked) => picked + 1);
  }

  private async mayExceedOrder(): Promise<boolean> {
    if (!this.settings()?.allow_order_changes) {
      await this.refuse();
      return false;
    }
    if (this.allowExtra) return true;
    const answer = await this.dialogs.askWhich('Atenção', 'Quantidade acima do pedido, deseja continuar?', {
      cancel: 'Não',
      always: 'Sim para todos',
      once: 'Sim',
    });
    this.allowExtra = answer === 'always';
    return answer !== undefined;
  }

  private refuse(): Promise<boolean> {
    return this.dialogs.tell('Atenção', 'Ação não autorizada.');
  }

  protected async pickQty(): Promise<void> {
    const { quantity, quantity_fulfilled: saved } = this.line();
    const least = Math.max(0, saved);
    if (this.isWeighed() || least > quantity) return;
    const options = Array.from({ length: quantity - least + 1 }, (_, more) => ({
      text: String(least + more),
      value: least + more,
    }));
    const chosen = await this.dialogs.decide('Selecione a quantidade', undefined, options, {
      chosen: this.fulfilledQty(),
    });
    if (chosen !== undefined) this.fulfilledQty.set(chosen);
  }

  protected readonly lineReady = oneAtATime(async () => {
    const [isMine] = await Promise.all([this.collector.isThisMyOrder(this.order()), this.catchUp()]);
    if (!isMine) return;
    if (this.line().cancelled || this.line().replaced) return this.tellGone();
    if (this.isBeyondRights()) return this.refuse();
    const isAdded = Boolean(this.line().replaces) || this.collector.addedLines.has(this.line().id);
    const excess = excessText(this.line(), this.roundedQty(), isAdded);
    const question = `Confirmar a separação de ${this.getFulfilledQty(true)} desse item?`;
    if (!(await this.dialogs.ask('Separação', `${excess} ${question}`.trim()))) return;
    try {
      await this.dialogs.during('Processando', () => this.saveLine());
    } catch (failure) {
      return this.errorAlert(failure);
    }
    this.collector.pickedLine = this.line();
    await this.backToOrderItem();
  });

  /** Reads the line again: another collector may have picked some of it, or removed it from the order. */
  private async catchUp(): Promise<void> {
    const query = { fields: CHANGED_ELSEWHERE.join(',') };
    const reading = this.store.findRecord(OrderLineModel, this.orderLine(), query);
    // A failure is ignored here: the save that follows reports its own.
    const now = await firstValueFrom(reading).catch(() => undefined);
    if (!now) return;
    const more = now.quantity_fulfilled - this.line().quantity_fulfilled;
    if (now.quantity_fulfilled !== this.sent) this.fulfilledQty.update((picked) => picked + more);
    this.line().takeOver(now, CHANGED_ELSEWHERE);
  }

  private async tellGone(): Promise<void> {
    await this.dialogs.tell('Atenção', 'Este item não está no pedido.');
    await this.backToOrderItem();
  }

  /** Whether more was found than this collector may pick: the found quantity was added without a check. */
  private isBeyondRights(): boolean {
    const { quantity, quantity_fulfilled: saved, replaces } = this.line();
    const mayExceed = this.isWeighed() || replaces || this.settings()?.allow_order_changes;
    return !mayExceed && this.fulfilledQty() > Math.max(quantity, saved);
  }

  private async saveLine(): Promise<void> {
    const quantity_fulfilled = this.roundedQty();
    this.sent = quantity_fulfilled;
    const isComplete = this.isWeighed() || quantity_fulfilled >= this.line().quantity;
    await saveMarks(this.store, this.line(), { quantity_fulfilled, ...(isComplete && { collected: 1 }) });
  }

  private async errorAlert(failure: unknown): Promise<void> {
    const why = whyFailed(failure);
    if (why.isSignedOut || why.isInaccessible) await this.collector.tellUnsaved(failure);
    else await this.dialogs.tell('Atenção', 'Ocorreu um erro na separação, tente novamente.');
  }

  /** Leads back to the list that the collector came from. */
  protected async backToOrderItem(): Promise<void> {
    const { item_function: list } = this.collector;
    await this.navigation.navigateBack(
      `/staff/collector/${list ? `order-items/${this.order()}/${list}` : `order-info/${this.order()}`}`,
      { replaceUrl: true },
    );
  }
}
