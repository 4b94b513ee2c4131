import { ErrorResponse, whyFailed } from '@qov/core/data';
import { throwError } from 'rxjs';

export const noCart = () => throwError(() => new Error('No cart'));

export const goneCart = (cause: unknown) =>
  new ErrorResponse(
    404,
    [
      {
        status: '404',
        code: 'cart_gone',
        detail:
          'Este carrinho já virou pedido ou mudou em outro aparelho. Confira o carrinho e seus pedidos.',
      },
    ],
    { cause },
  );

/** A change was meant for a cart that has become an order, and the customer is being shown that order. */
export class AlreadyOrdered extends Error {}

/** When a visitor's cart is gone, the server may answer 401 or 403 instead of 404. */
export function mayBeGone(failure: unknown): boolean {
  const { isSignedOut, isInaccessible } = whyFailed(failure);
  return isSignedOut || isInaccessible;
}
