import { inject, Injectable } from '@angular/core';
import { Dialogs, oneAtATime } from '../../../../kit';

/** The messages for a run that cannot be changed. When many orders fail together, only one message opens. */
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
    return this.tell('Ops.', message || 'Ocorreu um erro, por favor tente novamente mais tarde.');
  }
}
