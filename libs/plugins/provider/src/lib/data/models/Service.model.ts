import { AbstractModel, Attribute } from '@qov/core/data';

/** A plan as the ERP lists it. */
export class ServiceModel extends AbstractModel {
  static override readonly type = 'ServiceViewSet';
  static override readonly endpoint = 'integrator/remote_service';
  static override readonly isReadOnly = true;

  @Attribute() override id!: string;
  @Attribute() codigo?: string;
  @Attribute() name?: string;
  @Attribute() valor?: number;
  @Attribute() obs?: number;
  @Attribute() situacao?: string;
  @Attribute() nro_plano?: string;
  @Attribute() address?: string;
}
