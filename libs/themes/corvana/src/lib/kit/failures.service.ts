import { inject, Injectable } from '@angular/core';
import { whyFailed } from '@qov/core/data';
import { Dialogs } from './dialogs.service';
import { SessionEnd } from './session-end.service';

const UNKNOWN = 'Ocorreu um erro, por favor tente novamente mais tarde';

/** Texts of a screen that replace the common ones. */
interface OwnWords {
  header?: string;
  /** The message if the server gives no reason. */
  otherwise?: string;
}

/** The server's own words for a failure; empty where it gave none. */
export const wordsOf = (failure: unknown) => whyFailed(failure).details.join(', ');

/** Tells customers why something did not work, for screens that have no words of their own for it. */
@Injectable({ providedIn: 'root' })
export class Failures {
  private readonly dialogs = inject(Dialogs);
  private readonly sessionEnd = inject(SessionEnd);

  /** No network, the server's own reason, or that something went wrong. */
  reason(failure: unknown, otherwise = UNKNOWN): string {
    const why = whyFailed(failure);
    if (why.hasNoAnswer) return 'Ops. Ocorreu um erro de conexão';
    // Texts about a failure inside the server are not meant for customers.
    if (why.leavesDoubt) return otherwise;
    return why.details.join('\n') || otherwise;
  }

  /** Shows the reason. Customers whose session has ended can sign in again and come back. */
  async tell(failure: unknown, { header, otherwise }: OwnWords = {}): Promise<void> {
    const why = whyFailed(failure);
    if (why.isSignedOut) await this.sessionEnd.offerSignIn();
    else if (!header && why.hasNoAnswer) await this.tellNoConnection();
    else await this.dialogs.tell(header ?? 'Ops.', this.reason(failure, otherwise));
  }

  async tellNoConnection(): Promise<void> {
    await this.dialogs.tell('Falha de conexão', 'Ocorreu um problema, por favor tente novamente');
  }
}
