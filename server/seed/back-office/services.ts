import type { Seed } from '../../world.ts';
import { numbered } from './numbered.ts';

/** A kiosk that accepts PIX and cards, prints bills and sends them by text message and e-mail. */
const kiosk = (totem_uuid: string, alias: string, own: Record<string, unknown>) => ({
  totem_uuid,
  alias,
  subscription: 'prospect',
  print: true,
  payment_pix: true,
  payment_tef: true,
  contact_name: 'Marina Duarte',
  contact_phone: '(19) 99999-0000',
  contact_email: 'marina@example.org',
  share_sms: true,
  share_sms_text: 'Use esse código de barras para pagar sua fatura:',
  share_email: true,
  invalid_address_header: 'Ainda não chegamos aí',
  invalid_address_text: 'Deixe seu telefone e avisamos quando a sua rua tiver cobertura.',
  extra_data: null,
  ...own,
});

/** Kiosks, reports and phone credit. */
export const SERVICE_SEED: Seed = {
  AtmUnit: numbered([
    kiosk('totem-campinas-01', 'Loja do Cambuí', {
      is_active: true,
      location: 'Entrada da loja, ao lado dos caixas',
      print_paper_size: 'thermal',
      share_email_template: '4',
      totem_reseller: '1',
      totem_reseller_taxvat: '57721566401',
    }),
    kiosk('totem-valinhos-01', 'Loja de Valinhos', {
      is_active: false,
      location: 'Praça de alimentação',
      print_paper_size: 'A4',
      print_header: '<h1>Goiaba Internet</h1>',
      share_email_template: null,
      totem_reseller: null,
      totem_reseller_taxvat: null,
    }),
  ]),
  AtmPrint: numbered([
    { totem_uuid: 'totem-campinas-01', type: 'thermal', bill_id: '90211', customer_taxvat: '52998224725' },
    { totem_uuid: 'totem-valinhos-01', type: 'A4', bill_id: '90187', customer_taxvat: '11144477735' },
  ]),
  AtmPayments: numbered([
    {
      totem_uuid: 'totem-campinas-01',
      amount: '99.90',
      payment_id: 'E0000000020250821173000000000001',
      type: 'pix',
      bill_id: '90211',
      customer_taxvat: '52998224725',
      payment_status: 'CONCLUIDA',
      integration_status: 'Baixada',
      payment_response: '{"status": "CONCLUIDA", "valor": "99.90"}',
      integration_response: '{"fatura": "90211", "baixada": true}',
    },
    {
      totem_uuid: 'totem-valinhos-01',
      amount: '149.90',
      payment_id: '10012508211730',
      type: 'tef',
      bill_id: '90187',
      customer_taxvat: '11144477735',
      payment_status: 'Negada',
      integration_status: 'Em aberto',
      payment_response: '{"status": "Negada", "motivo": "Saldo insuficiente"}',
      integration_response: '',
    },
  ]),
  Report: numbered([
    {
      is_active: true,
      type: 'order_report',
      mail_recipients: 'diretoria@example.org',
      repeat: 'every_week',
      file_format: 'xlsx',
      result_from: '2025-08-10T03:00:00.000Z',
      result_to: '2025-08-17T03:00:00.000Z',
      extra_data: null,
      finished_at: '2025-08-18T02:00:09.000Z',
      result: '<b>Enviado</b> para diretoria@example.org',
      report: null,
    },
    {
      is_active: false,
      type: 'reseller_report',
      mail_recipients: 'vendas@example.org',
      repeat: 'never',
      file_format: 'csv',
      result_from: '2025-07-01T03:00:00.000Z',
      result_to: '2025-08-01T03:00:00.000Z',
      extra_data: null,
      finished_at: null,
      result: null,
      report: null,
    },
  ]),
  Operadora: numbered([
    { nome: 'Alô Celular', codigo: 'alo', is_active: true, position: 1, default: true },
    { nome: 'Sinal Móvel', codigo: 'sinal', is_active: true, position: 2, default: false },
  ]),
  ValorDisponivel: numbered([
    { valor: 20, ddd: '19', operadora: '1', tipo: 'pre' },
    { valor: 35, ddd: '11', operadora: '2', tipo: 'pre' },
  ]),
  Recarga: numbered([
    {
      valor_disponivel: '1',
      telefone: '(19) 99999-0000',
      situacao: 'concluida',
      message: 'Recarga efetuada',
      reseller: '16',
      payment_method: '1',
    },
    {
      valor_disponivel: '2',
      telefone: '(11) 98888-0000',
      situacao: 'recusada',
      message: 'Número não encontrado',
      reseller: '16',
      payment_method: '2',
    },
  ]),
  Email: numbered(
    [
      {
        code: 'totem-fatura',
        subject: 'Sua fatura',
        email_from: 'loja@example.org',
        content: '<p>Segue o código de barras da sua fatura.</p>',
      },
    ],
    4,
  ),
};
