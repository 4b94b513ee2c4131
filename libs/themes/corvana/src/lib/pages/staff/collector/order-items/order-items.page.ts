import { Component, effect, inject, input, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { QOVConfig } from '@qov/core/services';
import type { OrderLineModel } from '@qov/plugins/store';
import { addOutline, barcodeOutline } from 'ionicons/icons';
import { WidgetConnectionErrorComponent } from '../../../../components/widget-connection-error/widget-connection-error.component';
import {
  LoadedComponent,
  MoreComponent,
  oneAtATime,
  pageVisits,
  PullToRefreshComponent,
} from '../../../../kit';
import { StaffHeaderComponent } from '../../shared';
import { ItemRowComponent } from './item-row.component';
import { LineActions } from './line-actions';
import { LinePicking } from './line-picking';
import { OrderItems } from './order-items';

/** One of three lists of an order's lines: those still to pick, those with a problem, or those picked. */
@Component({
  selector: 'market-collector-order-items',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    ItemRowComponent,
    LoadedComponent,
    MoreComponent,
    PullToRefreshComponent,
    StaffHeaderComponent,
    WidgetConnectionErrorComponent,
  ],
  templateUrl: './order-items.page.html',
  styleUrl: './order-items.page.css',
})
export class OrderItemsPage {
  /** The order's id, from the route. */
  readonly id = input.required<string>();
  /** Which of these lists to show: a `LineFilter`, from the route's parameter `f`. */
  readonly f = input.required<string>();

  private readonly settings = inject(QOVConfig).storeSettings;
  protected readonly icons = { addOutline, barcodeOutline };
  protected readonly items = new OrderItems(this.id, this.f);
  private readonly picking = new LinePicking(this.items, this.settings);
  private readonly actions = new LineActions(this.items, this.picking, this.settings);
  /** One action at a time: a second tap, before the first has opened its dialog, must not start on another line. */
  private readonly begin = oneAtATime((work: () => Promise<void>) => work());

  protected readonly doRefresh = () => this.items.loaded.refresh();

  constructor() {
    const visits = pageVisits();
    effect(() => {
      if (visits() > 1) untracked(() => this.items.comeBack());
    });
  }

  protected openMenu(line: OrderLineModel): void {
    void this.begin(() => this.actions.presentActionSheet(line));
  }

  protected pick(line: OrderLineModel): void {
    void this.begin(() => this.picking.prePicking(line));
  }

  protected addItem(replaced?: OrderLineModel): void {
    void this.begin(() => this.picking.addExtraOrReplaceItem(replaced));
  }

  protected scan(): void {
    void this.begin(() => this.picking.scanBarcode());
  }

  protected typeCode(): void {
    void this.begin(() =>
      this.f() === 'collect' ? this.picking.manualBarcode() : this.picking.manualReplacement(),
    );
  }
}
