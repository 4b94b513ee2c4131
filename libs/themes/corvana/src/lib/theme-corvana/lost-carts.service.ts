import { inject, Injectable } from '@angular/core';
import { ShoppingCartService } from '@qov/plugins/store';
import { Dialogs } from '../kit';

/** Tells customers why their cart has changed: it was ordered, or changed on another device. */
@Injectable({ providedIn: 'root' })
export class LostCarts {
  constructor() {
    const dialogs = inject(Dialogs);
    inject(ShoppingCartService).lostCarts.subscribe((order) => {
      const news = order
        ? `Seu carrinho anterior virou o pedido #${order.order_num}`
        : 'Seu carrinho foi atualizado em outro aparelho';
      void dialogs.inTurn(() => dialogs.tell('Atenção', news));
    });
  }
}
