import type { ModelClass } from '@qov/core/data';
import { DeclaracaoQuitDebitoModel } from './models/DeclaracaoQuitDebito.model';
import { FinancialRecordsModel } from './models/FinancialRecords.model';
import { IssueModel } from './models/Issue.model';
import {
  AttendanceModel,
  BillingDocumentTypeModel,
  BillingTypeModel,
  CarteiraCobrancaModel,
  ContaModel,
  FilialModel,
  IssueDepartmentModel,
  ModeloImpressaoModel,
  PlanejamentoModel,
  ProductFieldModel,
  ProspectStatusModel,
  RemoteDueDateModel,
  RemoteResellerModel,
  StaffModel,
  StaffPositionModel,
} from './models/lookups';
import { NFeModel } from './models/NFe.model';
import { ServiceModel } from './models/Service.model';
import { UnpaidBillModel } from './models/UnpaidBill.model';

/** The models of the records that the server reads from the ERP. */
export const ERP_MODELS: Record<string, ModelClass> = {
  BillingDocumentTypeViewSet: BillingDocumentTypeModel,
  ModeloImpressaoViewSet: ModeloImpressaoModel,
  PlanejamentosViewSet: PlanejamentoModel,
  ContasViewSet: ContaModel,
  StaffPositionViewSet: StaffPositionModel,
  ProspectStatusViewSet: ProspectStatusModel,
  BillingTypeViewSet: BillingTypeModel,
  ProductFieldViewSet: ProductFieldModel,
  RemoteResellerViewSet: RemoteResellerModel,
  StaffViewSet: StaffModel,
  IssueDepartmentViewSet: IssueDepartmentModel,
  AttendanceViewSet: AttendanceModel,
  FilialViewSet: FilialModel,
  CarteiraCobrancaViewSet: CarteiraCobrancaModel,
  RemoteDueDateViewSet: RemoteDueDateModel,
  ServiceViewSet: ServiceModel,
  Issue: IssueModel,
  UnpaidBillViewSet: UnpaidBillModel,
  FinancialRecords: FinancialRecordsModel,
  DeclaracaoQuitDebito: DeclaracaoQuitDebitoModel,
  NFe: NFeModel,
};
