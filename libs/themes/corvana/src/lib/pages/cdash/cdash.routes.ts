/*
 * Maps the paths of the customer area to pages whose code is fetched on first use. The signedIn
 * guard stands before the orders, account, password, card and address pages, while the menu,
 * barbecue and about pages open without it. The router takes the first route that matches, so the
 * order of the entries matters wherever a fixed word and a parameter compete for the same place.
 */
import type { Routes } from '@angular/router';
import { signedIn } from '../../guards/signed-in.guard';
import { PERSONAL_LISTS } from '../shopping/product-lists/product-lists.routes';

/**
 * Serves both the add route and the :addressId route; only the latter supplies an addressId.
 */
const addressForm = () => import('../address-form/address-form.page').then((file) => file.AddressFormPage);
const cardForm = () => import('../card-form/card-form.page').then((file) => file.PaymentFormPage);

/** The customer's own pages. */
export const CDASH_ROUTES: Routes = [
  {
    path: '',
    title: 'Perfil',
    pathMatch: 'full',
    // With a full match, this entry applies only when nothing follows the area's own path.
    loadComponent: () => import('./menu/menu.page').then((file) => file.CdashRootPage),
  },
  {
    path: 'my-orders',
    title: 'Meus pedidos',
    canActivate: [signedIn],
    loadComponent: () => import('./my-orders/my-orders.page').then((file) => file.MyOrdersPage),
  },
  {
    path: 'order-details/:id',
    title: 'Detalhes do pedido',
    canActivate: [signedIn],
    // The id reaches the page as text: order-details/17 gives '17'.
    loadComponent: () => import('./order-details/order-details.page').then((file) => file.OrderDetailsPage),
  },
  {
    path: 'account-info',
    title: 'Minha conta',
    canActivate: [signedIn],
    loadComponent: () => import('./account-info/account-info.page').then((file) => file.AccountInfoPage),
  },
  {
    path: 'account-info/edit',
    title: 'Minha conta',
    canActivate: [signedIn],
    // The form page names /cdash/account-info as its way back, so a new path for the route above
    // has to be changed there too.
    loadComponent: () => import('./account-info/account-form.page').then((file) => file.AccountFormPage),
  },
  {
    path: 'change-password',
    title: 'Mudar senha',
    canActivate: [signedIn],
    loadComponent: () =>
      import('./change-password/change-password.page').then((file) => file.ChangePasswordPage),
  },
  {
    path: 'payment-book',
    title: 'Meus cartões',
    canActivate: [signedIn],
    // Of the two card form routes that follow, add must stay ahead of :paymentId. In the other
    // order, payment-book/add would open the form with 'add' as the payment's id.
    loadComponent: () => import('./payment-book/payment-book.page').then((file) => file.PaymentBookPage),
  },
  { path: 'payment-book/add', title: 'Cartão de crédito', canActivate: [signedIn], loadComponent: cardForm },
  {
    path: 'payment-book/:paymentId',
    title: 'Cartão de crédito',
    canActivate: [signedIn],
    loadComponent: cardForm,
  },
  {
    path: 'address-book',
    title: 'Meus endereços',
    canActivate: [signedIn],
    // Here too the add route has to come before the one with the parameter.
    loadComponent: () => import('./address-book/address-book.page').then((file) => file.AddressBookPage),
  },
  {
    path: 'address-book/add',
    title: 'Cadastro de endereço',
    canActivate: [signedIn],
    loadComponent: addressForm,
  },
  {
    path: 'address-book/:addressId',
    title: 'Cadastro de endereço',
    canActivate: [signedIn],
    loadComponent: addressForm,
  },
  {
    path: 'barbecue',
    title: 'Meu churrasco',
    loadComponent: () => import('../barbecue/barbecue.page').then((file) => file.BarbecuePage),
  },
  {
    path: 'barbecue/calc/:m/:f/:c/:b',
    title: 'Meu churrasco',
    // All four values must be in the address: barbecue/calc/4/3/2/5 gives m '4', f '3', c '2' and
    // b '5', as text. With fewer segments this route doesn't match.
    loadComponent: () => import('../barbecue/barbecue-calc.page').then((file) => file.BarbecueCalcPage),
  },
  {
    path: 'about',
    title: 'Sobre',
    loadComponent: () => import('./about/about.page').then((file) => file.AboutPage),
  },
  ...PERSONAL_LISTS,
];
