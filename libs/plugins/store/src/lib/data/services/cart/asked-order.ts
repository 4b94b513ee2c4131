import { phoneStorage } from '@qov/core/data';

/** An entry of the local storage. `AuthUserService` keeps it when it clears the storage at a sign-out. */
const KEY = 'askedOrders';

/** A cart for which a customer has requested the order, stored until they are shown that order. */
export interface AskedOrder {
  /** The token of the cart. */
  token: string;
  /** The customer's id. */
  user?: string;
  /** The server's time at the first request. */
  since: string;
  /** The total that the customer saw. */
  total: number;
}

/** The stored requests: the latest of each customer of this phone. */
function stored(): AskedOrder[] {
  try {
    return JSON.parse(phoneStorage.get(KEY) ?? '[]') as AskedOrder[];
  } catch {
    return [];
  }
}

const othersThan = (user?: string) => stored().filter((order) => order.user !== user);

const store = (orders: AskedOrder[]) => phoneStorage.set(KEY, JSON.stringify(orders));

export const keepAskedOrder = (order: AskedOrder) => store([...othersThan(order.user), order]);

export const dropAskedOrder = ({ user }: AskedOrder) => store(othersThan(user));

export const askedOrderOf = (user?: string) => stored().find((order) => order.user === user);
