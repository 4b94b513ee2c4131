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
        title: 'Finalizar compra',
        pathMatch: 'full',
        loadComponent: () => import('./checkout.page').then((file) => file.CheckoutPage),
      },
      {
        path: 'select-shipping',
        title: 'Método de entrega',
        loadComponent: () =>
          import('./select-shipping/select-shipping.page').then((file) => file.SelectShippingPage),
      },
      {
        path: 'booking',
        title: 'Dia e horário',
        loadComponent: () => import('./booking/select-datetime.page').then((file) => file.SelectDatetimePage),
      },
      {
        path: 'select-payment',
        title: 'Pagamento',
        loadComponent: () =>
          import('./select-payment/select-payment.page').then((file) => file.SelectPaymentPage),
      },
      {
        path: 'review-order',
        title: 'Revisão do pedido',
        loadComponent: () => import('./review-order/review-order.page').then((file) => file.ReviewOrderPage),
      },
      {
        path: 'order-success/:id',
        title: 'Compra realizada',
        loadComponent: () =>
          import('./order-success/order-success.page').then((file) => file.OrderSuccessPage),
      },
    ],
  },
];
