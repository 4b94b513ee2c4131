import { LASTING_ENTRIES, storedEntry } from '@qov/core/data';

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

/** The requests of all customers of this phone, one for each cart, oldest first. */
const entry = storedEntry<AskedOrder[]>(LASTING_ENTRIES.askedOrders);
const stored = () => entry.get() ?? [];

const isSame = (one: AskedOrder, other: AskedOrder) => one.token === other.token && one.user === other.user;

export const askedOrdersOf = (user?: string) => stored().filter((order) => order.user === user);

export const addAskedOrder = (order: AskedOrder) => entry.set([...stored(), order]);

/** Changes a stored request. One that was dropped meanwhile stays dropped. */
export const changeAskedOrder = (order: AskedOrder, changes: Partial<AskedOrder>) =>
  entry.set(stored().map((other) => (isSame(order, other) ? { ...other, ...changes } : other)));

export const dropAskedOrder = (order: AskedOrder) =>
  entry.set(stored().filter((other) => !isSame(order, other)));
