/*
 * Builds two demo links to an ERP, with the payment methods and remote orders that go with them.
 * `erp` derives both `name` and `integration` from the subtype, so 'Flex' also gives 'flex', and
 * only the description tells the two links apart by name. Fields in `own` come last and replace
 * the shared ones.
 */
import type { Seed } from '../../world.ts';
import { numbered } from './numbered.ts';

/** A link to an ERP, with the settings that all kinds have. */
const erp = (subtype: string, description: string, own: Record<string, unknown>) => ({
  subtype,
  name: subtype,
  integration: subtype.toLowerCase(),
  description,
  is_active: true,
  allow_insecure_requests: false,
  company_name_as_name: true,
  ignore_if_user_exists_on_integration: false,
  migration_procedure: 'order',
  pix_fallback_method: '1',
  aways_trigger_rollbar: false,
  send_errors_to_email: true,
  emails: 'ti@example.org',
  ...own,
});

/**
 * The order of the links fixes their ids: '1' is the head office, to which the ERP and provider
 * seeds also refer, and '2' is Campinas.
 */
export const INTEGRATOR_SEED: Seed = {
  Integration: numbered([
    erp('Flex', 'Matriz', {
      endpoint: 'https://flex.example.org/api',
      username: 'goiaba',
      password: 'flex-demo',
      ftp_host: 'ftp.example.org',
      ftp_port: '21',
      txt_layout_type: 'NEW_LAYOUT',
      pause_on_errors: true,
      server_sleep_time: '900',
    }),
    erp('Flex', 'Loja de Campinas', {
      endpoint: 'https://flex-campinas.example.org/api',
      username: 'campinas',
      password: 'flex-demo',
      txt_layout_type: 'OLD_LAYOUT',
      pause_on_errors: false,
    }),
  ]),
  IntegrationPixMethod: numbered([
    { integration: '1', identifier: 'BOLETO-MATRIZ', payment_method: '1' },
    { integration: '2', identifier: 'BOLETO-CAMPINAS', payment_method: '1' },
  ]),
  IntegrationRemoteOrder: numbered([
    { remote_id: '90017', remote_message: 'Pedido criado', is_issue: false },
    { remote_id: '90018', remote_message: 'Atendimento aberto', is_issue: true },
  ]),
};
