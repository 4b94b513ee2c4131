/*
 * Builds the demo copies of what an ERP holds: lookup lists, services, support issues, bills and
 * financial records. Plain names go through `entries`, which puts each under the field that its
 * `text` argument names, while bills and invoices have builders that fill in the constant fields.
 * `numbered` gives every list ids from 1, but several links use the ERP's own codes instead. An
 * issue's `plan_service` '4101' is a service's `codigo`, and its `attendance_code` '702' is the
 * third attendance type, since codes start at 700.
 */
import type { Seed } from '../../world.ts';
import { numbered } from './numbered.ts';

/**
 * Every area is combined with every town below, so one more area adds 22 departments.
 */
const AREAS = ['Comercial', 'Financeiro', 'Suporte técnico', 'Instalação', 'Manutenção de rede'];
/**
 * With five areas, these 22 towns make 110 departments, with ids 1 to 110 and codes 700 to 809.
 * Areas vary fastest: 'Comercial Amparo' follows the five of Americana and gets id 6 and code 705.
 */
const TOWNS = ['Americana', 'Amparo', 'Atibaia', 'Bragança Paulista', 'Campinas', 'Capivari', 'Cosmópolis']
  .concat(['Hortolândia', 'Indaiatuba', 'Itatiba', 'Itu', 'Jaguariúna', 'Jundiaí', 'Limeira', 'Louveira'])
  .concat(['Paulínia', 'Pedreira', 'Piracicaba', 'Salto', 'Sumaré', 'Valinhos', 'Vinhedo']);

/** Records read from the ERP. Their `code` there differs from their id. */
const entries = (names: string[], text = 'name', more = {}) =>
  numbered(names.map((name, at) => ({ code: String(700 + at), [text]: name, ...more })));

/** A bill as the ERP sends it, without codes by which anybody could pay. */
const bill = (fatura: string, customer_name: string, valor: number, vencimento: string) => ({
  fatura,
  customer_name,
  valor,
  valor_inicial: valor,
  emissao: '2025-08-01',
  vencimento,
  boleto: `https://erp.example.org/boleto/${fatura}.pdf`,
  historico: 'Mensalidade de internet',
  bank_code: '001',
  barcode: null,
  boleto_totem: null,
  code_fatura: fatura,
  br_code: null,
  show_boleto: true,
});

/**
 * The code must consist of digits, because `identificacao` is its numeric form and would otherwise
 * be NaN. The other identifiers are built from the same text: '55010' gives the number '00055010',
 * the protocol '1352555010' and both links.
 */
const invoice = (codigo: string, data_lancamento: string, valor_nf: number) => ({
  subtype: 'NFe',
  codigo,
  codtnf: '1',
  data_lancamento,
  empresa: 'Goiaba Internet',
  identificacao: Number(codigo),
  link_pdf: `https://erp.example.org/nfe/${codigo}.pdf`,
  modelo: '21',
  numero_nf: `000${codigo}`,
  permite_email: 'S',
  protocolo_nf: `13525${codigo}`,
  valor_nf,
  xml: null,
  link_xml: `https://erp.example.org/nfe/${codigo}.xml`,
});

/**
 * Ties records to the first row of `Integration` in the integrator seed. `entries` copies the
 * field into each record, so the rows don't share this object.
 */
const ofErp = { integration: '1' };

/**
 * Bill 88121 appears twice and must agree in both places: as an unpaid bill, and as the financial
 * record for August with its whole 99.9 still in `saldo`. The paid record for July has a `saldo`
 * of 0 and a real `data_baixa`, where the open one has '0000-00-00'. `FinancialRecords` mixes
 * kinds told apart by `subtype`: ids 1 and 2 have none, 3 and 4 are yearly declarations, 5 and 6
 * are invoices.
 */
