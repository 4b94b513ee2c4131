/** Where the phone keeps them; `AuthUserService` leaves the entry there when the customer signs out. */
const KEY = 'askedOrders';

/** A cart that a customer has asked to become an order, until they are shown the order. */
export interface AskedOrder {
  /** The cart's. */
  token: string;
  /** The customer's id. */
  user?: string;
  /** The server's time at the first request. */
  since: string;
  /** The total that the customer saw. */
  total: number;
}

/** The latest of each customer of this phone. */
function stored(): AskedOrder[] {
  try {
    return JSON.parse(localStorage.getItem(KEY) ?? '[]') as AskedOrder[];
  } catch {
    return [];
  }
}

const othersThan = (user?: string) => stored().filter((order) => order.user !== user);

const store = (orders: AskedOrder[]) => localStorage.setItem(KEY, JSON.stringify(orders));

export const keepAskedOrder = (order: AskedOrder) => store([...othersThan(order.user), order]);

export const dropAskedOrder = ({ user }: AskedOrder) => store(othersThan(user));

export const askedOrderOf = (user?: string) => stored().find((order) => order.user === user);
