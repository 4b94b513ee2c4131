/*
 * Maps the paths below `/staff` to pages, each loaded only when it is first opened. `StaffGuard`
 * stands before everything, and each of the four areas adds a guard for its own kind of work. The
 * empty path of an area redirects to its list. There is no entry for unknown paths:
 * `/staff/collector/extra` matches nothing here, so the router goes on to the later entries of
 * `CorvanaRoutes` and ends at a CMS page, without asking the guards of this branch.
 */
import type { Routes } from '@angular/router';
import { CollectorGuard, DeliveryGuard, PackingGuard, PickupGuard } from '../../guards/staff-work.guards';
import { StaffGuard } from '../../guards/staff.guard';

/**
 * The router takes the first entry that matches, so the order within each `children` array counts.
 */
export const STAFF_ROUTES: Routes = [
  {
    path: '',
    canActivate: [StaffGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'dashboard' },
      {
        path: 'dashboard',
        title: 'Equipe',
        // Lies beside the four areas, not in one of them, so it needs `StaffGuard` alone.
        // `StaffHeaderComponent` leads back to this path by default.
        loadComponent: () => import('./staff-dash/staff-dash.page').then((file) => file.StaffDashPage),
      },
      {
        path: 'collector',
        canActivate: [CollectorGuard],
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'order-list' },
          {
            path: 'order-list',
            title: 'Pedidos',
            // Also the target for `order-items` and `order-pick` when they come without the ids
            // that their pages need.
            loadComponent: () =>
              import('./collector/order-list/order-list.page').then((file) => file.OrderListPage),
          },
          {
            path: 'order-info/:id',
            title: 'Detalhes do pedido',
            // Also reached from `order-items/:id`, whose redirect carries the id over:
            // `order-items/7` becomes `order-info/7`.
            loadComponent: () =>
              import('./collector/order-info/order-info.page').then((file) => file.OrderInfoPage),
          },
          { path: 'order-items', pathMatch: 'full', redirectTo: 'order-list' },
          { path: 'order-items/:id', pathMatch: 'full', redirectTo: 'order-info/:id' },
          {
            path: 'order-items/:id/:f',
            title: 'Detalhes do pedido',
            // Needs two segments after `order-items`. The two redirects above have `pathMatch:
            // 'full'` so that they leave these longer paths alone: without it, `order-items/:id`
            // would match the beginning of the path and send it on to `order-info`.
            loadComponent: () =>
              import('./collector/order-items/order-items.page').then((file) => file.OrderItemsPage),
          },
          {
            path: 'order-pick/:order/:orderLine',
            title: 'Separação',
            // Has to stay above the plain `order-pick` redirect. That one matches any path that
            // begins with `order-pick`, so in first place it would also take `order-pick/7/3`.
            // Below, it gets only the rest, such as `order-pick/7`, and because its target begins
            // with a slash, the leftover `7` is dropped.
            loadComponent: () =>
              import('./collector/order-pick/item-pick.page').then((file) => file.ItemPickPage),
          },
          { path: 'order-pick', redirectTo: '/staff/collector/order-list' },
        ],
      },
      {
        path: 'delivery',
        canActivate: [DeliveryGuard],
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'delivery-list' },
          {
            path: 'delivery-list',
            title: 'Entregas',
            // The dashboard's "Entregador" entry links to this path by its full address, so a new
            // name here has to be changed there too.
            loadComponent: () =>
              import('./delivery/delivery-list/delivery-list.page').then((file) => file.DeliveryListPage),
          },
          {
            path: 'delivery-info',
            title: 'Detalhes da entrega',
            // The path holds no id, unlike those for a problem or a confirmation: what the page is
            // to show has to reach it some other way.
            loadComponent: () =>
              import('./delivery/delivery-info/delivery-info.page').then((file) => file.DeliveryInfoPage),
          },
          {
            path: 'delivery-route',
            title: 'Criação de rota',
            loadComponent: () =>
              import('./delivery/delivery-route/delivery-route.page').then((file) => file.DeliveryRoutePage),
          },
          {
            path: 'delivery-journey',
            title: 'Itinerário',
            loadComponent: () =>
              import('./delivery/delivery-journey/delivery-journey.page').then(
                (file) => file.DeliveryJourneyPage,
              ),
          },
          {
            path: 'delivery-problem/:id',
            title: 'Reportar problema',
            // The id is required. `delivery-problem` alone has no redirect to the list and matches
            // nothing in this area.
            loadComponent: () =>
              import('./delivery/delivery-problem/delivery-problem.page').then(
                (file) => file.DeliveryProblemPage,
              ),
          },
          {
            path: 'delivery-confirmation/:id',
            title: 'Confirmar entrega',
            loadComponent: () =>
              import('./delivery/delivery-confirmation/delivery-confirmation.page').then(
                (file) => file.DeliveryConfirmationPage,
              ),
          },
        ],
      },
      {
        path: 'pickup',
        canActivate: [PickupGuard],
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'pickup-list' },
          {
            path: 'pickup-list',
            title: 'Retiradas',
            // Target of the dashboard's "Retirada" entry and of this area's redirects.
            loadComponent: () =>
              import('./pickup/pickup-list/pickup-list.page').then((file) => file.PickupListPage),
          },
          { path: 'pickup-confirmation', redirectTo: 'pickup-list' },
          {
            path: 'pickup-confirmation/:id',
            title: 'Confirmar retirada',
            loadComponent: () =>
              import('./pickup/pickup-confirmation/pickup-confirmation.page').then(
                (file) => file.PickupConfirmationPage,
              ),
          },
        ],
      },
      {
        path: 'packing',
        canActivate: [PackingGuard],
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'packing-list' },
          {
            path: 'packing-list',
            title: 'Empacotamentos',
            // `PackingGuard` is asked for this path also when it is typed in, whether or not the
            // dashboard shows "Empacotador".
            loadComponent: () =>
              import('./packing/packing-list/packing-list.page').then((file) => file.PackingListPage),
          },
          { path: 'box-order', redirectTo: 'packing-list' },
          {
            path: 'box-order/:id',
            title: 'Caixas do pedido',
            loadComponent: () =>
              import('./packing/box-order/box-order.page').then((file) => file.BoxOrderPage),
          },
        ],
      },
    ],
  },
];
