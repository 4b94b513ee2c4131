import type { TypeInfo } from '../../world.ts';

/** The connections to management systems (ERPs), with their mappings and logs. */
export const INTEGRATOR_TYPES = {
  Integration: {
    endpoint: 'integrator/integration',
    one: { pix_fallback_method: 'PaymentMethod' },
    owned: { pix_integration_methods: { type: 'IntegrationPixMethod', by: 'integration' } },
  },
  IntegrationPixMethod: {
    endpoint: 'integrator/integration_pix',
    one: { payment_method: 'PaymentMethod', integration: 'Integration' },
  },
  IntegrationRemoteCategory: { endpoint: 'integrator/map/remote_category', isReadOnly: true },
  IntegrationRemoteCity: { endpoint: 'integrator/map/remote_city', isReadOnly: true },
  IntegrationAdminLog: { endpoint: 'integrator/map/remote_log', isReadOnly: true },
  IntegrationRemoteOrder: { endpoint: 'integrator/map/remote_order', isReadOnly: true },
  IntegrationRemoteProduct: { endpoint: 'integrator/map/remote_product', isReadOnly: true },
  IntegrationRemoteReseller: { endpoint: 'integrator/map/remote_reseller', isReadOnly: true },
  IntegrationRemoteWarehouse: { endpoint: 'integrator/map/remote_warehouse', isReadOnly: true },
} as const satisfies Record<string, TypeInfo>;
