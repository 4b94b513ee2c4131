import { inject } from '@angular/core';
import {
  Router,
  UrlSegment,
  type CanMatchFn,
  type Route,
  type Routes,
  type UrlMatcher,
} from '@angular/router';
import { CoreDynamicPageLoaderResolver } from '@qov/core/dynamic-page-loader';
import { CorvanaResolver } from './corvana.resolver';
import { ThemeDynamicCorvanaComponent } from './dynamic/theme-dynamic-corvana.component';
import { CheckoutGuard } from './guards/checkout.guard';
import { ConnectionGuard } from './guards/connection.guard';
import { OnboardingGuard } from './guards/onboarding.guard';
import { CollectorGuard, DeliveryGuard, PackingGuard, PickupGuard } from './guards/staff-work.guards';
import { StaffGuard } from './guards/staff.guard';
import { ThemeCorvanaComponent } from './theme-corvana/theme-corvana.component';

/** A screen that is still to come. */
const soon = (heading: string): Route => ({
  loadComponent: () => import('./pages/placeholder/placeholder.page').then((file) => file.PlaceholderPage),
  data: { heading },
});

/** Takes any path. Since it is a parameter, every address gets a screen of its own to go back to. */
const anyPath: UrlMatcher = (segments) => ({
  consumed: segments,
  posParams: { path: new UrlSegment(segments.join('/'), {}) },
});

/** Whatever has no screen of its own is a page that the store's people may have written. */
const cmsPage: Route = {
  matcher: anyPath,
  component: ThemeDynamicCorvanaComponent,
  resolve: { page: CoreDynamicPageLoaderResolver },
};

/** Who was sent to the root by another path stays there: the server has a start page for it too. */
const isAskedFor: CanMatchFn = () => !inject(Router).currentNavigation()?.extractedUrl.root.hasChildren();

const staff: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'dashboard' },
  { path: 'dashboard', ...soon('Painel') },
  {
    path: 'collector',
    canActivate: [CollectorGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'order-list' },
      { path: 'order-list', ...soon('Separação') },
      { path: 'order-info/:id', ...soon('Pedido') },
      { path: 'order-items/:id/:f', ...soon('Itens do pedido') },
      { path: 'order-pick/:order/:orderLine', ...soon('Separar item') },
    ],
  },
  {
    path: 'delivery',
    canActivate: [DeliveryGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'delivery-list' },
      { path: 'delivery-list', ...soon('Entregas') },
      { path: 'delivery-info', ...soon('Entrega') },
      { path: 'delivery-route', ...soon('Rota') },
      { path: 'delivery-journey', ...soon('Em rota') },
      { path: 'delivery-problem/:id', ...soon('Problema na entrega') },
      { path: 'delivery-confirmation/:id', ...soon('Confirmar entrega') },
    ],
  },
  {
    path: 'pickup',
    canActivate: [PickupGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'pickup-list' },
      { path: 'pickup-list', ...soon('Retiradas') },
      { path: 'pickup-confirmation/:id', ...soon('Confirmar retirada') },
    ],
  },
  {
    path: 'packing',
    canActivate: [PackingGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'packing-list' },
      { path: 'packing-list', ...soon('Embalagem') },
      { path: 'box-order/:id', ...soon('Caixas do pedido') },
    ],
  },
];

const auth: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'sign-in' },
  { path: 'sign-up', ...soon('Criar conta') },
  { path: 'sign-in', ...soon('Entrar') },
  { path: 'sign-out', ...soon('Sair') },
  { path: 'forget-password', ...soon('Esqueci a senha') },
  { path: 'reset-password', ...soon('Nova senha') },
  { path: 'login', redirectTo: 'sign-in' },
  { path: 'logout', redirectTo: 'sign-out' },
  { path: 'register', redirectTo: 'sign-up' },
  { path: 'already-signed-in', redirectTo: '/' },
];

