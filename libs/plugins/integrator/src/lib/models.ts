import type { ModelClass } from '@qov/core/data';
import { ERPIntegrationModel, FlexModel, IntegrationPixMethodModel, MapPedidosModel } from './data/models';

/** The links to management systems, for the back office. */
export const INTEGRATOR_MODELS: Record<string, ModelClass> = {
  Integration: ERPIntegrationModel,
  Flex: FlexModel,
  IntegrationRemoteOrder: MapPedidosModel,
  IntegrationPixMethod: IntegrationPixMethodModel,
};
