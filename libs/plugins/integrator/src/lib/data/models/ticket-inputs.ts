import type { FieldOptions } from '@qov/core/decorator';
import { inputs } from '@qov/core/decorator';

type Area = 'comercial' | 'financeiro' | 'técnico';

/** Decorators for an ERP's ticket settings: the department, type and staff position for the tickets of an area. */
export function ticketInputs(shared: Partial<FieldOptions>) {
  const { lookup } = inputs(shared);
  return {
    department: (area: Area) => lookup(`Processo para atendimentos ${area}`, 'IssueDepartmentViewSet'),
    type: (area: Area) => lookup(`Tipo para atendimentos ${area}`, 'AttendanceViewSet'),
    position: (area: Area) => lookup(`Funcionário para atendimento ${area}`, 'StaffPositionViewSet'),
  };
}
