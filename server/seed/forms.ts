/*
 * Builds the seed records of the contact form: one form, its fields and an action that sends an
 * e-mail. FIELDS holds just what sets a field apart, and FORMS_SEED fills in the rest and derives
 * ids and positions from the order of that list. Fields and action point back to the form through
 * CONTACT_FORM.
 */
import { LONGEST_NOTE } from '../values.ts';
import type { Row, Seed } from '../world.ts';

const TIMESTAMPS = { created: '2025-03-02T12:00:00.000Z', updated: '2025-03-02T12:00:00.000Z' };

export const CONTACT_FORM = '1';
/**
 * Shared by the option in SUBJECTS and the condition on the field `pedido`, which compares the
 * chosen subject with it. With two different values the condition would not match that option.
 */
const COMPLAINT = 'reclamacao';

const SUBJECTS = [
  { id: '', name: 'Escolha o assunto' },
  { id: COMPLAINT, name: 'Problema com um pedido' },
  { id: 'sugestao', name: 'Sugestão ou elogio' },
  { id: 'produto', name: 'Produto que não encontrei' },
  { id: 'outro', name: 'Outro assunto' },
];

/**
 * Order matters: the place in this list becomes both id and position, so `mensagem`, the fifth
 * entry, gets id 5 and position 4. Inserting an entry renumbers those after it.
 */
const FIELDS: Omit<Row, 'id'>[] = [
  { label: 'Nome', slug: 'name', required: true },
  { label: 'E-mail', slug: 'email', input_type: 'email', required: true },
  {
    label: 'Assunto',
    slug: 'assunto',
    field_type: 'select',
    required: true,
    default_value: '',
    data: { options: SUBJECTS },
  },
  {
    label: 'Número do pedido',
    slug: 'pedido',
    placeholder: 'Está em "Meus pedidos"',
    required: true,
    data: { mask: '0*', conditional: { '==': [{ var: 'assunto' }, COMPLAINT] } },
  },
  {
    label: 'Mensagem',
    slug: 'mensagem',
    field_type: 'textArea',
    required: true,
    data: { options: { rows: 5, maxlength: LONGEST_NOTE } },
  },
  {
    label: 'Adicionar fotos (até 3)',
    slug: 'fotos',
    field_type: 'fileUploader',
    data: { options: { accept: '.jpg, .jpeg, .png', queueLimit: 3 } },
  },
  { label: 'Enviar', slug: 'enviar', field_type: 'button', element_class: 'btn-block btn-large' },
];

/**
 * In FormField the entry is spread last, so its keys win over the defaults: `email` replaces the
 * input type `text`, while `name` keeps it.
 */
export const FORMS_SEED: Seed = {
  Form: [
    {
      id: CONTACT_FORM,
      title: 'Envie sua mensagem',
      slug: 'fale-conosco',
      show_title: true,
      clear_complete: true,
      hide_complete: true,
      success_message: 'Recebemos sua mensagem! Respondemos por e-mail em até um dia útil.',
      error_required: 'Preencha o campo "{label}"',
      ...TIMESTAMPS,
    },
  ],
  FormField: FIELDS.map((field, at) => ({
    id: String(at + 1),
    placeholder: '',
    field_type: 'text',
    input_type: 'text',
    required: false,
    label_position: 'above',
    position: at,
    wrapper_class: '',
    element_class: '',
    data: null,
    form: CONTACT_FORM,
    ...TIMESTAMPS,
    ...field,
  })),
  FormAction: [
    {
      id: '1',
      label: 'Avisar o atendimento',
      slug: 'avisar-atendimento',
      position: 0,
      action_type: 'send_email',
      data: { to: ['atendimento@example.org'] },
      form: CONTACT_FORM,
      ...TIMESTAMPS,
    },
  ],
};
