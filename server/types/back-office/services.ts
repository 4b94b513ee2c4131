import type { TypeInfo } from '../../world.ts';

/** Credit checks, kiosks, reports and phone credit. */
export const SERVICE_TYPES = {
  FinancialConsultationMethod: {
    endpoint: 'financial-consultation/method',
    one: {
      admin_template_mail: 'Email',
      customer_approved_template_mail: 'Email',
      customer_reproved_template_mail: 'Email',
    },
    many: { tags_to_be_blocked: 'Tag' },
  },
  Tag: { endpoint: 'financial-consultation/tags' },
  Consultation: {
    endpoint: 'financial-consultation/consultation',
    one: { order: 'Order' },
    owned: { debt: { type: 'Debt', by: 'consultation' } },
  },
  Debt: {
    endpoint: 'financial-consultation/debt',
    one: { consultation: 'Consultation', company: 'BlockedCompany' },
  },
  BlockedCompany: {
    endpoint: 'financial-consultation/blocked-company',
    many: { tags: 'Tag' },
    owned: { debt: { type: 'Debt', by: 'company' } },
  },
  AtmUnit: { endpoint: 'atm/unit', one: { share_email_template: 'Email', totem_reseller: 'Reseller' } },
  AtmPrint: { endpoint: 'atm/print', isReadOnly: true },
  AtmPayments: { endpoint: 'atm/payment', isReadOnly: true },
  Report: { endpoint: 'reports/report', one: { report: 'Media' } },
  Operadora: { endpoint: 'mobile/operadora', isReadOnly: true },
  ValorDisponivel: { endpoint: 'mobile/valor_disponivel', isReadOnly: true, one: { operadora: 'Operadora' } },
  Recarga: {
    endpoint: 'mobile/recarga',
    isReadOnly: true,
    one: { valor_disponivel: 'ValorDisponivel', reseller: 'User', payment_method: 'PaymentMethod' },
  },
} as const satisfies Record<string, TypeInfo>;
