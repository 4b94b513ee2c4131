/** Where the phone keeps it; `AuthUserService` leaves the entry there when the customer signs out. */
const KEY = 'askedOrder';

/** A cart that the customer has asked to become an order, until they are shown the order. */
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

export const keepAskedOrder = (order: AskedOrder) => localStorage.setItem(KEY, JSON.stringify(order));

export const dropAskedOrder = () => localStorage.removeItem(KEY);

export function storedAskedOrder(): AskedOrder | undefined {
  try {
    return (JSON.parse(localStorage.getItem(KEY) ?? 'null') as AskedOrder | null) ?? undefined;
  } catch {
    return undefined;
  }
}
