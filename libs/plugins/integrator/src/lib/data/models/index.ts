export { ERPIntegrationModel } from './ERPIntegraton.model';
export { FlexModel } from './Flex.model';
export { MapPedidosModel } from './Maps/MapPedidos.model';
export { IntegrationPixMethodModel } from './IntegrationPixMethod.model';
