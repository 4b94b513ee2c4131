import type { Call, Extension, Right, TypeRules } from '../extension.ts';
import { forbidden } from '../refusal.ts';
import { BACK_OFFICE_TYPES } from '../types/back-office/index.ts';
import { TYPES, type TypeName } from '../types/index.ts';
import type { Entry, TypeInfo, World } from '../world.ts';

/** These records hold logins of outside services and people's debts: collectors see none of them. */
function rulesOf([name, info]: [string, TypeInfo]): [string, TypeRules] {
  const write: Right = info.isReadOnly ? 'nobody' : 'superuser';
  const rights = {
    list: 'superuser',
    read: 'superuser',
    create: write,
    change: write,
    remove: write,
  } as const;
  return [
    name,
    {
      rights,
      ...(NAMED.includes(name) && { saving: nameByKind }),
      ...(WHOLES.includes(name) && { removed: (row, { world }) => removeParts(info, row, world) }),
    },
  ];
}

/** Nothing else shows what their lists hold. Debts outlive the question that found them. */
const WHOLES = ['City', 'Integration', 'Street'];

function removeParts({ owned = {} }: TypeInfo, whole: Entry, world: World): void {
  for (const { type, by } of Object.values(owned) as { type: TypeName; by: string }[]) {
    for (const part of world.rowsWith(type, by, whole.id)) {
      world.remove(type, part.id);
      removeParts(TYPES[type], part, world);
    }
  }
}

/** Lists show their names, and no form asks for one. */
const NAMED = ['Integration', 'FinancialConsultationMethod'];

const nameByKind: TypeRules['saving'] = (values, before) => {
  if (!before) values['name'] = String(values['subtype'] ?? '').replace(/Method$/, '');
};

export const BACK_OFFICE: Extension = {
  actions: {
    'GET financial-consultation/method/reprove_options': (call) => variables(call, { Consultation }),
    'GET financial-consultation/tags/reprove_options': (call) => variables(call, { Consultation, Debt }),
  },
  types: Object.fromEntries(Object.entries(BACK_OFFICE_TYPES).map(rulesOf)),
};

const Consultation = ['score', 'percentage', 'debts_amount', 'customer_gender', 'address_uf', 'company_risk'];
const Debt = ['name', 'value', 'type', 'debt_date'];

/** What the rules that refuse a customer may speak of. */
function variables(call: Call, data: Record<string, string[]>): Response {
  call.needUser();
  if (!call.superuser) throw forbidden();
  return call.plain({ data });
}
