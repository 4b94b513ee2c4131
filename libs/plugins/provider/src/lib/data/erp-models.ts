import type { ModelClass } from '@qov/core/data';
import { FilialModel, IssueDepartmentModel } from './models/lookups';

/** What the server reads from the ERP. */
export const ERP_MODELS: Record<string, ModelClass> = {
  FilialViewSet: FilialModel,
  IssueDepartmentViewSet: IssueDepartmentModel,
};
