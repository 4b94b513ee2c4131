import { inject, Injectable } from '@angular/core';
import { Dialogs, oneAtATime } from '../../../../kit';

/** What drivers are told when their run cannot change. Many orders can fail together: one message says it. */
@Injectable({ providedIn: 'root' })
export class DeliveryAlerts {
  private readonly dialogs = inject(Dialogs);
  private readonly tell = oneAtATime((header: string, message: string) => this.dialogs.tell(header, message));

  listInProgressMsg(): Promise<void> {
    return this.tell(
      'Atenção',
      'Você possui uma lista de entregas não finalizada, conclua essas entregas antes de adicionar novas',
    );
  }

  errorMessage(message?: string | null): Promise<void> {
    return this.tell('Oops.', message || 'Ocorreu um erro, por favor tente novamente mais tarde.');
  }
}
