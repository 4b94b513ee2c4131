import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TokenStorage } from '@qov/core/services';
import { map } from 'rxjs';

/**
 * Who is signed in; undefined for visitors. The token tells it: the customer's own record may be late, or not
 * come at all. To be asked for while a component is being made.
 */
export const customerId = (): Signal<string | number | undefined> =>
  toSignal(
    inject(TokenStorage).changes.pipe(map((token) => (token.isValid() ? token.payload?.user_id : undefined))),
  );