export const ERP_SEED: Seed = {
  BillingDocumentTypeViewSet: entries(['Boleto bancário', 'Fatura sem registro']),
  ModeloImpressaoViewSet: entries(['Boleto com demonstrativo', 'Carnê']),
  PlanejamentosViewSet: entries(['Receita de mensalidades', 'Receita de instalações'], 'name', ofErp),
  ContasViewSet: entries(['Caixa da matriz', 'Conta corrente'], 'name', ofErp),
  StaffPositionViewSet: entries(['Atendente', 'Técnico de campo', 'Vendedor']),
  ProspectStatusViewSet: entries(['Em viabilidade', 'Aguardando contrato'], 'descricao', ofErp),
  BillingTypeViewSet: entries(['Mensal antecipado', 'Mensal vencido']),
  ProductFieldViewSet: entries(['Velocidade', 'Fidelidade']),
  RemoteResellerViewSet: entries(['Marina Duarte', 'Otávio Lima']),
  StaffViewSet: entries(['Cláudia Rezende', 'Fábio Antunes'], 'name', ofErp),
  // More entries than a form loads at once.
  IssueDepartmentViewSet: entries(
    TOWNS.flatMap((town) => AREAS.map((area) => `${area} ${town}`)),
    'description',
    ofErp,
  ),
  AttendanceViewSet: entries(['Contratação', 'Segunda via de boleto', 'Sem conexão'], 'description', ofErp),
  FilialViewSet: entries(['Matriz', 'Campinas']),
  CarteiraCobrancaViewSet: entries(['Cobrança registrada', 'Débito automático']),
  RemoteDueDateViewSet: entries(['Dia 10', 'Dia 25'], 'date_name'),
  ServiceViewSet: numbered([
    {
      codigo: '4101',
      name: 'Fibra 600 Mega',
      valor: 99.9,
      obs: 0,
      situacao: 'Ativo',
      nro_plano: '600',
      address: 'Avenida Francisco Glicério, 1251, Campinas',
    },
    {
      codigo: '4102',
      name: 'Fibra 300 Mega',
      valor: 79.9,
      obs: 0,
      situacao: 'Suspenso',
      nro_plano: '300',
      address: 'Rua Barão de Jaguara, 88, Campinas',
    },
  ]),
  Issue: numbered([
    {
      protocol: '20250818-0341',
      subject: 'Sem conexão',
      plan_service: '4101',
      description: 'Luz vermelha no modem desde a manhã.',
      status: 'Em andamento',
      attendance_code: '702',
      customer: '2',
      attachments: [{ name: 'modem.jpg' }],
    },
    {
      protocol: '20250819-0027',
      subject: 'Segunda via de boleto',
      plan_service: '4102',
      description: 'Pediu a fatura de agosto por e-mail.',
      status: 'Encerrado',
      attendance_code: '701',
      customer: '3',
      attachments: null,
    },
  ]),
  UnpaidBillViewSet: numbered([
    bill('88121', 'Ana Clara Silva', 99.9, '2025-08-10'),
    bill('88122', 'João Pereira', 79.9, '2025-09-25'),
  ]),
  FinancialRecords: numbered([
    {
      historico: 'Mensalidade de julho',
      fatura: '87455',
      data_lancamento: '2025-07-01',
      data_vencimento: '2025-07-10',
      data_baixa: '2025-07-09',
      saldo: 0,
      valor: 99.9,
      cobranca: '1',
    },
    {
      historico: 'Mensalidade de agosto',
      fatura: '88121',
      data_lancamento: '2025-08-01',
      data_vencimento: '2025-08-10',
      data_baixa: '0000-00-00',
      saldo: 99.9,
      valor: 99.9,
      cobranca: '1',
    },
    ...['2023', '2024'].map((ano) => ({
      subtype: 'DeclaracaoQuitDebito',
      ano,
      total: '1198.80',
      url: `https://erp.example.org/quitacao/${ano}.pdf`,
    })),
    invoice('55010', '2025-07-10', 99.9),
    invoice('55011', '2025-08-10', 79.9),
  ]),
};
