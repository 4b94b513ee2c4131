import { inject } from '@angular/core';
import { isPassing } from '@qov/core/services';
import { firstValueFrom, of, type Observable } from 'rxjs';
import { Dialogs, Failures, isSignedOut, wordsOf } from '../../../kit';

/**
 * For a page that ends the work on an order: sends that until it is done, and answers whether it is. `isDone` asks
 * the server, for answers that get lost on the way: another try would then be refused, though all is well.
 * Browsers make that try by themselves, so that only its refusal is heard. `isOwn` asks then whether what has been
 * sent is what ended the work, and not somebody else.
 */
export function lastStep(
  isDone: () => Observable<boolean>,
  isOwn: () => Observable<boolean> = () => of(false),
) {
  const dialogs = inject(Dialogs);
  const failures = inject(Failures);
  let hadNoAnswer = false;

  async function fail(send: () => Observable<unknown>): Promise<unknown> {
    try {
      await firstValueFrom(send());
      return undefined;
    } catch (failure) {
      hadNoAnswer ||= isPassing(failure);
      const isOver = await firstValueFrom(hadNoAnswer ? isDone() : isOwn()).catch(() => false);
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
