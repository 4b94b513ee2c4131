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
} as const satisfies Record<string, TypeInfo>;