const checkout: Routes = [
  { path: '', pathMatch: 'full', ...soon('Finalizar compra') },
  { path: 'select-shipping', ...soon('Entrega') },
  { path: 'booking', ...soon('Dia e horário') },
  { path: 'select-payment', ...soon('Pagamento') },
  { path: 'review-order', ...soon('Revisar pedido') },
  { path: 'order-success/:id', ...soon('Pedido feito') },
];

const dashboard: Routes = [
  { path: '', pathMatch: 'full', ...soon('Perfil') },
  { path: 'my-orders', ...soon('Meus pedidos') },
  { path: 'order-details/:id', ...soon('Pedido') },
  { path: 'account-info', ...soon('Minha conta') },
  { path: 'account-info/edit', ...soon('Minha conta') },
  { path: 'change-password', ...soon('Trocar senha') },
  { path: 'payment-book', ...soon('Meus cartões') },
  { path: 'payment-book/add', ...soon('Novo cartão') },
  { path: 'payment-book/:paymentId', ...soon('Cartão') },
  { path: 'address-book', ...soon('Meus endereços') },
  { path: 'address-book/add', ...soon('Novo endereço') },
  { path: 'address-book/:addressId', ...soon('Endereço') },
  { path: 'barbecue', ...soon('Churrasco') },
  { path: 'barbecue/calc/:m/:f/:c/:b', ...soon('Churrasco') },
  { path: 'about', ...soon('Sobre') },
  { path: 'already-bought', ...soon('Já comprados') },
  { path: 'favorites', ...soon('Favoritos') },
];

/** Screens that open in the tab from which they are called. */
const inBothTabs: Routes = [
  { path: 'favorites', ...soon('Favoritos') },
  { path: 'best-offers', ...soon('Ofertas') },
  { path: 'best-sellers', ...soon('Mais vendidos') },
  { path: 'already-bought', ...soon('Já comprados') },
  { path: 'special-search', ...soon('Busca') },
  { path: 'category/:id', ...soon('Categoria') },
  {
    path: 'cart',
    loadComponent: () => import('./pages/shopping/cart/cart.page').then((file) => file.CartPage),
  },
  { path: 'catalog', ...soon('Busca') },
];

const shopping: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'categories' },
  ...inBothTabs,
  { path: 'categories', ...soon('Categorias') },
  { path: 'categories/:parentId', ...soon('Categorias') },
  { path: 'select-shipping-address', ...soon('Endereço de entrega') },
  {
    path: 'select-warehouse',
    loadComponent: () =>
      import('./pages/shopping/select-warehouse/select-warehouse.page').then(
        (file) => file.SelectWarehousePage,
      ),
  },
  {
    path: 'product-details/:id',
    loadComponent: () =>
      import('./pages/shopping/product-details/product-details.page').then((file) => file.ProductDetailsPage),
  },
];

/** Every path of the app. The first entry that matches decides. */
export const CorvanaRoutes: Routes = [
  {
    path: '',
    resolve: { cres: CorvanaResolver },
    children: [
      {
        path: 'welcome',
        loadComponent: () => import('./pages/welcome/welcome.page').then((file) => file.WelcomePage),
      },
      { path: 'auth', children: auth },
      { path: 'staff', canActivate: [StaffGuard], children: staff },
      { path: 'checkout', canActivate: [ConnectionGuard, CheckoutGuard], children: checkout },
      {
        path: '',
        component: ThemeCorvanaComponent,
        canActivate: [OnboardingGuard],
        children: [
          { path: 'cdash', children: dashboard },
          { path: 'shopping', children: shopping },
          { path: 'home', children: [...inBothTabs, cmsPage] },
          {
            path: '',
            pathMatch: 'full',
            canMatch: [isAskedFor],
            children: [{ path: '', pathMatch: 'full', redirectTo: '/home' }],
          },
          cmsPage,
        ],
      },
    ],
  },
];
