import { AbstractModel, Attribute, listOf } from '@qov/core/data';

/** Somebody who turns a prize wheel. */
export class ParticipantModel extends AbstractModel {
  static override readonly type = 'Participant';
  static override readonly endpoint = 'provider/participant';
  static override readonly isReadOnly = true;
  static override readonly smartTableOptions = listOf({
    id: 'Id',
    name: 'Name',
    email: 'Email',
    telephone: 'Telefone',
    document_number: 'CPF',
  });

  @Attribute() override id!: string;
  @Attribute() wheel_id?: unknown;
  @Attribute() name!: string;
  @Attribute() email?: string | null;
  @Attribute() telephone?: string | null;
  @Attribute() document_number?: string | null;
  @Attribute() turned_qty?: string | null;

  override toString(): string {
    return this.textFrom(this.name);
  }
}
