import type { TypeInfo } from '../../world.ts';

/** What the server reads from the ERP. */
export const ERP_TYPES = {
  FilialViewSet: { endpoint: 'integrator/filial', isReadOnly: true },
  IssueDepartmentViewSet: { endpoint: 'integrator/issue_department', isReadOnly: true },
} as const satisfies Record<string, TypeInfo>;
