import type { TypeInfo } from '../../world.ts';

/** Records that a shop's server reads from its ERP. This demo server has made-up ones in their place. */
export const ERP_TYPES = {
  BillingDocumentTypeViewSet: { endpoint: 'integrator/billing_document_type', isReadOnly: true },
  ModeloImpressaoViewSet: { endpoint: 'integrator/modelo_impressao', isReadOnly: true },
  PlanejamentosViewSet: { endpoint: 'integrator/planejamento', isReadOnly: true },
  ContasViewSet: { endpoint: 'integrator/contas', isReadOnly: true },
  StaffPositionViewSet: { endpoint: 'integrator/staff_position', isReadOnly: true },
  ProspectStatusViewSet: { endpoint: 'integrator/prospect_status', isReadOnly: true },
  BillingTypeViewSet: { endpoint: 'integrator/billing_type', isReadOnly: true },
  ProductFieldViewSet: { endpoint: 'integrator/product_field', isReadOnly: true },
  RemoteResellerViewSet: { endpoint: 'integrator/remote_reseller', isReadOnly: true },
  StaffViewSet: { endpoint: 'integrator/staff', isReadOnly: true },
  IssueDepartmentViewSet: { endpoint: 'integrator/issue_department', isReadOnly: true },
  AttendanceViewSet: { endpoint: 'integrator/attendance', isReadOnly: true },
  FilialViewSet: { endpoint: 'integrator/filial', isReadOnly: true },
  CarteiraCobrancaViewSet: { endpoint: 'integrator/carteira_cobranca', isReadOnly: true },
  RemoteDueDateViewSet: { endpoint: 'integrator/due_dates', isReadOnly: true },
  ServiceViewSet: { endpoint: 'integrator/remote_service', isReadOnly: true },
  Issue: { endpoint: 'integrator/issue', isReadOnly: true, one: { customer: 'User' } },
  UnpaidBillViewSet: { endpoint: 'integrator/unpaid_bill', isReadOnly: true },
  FinancialRecords: { endpoint: 'integrator/finance', isReadOnly: true },
} as const satisfies Record<string, TypeInfo>;
