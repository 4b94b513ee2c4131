import type { Extension, TypeName, TypeRules, World } from '../extension.ts';
import { TYPES } from '../types/index.ts';

/** Deletes what a deleted record owns: no other screen shows it. Not for `Consultation`, whose debts stay. */
const deletesParts = (type: TypeName): TypeRules => ({
  removed: ({ id }, { world }) => removeParts(type, id, world),
});

function removeParts(type: TypeName, id: string, world: World): void {
  for (const { type: part, by } of Object.values(TYPES[type].owned ?? {}))
    for (const row of world.rowsWith(part, by, id)) {
      world.remove(part, row.id);
      removeParts(part, row.id, world);
    }
}

/** Names a new record after its subtype, since the form has no field for the name. */
const namedByKind: TypeRules = {
  saving: (values, before) => {
    const kind = values.subtype ?? values.integration ?? '';
    if (!before) values.name = String(kind).replace(/Method$/, '');
  },
};

export const BACK_OFFICE: Extension = {
  actions: {
    'GET financial-consultation/method/reprove_options': (call) => call.plain({ data: { Consultation } }),
    'GET financial-consultation/tags/reprove_options': (call) => call.plain({ data: { Consultation, Debt } }),
  },
  types: {
    City: deletesParts('City'),
    Street: deletesParts('Street'),
    Integration: { ...deletesParts('Integration'), ...namedByKind },
    FinancialConsultationMethod: namedByKind,
    Recarga: { secret: ['cc_hash', 'recaptcha'] },
  },
};

/** Attributes of a credit check and of the debts that it found, for the staff's rules that reject customers. */
const Consultation = ['score', 'percentage', 'debts_amount', 'customer_gender', 'address_uf', 'company_risk'];
const Debt = ['name', 'value', 'type', 'debt_date'];
