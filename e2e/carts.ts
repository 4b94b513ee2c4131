import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { knowTheShop, type StoreServer } from './fixture.ts';

/** Two of the shipping methods of store 1, where Ana buys. */
export const DELIVERY = '11';
export const PICKUP = '13';

/** Signs Ana in before the app opens, with this many packs of coffee in the cart. Returns the cart's id. */
export async function fillCart(
  page: Page,
  server: StoreServer,
  { packs = 3, ...fields }: { packs?: number; shipping_method?: string } & Record<string, unknown> = {},
): Promise<string> {
  const token = 'coffee';
  const cart = await server.create('Cart', {
    user: '2',
    warehouse: '1',
    shipping_address: '102',
    shipping_method: DELIVERY,
    status: 'open',
    token,
    voucher_code: '',
    extra_data: {},
    terms: [],
    updated: new Date().toISOString(),
    ...fields,
  });
  await server.create('CartItem', { cart: cart.id, product: '701', quantity: packs });
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await knowTheShop(page);
  await page.addInitScript((token) => {
    localStorage.setItem('_shoppingCart', JSON.stringify({ token }));
  }, token);
  return cart.id;
}

/** Like `fillCart`, with a cart that is ready to be ordered and paid in cash. */
export async function fillWholeCart(
  page: Page,
  server: StoreServer,
  fields: Record<string, unknown> = {},
): Promise<string> {
  const slots = await server.records('BookingSlot', { shipping_methods: DELIVERY });
  return fillCart(page, server, {
    booking_slot: slots.findLast(({ allocated }) => allocated === 0)!.id,
    booking_deadline: new Date(Date.now() + 600_000).toISOString(),
    payment_method: '3',
    payment_method_extra_data: { change: 100 },
    ...fields,
  });
}

/** Makes Ana's coffee 1.10 dearer a pack. */
export async function raisePrice(server: StoreServer): Promise<void> {
  const [stock] = await server.records('Inventory', { product: '701', warehouse: '1' });
  await server.change('Inventory', stock!.id, { exclusive_pricing_sale: 20 });
}
