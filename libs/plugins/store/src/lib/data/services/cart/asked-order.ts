import { phoneStorage } from '@qov/core/data';

/** An entry of the local storage. `AuthUserService` keeps it when it clears the storage at a sign-out. */
const KEY = 'askedOrders';

/** A cart for which a customer has requested the order, stored until they have seen that order. */
export interface AskedOrder {
  /** The token of the cart. */
  token: string;
  /** The customer's id. */
  user?: string;
  /** The server's time at the first request. */
  since: string;
  /** The total that the customer saw. */
  total: number;
  /** The order's id, once the app knows it. */
  order?: string;
  /** Until then: the ids of later orders that have come from other carts. */
  others?: string[];
}

/** The stored requests of all customers of this phone, one for each cart, oldest first. */
function stored(): AskedOrder[] {
  try {
    return JSON.parse(phoneStorage.get(KEY) ?? '[]') as AskedOrder[];
  } catch {
    return [];
  }
}

const store = (orders: AskedOrder[]) => phoneStorage.set(KEY, JSON.stringify(orders));

const isSame = (one: AskedOrder, other: AskedOrder) => one.token === other.token && one.user === other.user;

export const askedOrdersOf = (user?: string) => stored().filter((order) => order.user === user);

export const addAskedOrder = (order: AskedOrder) => store([...stored(), order]);

/** Changes a stored request. One that was dropped meanwhile stays dropped. */
export const changeAskedOrder = (order: AskedOrder, changes: Partial<AskedOrder>) =>
  store(stored().map((other) => (isSame(order, other) ? { ...other, ...changes } : other)));

export const dropAskedOrder = (order: AskedOrder) => store(stored().filter((other) => !isSame(order, other)));
