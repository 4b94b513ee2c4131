import { inject } from '@angular/core';
import { whyFailed } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import type { OrderModel } from '@qov/plugins/store';
import { firstValueFrom, of, type Observable } from 'rxjs';
import { Dialogs, SessionEnd, wordsOf } from '../../../kit';
import { isRefusedAsCancelled } from '../shared';

/**
 * For the page with the last step of an order. The returned function sends that step and resolves to whether it
 * is done. If an answer gets lost, the server refuses the next try although the first took effect: `isDone` then
 * asks for the order's state. A browser may repeat the request by itself, and the app only hears the refusal:
 * `isOwn` then asks whether the step was done with the data sent from here, and not by somebody else.
 * `order` is set where a cancelled order ends the page: the page's `cancellationCheck` then has the message.
 */
export function lastStep(
  isDone: () => Observable<boolean>,
  isOwn: () => Observable<boolean> = () => of(false),
  order: () => OrderModel | undefined = () => undefined,
) {
  const store = inject(BrevaneDataStore);
  const dialogs = inject(Dialogs);
  const sessionEnd = inject(SessionEnd);
  let isInDoubt = false;

  /** Resolves to undefined once the step is done. */
  async function failureOf(send: () => Observable<unknown>): Promise<unknown> {
    try {
      await firstValueFrom(send());
      return undefined;
    } catch (failure) {
      isInDoubt ||= whyFailed(failure).leavesDoubt;
      const isOver = await firstValueFrom(isInDoubt ? isDone() : isOwn()).catch(() => false);
      return isOver ? undefined : failure;
    }
  }

  return async (message: string, send: () => Observable<unknown>): Promise<boolean> => {
    const [failure, isCancelled] = await dialogs.during(message, async () => {
      const reason = await failureOf(send);
      return [reason, await isRefusedAsCancelled(reason, order(), store)];
    });
    if (!failure) return true;
    if (isCancelled) return false;
    if (whyFailed(failure).isSignedOut) await sessionEnd.offerSignIn();
    else await dialogs.tell('Erro!', wordsOf(failure) || 'Ocorreu um erro, por favor tente novamente');
    return false;
  };
}
