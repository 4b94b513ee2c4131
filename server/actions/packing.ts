/*
 * Guards changes to an order's boxes and their lines, counts lines by type and prints the labels
 * as a PDF. Both `saving` hooks look up the order, a line by way of its box, and put it through
 * the same staff checks. The counts and the labels both read lines through `boxesOf`, so each
 * `BoxLine`, not each `Box`, gets a label.
 */
import { boxLabels } from '../box-labels.ts';
import type { Call, Entry, Extension } from '../extension.ts';
import { invalid } from '../refusal.ts';
import { refuseCancelled, refuseSecond } from '../staff-work.ts';
import { keepOnly } from '../values.ts';

/**
 * The keys are the accepted line types and also name the computed fields: `frozen` gives
 * `total_frozen`. The values are printed on labels.
 */
const KINDS: Record<string, string> = { regular: 'Regular', frozen: 'Refrigerado', fragile: 'Frágil' };

/** The boxes in which an order travels, and their labels. */
export const PACKING: Extension = {
  actions: {
    'GET store/order/:id/print_box_label': (call) => {
      const labels = labelsOf(call.find('Order', call.params.id), call);
      return new Response(boxLabels(labels), { headers: { 'Content-Type': 'application/pdf' } });
    },
  },
  types: {
    Box: {
      saving: (values, before, call) => {
        if (before) keepOnly(values, ['code']);
        // A change is checked against the stored order, because `keepOnly` has just reduced its
        // values to `code`.
        const order = call.world.get('Order', (before ?? values).order);
        if (!order) throw invalid('Informe o pedido.');
        if (!before) refuseCancelled(order);
        refuseSecond('packer_assigned', order, call);
      },
      computed: {
        order_id: ({ order }) => order,
        ...Object.fromEntries(
          Object.keys(KINDS).map((kind) => [
            `total_${kind}`,
            (box: Entry, call: Call) => boxesOf(box, call).filter(({ type }) => type === kind).length,
          ]),
        ),
      },
    },
    BoxLine: {
      saving: (values, before, call) => {
        if (before) keepOnly(values, ['type', 'code']);
        const box = call.world.get('Box', (before ?? values).box_list);
        if (!box) throw invalid('Informe o empacotamento.');
        const order = call.world.get('Order', box.order);
        if (!before) refuseCancelled(order);
        refuseSecond('packer_assigned', order, call);
        // A change that leaves out the type keeps the stored one, and a new line becomes
        // `regular`.
        values.type ??= before?.type ?? 'regular';
        if (!Object.hasOwn(KINDS, String(values.type))) throw invalid('Tipo de caixa desconhecido.');
      },
    },
  },
};

const boxesOf = (box: Entry, { world }: Call) => world.with('BoxLine', 'box_list', box.id);

function labelsOf(order: Entry, call: Call): string[][] {
  const { world } = call;
  const user = world.get('User', order.user);
  const address = world.get('Address', order.shipping_address);
  const place = address && [
    `${address.street_address_1}, ${address.number} ${address.street_address_2 ?? ''}`,
    [address.street_address_3, address.city, address.state].filter(Boolean).join(' - '),
    `CEP ${address.postal_code}`,
  ];
  const common = [`${user?.first_name ?? ''} ${user?.last_name ?? ''}`, ...(place ?? [])];
  // Numbering runs through all boxes of the order: two boxes with 2 and 1 lines give "1 de 3" to
  // "3 de 3".
  const boxes = world.with('Box', 'order', order.id).flatMap((box) => boxesOf(box, call));
  // An order with no lines yet still gets one label, without the "Caixa" row.
  if (!boxes.length) return [[`#${order.order_num}`, ...common]];
  return boxes.map(({ type, code }, at) => [
    `#${order.order_num}`,
    `Caixa ${at + 1} de ${boxes.length} (${KINDS[String(type)]}) ${code ?? ''}`,
    ...common,
  ]);
}
