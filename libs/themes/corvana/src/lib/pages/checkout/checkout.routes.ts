import type { Routes } from '@angular/router';
import { CheckoutGuard } from '../../guards/checkout.guard';
import { ConnectionGuard } from '../../guards/connection.guard';

/** From the cart to the placed order. */
export const CHECKOUT_ROUTES: Routes = [
  {
    path: '',
    canActivate: [ConnectionGuard, CheckoutGuard],
    children: [
      {
        path: '',
        pathMatch: 'full',
        loadComponent: () => import('./checkout.page').then((file) => file.CheckoutPage),
      },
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
      {
        path: 'review-order',
        loadComponent: () => import('./review-order/review-order.page').then((file) => file.ReviewOrderPage),
      },
      {
        path: 'order-success/:id',
        loadComponent: () =>
          import('./order-success/order-success.page').then((file) => file.OrderSuccessPage),
      },
    ],
  },
];
