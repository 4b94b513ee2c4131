import type { Routes } from '@angular/router';
import { signedIn } from '../../guards/signed-in.guard';
import { soon } from '../placeholder/soon';
import { PERSONAL_LISTS } from '../shopping/product-lists/product-lists.routes';

const addressForm = () => import('../address-form/address-form.page').then((file) => file.AddressFormPage);
const cardForm = () => import('../card-form/card-form.page').then((file) => file.PaymentFormPage);

/** The customer's own pages. */
export const DASHBOARD_ROUTES: Routes = [
  {
    path: '',
    pathMatch: 'full',
    loadComponent: () => import('./menu/menu.page').then((file) => file.CdashRootPage),
  },
  {
    path: 'my-orders',
    canActivate: [signedIn],
    loadComponent: () => import('./my-orders/my-orders.page').then((file) => file.MyOrdersPage),
  },
  {
    path: 'order-details/:id',
    canActivate: [signedIn],
    loadComponent: () => import('./order-details/order-details.page').then((file) => file.OrderDetailsPage),
  },
  { path: 'account-info', ...soon('Minha conta') },
  { path: 'account-info/edit', ...soon('Minha conta') },
  { path: 'change-password', ...soon('Trocar senha') },
  { path: 'payment-book', ...soon('Meus cartões') },
  { path: 'payment-book/add', loadComponent: cardForm },
  { path: 'payment-book/:paymentId', loadComponent: cardForm },
  { path: 'address-book', ...soon('Meus endereços') },
  { path: 'address-book/add', loadComponent: addressForm },
  { path: 'address-book/:addressId', loadComponent: addressForm },
  {
    path: 'barbecue',
    loadComponent: () => import('./barbecue/barbecue.page').then((file) => file.BarbecuePage),
  },
  {
    path: 'barbecue/calc/:m/:f/:c/:b',
    loadComponent: () => import('./barbecue/barbecue-calc.page').then((file) => file.BarbecueCalcPage),
  },
  { path: 'about', ...soon('Sobre') },
  ...PERSONAL_LISTS,
];
