import type { Routes } from '@angular/router';
import { CheckoutGuard } from '../../guards/checkout.guard';
import { ConnectionGuard } from '../../guards/connection.guard';
import { soon } from '../placeholder/soon';

/** From the cart to the placed order. */
export const CHECKOUT_ROUTES: Routes = [
  {
    path: '',
    canActivate: [ConnectionGuard, CheckoutGuard],
    children: [
      { path: '', pathMatch: 'full', ...soon('Finalizar compra') },
      {
        path: 'select-shipping',
        loadComponent: () =>
          import('./select-shipping/select-shipping.page').then((file) => file.SelectShippingPage),
      },
      {
        path: 'booking',
        loadComponent: () => import('./booking/select-datetime.page').then((file) => file.SelectDatetimePage),
      },
      {
        path: 'select-payment',
        loadComponent: () =>
          import('./select-payment/select-payment.page').then((file) => file.SelectPaymentPage),
      },
      { path: 'review-order', ...soon('Revisar pedido') },
      { path: 'order-success/:id', ...soon('Pedido feito') },
    ],
  },
];
