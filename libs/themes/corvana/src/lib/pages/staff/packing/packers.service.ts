import { inject, Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { whyFailed } from '@qov/core/data';
import { AuthUserService, BrevaneDataStore } from '@qov/core/services';
import { OrderModel } from '@qov/plugins/store';
import { firstValueFrom } from 'rxjs';
import { Dialogs, Failures } from '../../../kit';

/** The signed-in packer, and the messages for an order that another packer has or that cannot be saved. */
@Injectable({ providedIn: 'root' })
export class Packers {
  private readonly store = inject(BrevaneDataStore);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);

  readonly user = toSignal(inject(AuthUserService).userChanges);

  async tellTaken(): Promise<void> {
    await this.dialogs.tell('Atenção', 'Esse pedido já possui um empacotador.');
  }

  /** Tells why a save has failed. Resolves to true if the reason is that another packer has the order. */
  async tellFailure(orderId: string, failure: unknown): Promise<boolean> {
    const isTaken = whyFailed(failure).isForbidden && (await this.isTaken(orderId));
    if (isTaken) await this.tellTaken();
    else
      await this.failures.tell(failure, {
        header: 'Erro',
        otherwise: 'Ocorreu um erro, por favor tente novamente.',
      });
    return isTaken;
  }

  private async isTaken(orderId: string): Promise<boolean> {
    const query = { fields: 'packer_assigned', include: 'packer_assigned' };
    const order = await firstValueFrom(this.store.findRecord(OrderModel, orderId, query)).catch(() => null);
    return !!order?.packer_assigned && order.packer_assigned.id !== this.user()?.id;
  }
}
