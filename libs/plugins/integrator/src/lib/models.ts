import { IntegratorModel, type ModelClass } from '@qov/core/data';
import {
  ERPIntegrationModel,
  EliteModel,
  FlexModel,
  IntegrationPixMethodModel,
  IxcModel,
  MapPedidosModel,
  MkSolutionsModel,
  TopSappModel,
  VantrelModel,
  VoalleModel,
} from './data/models';

/** The server's connections to ERPs (management systems), for the back office. */
export const INTEGRATOR_MODELS: Record<string, ModelClass> = {
  Integrator: IntegratorModel,
  Integration: ERPIntegrationModel,
  Elite: EliteModel,
  MkSolutions: MkSolutionsModel,
  Vantrel: VantrelModel,
  Flex: FlexModel,
  Ixc: IxcModel,
  TopSapp: TopSappModel,
  Voalle: VoalleModel,
  IntegrationRemoteOrder: MapPedidosModel,
  IntegrationPixMethod: IntegrationPixMethodModel,
};
