import { Validators } from '@angular/forms';
import { AbstractModel, Attribute, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const due = inputs();

const DAY = /^[1-2][0-9]?$|^[0-9]?$|^30$|^31$/;

/** A day of the month on which the internet provider's bills can fall due. */
export class DueDateModel extends AbstractModel {
  static override readonly type = 'DueDate';
  static override readonly endpoint = 'provider/due-date';
  static override readonly smartTableOptions = listOf({
    id: 'Id',
    day: 'Dia',
    internal_due_date_code: 'Vencimento ERP (ID remoto)',
  });

  @Attribute() override id!: string;

  @due.text('Dia', { wrapper_class: 'col-12', required: true, validators: [Validators.pattern(DAY)] })
  @Attribute()
  day!: number;

  @due.code('Extra Data', { element_class: 'small', options: { language: 'json' } })
  @Attribute()
  extra_data?: Record<string, unknown> | null;

  /** The id of the ERP's own record of this day. */
  @due.lookup('Vencimento ERP', 'RemoteDueDateViewSet', { wrapper_class: 'col-3' })
  @Attribute()
  internal_due_date_code?: string | null;

  override toString(): string {
    const remote = this.internal_due_date_code;
    return this.textFrom(this.day, remote && `[ID Remoto: ${remote}]`);
  }
}
