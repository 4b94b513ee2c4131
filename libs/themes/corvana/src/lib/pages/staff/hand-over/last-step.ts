import { inject } from '@angular/core';
import { isPassing } from '@qov/core/services';
import { firstValueFrom, type Observable } from 'rxjs';
import { Dialogs, Failures, isSignedOut, wordsOf } from '../../../kit';

/**
 * For a page that ends the work on an order: sends that until it is done, and answers whether it is. `isDone` asks
 * the server, for answers that get lost on the way: another try would then be refused, though all is well.
 */
export function lastStep(isDone: () => Observable<boolean>) {
  const dialogs = inject(Dialogs);
  const failures = inject(Failures);
  let hadNoAnswer = false;

  async function fail(send: () => Observable<unknown>): Promise<unknown> {
    try {
      await firstValueFrom(send());
      return undefined;
    } catch (failure) {
      hadNoAnswer ||= isPassing(failure);
      const isOver = hadNoAnswer && (await firstValueFrom(isDone()).catch(() => false));
      return isOver ? undefined : failure;
    }
  }

  return async (message: string, send: () => Observable<unknown>): Promise<boolean> => {
    const failure = await dialogs.during(message, () => fail(send));
    if (!failure) return true;
    if (isSignedOut(failure)) await failures.offerSignIn();
    else await dialogs.tell('Erro!', wordsOf(failure) || 'Ocorreu um erro, por favor tente novamente');
    return false;
  };
}
