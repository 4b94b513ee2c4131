import type { Call, Entry, Extension } from '../extension.ts';
import { invalid } from '../refusal.ts';
import type { Values } from '../values.ts';

const DAY_MS = 24 * 60 * 60 * 1000;

/** The answers that were sent through one form in a period, as a spreadsheet for the staff. */
export const FORM_REPORT: Extension = {
  actions: {
    'GET cms/form/:id/report': (call) => {
      const form = call.find('Form', call.params.id);
      const from = dayIn(call, 'start_date') ?? -Infinity;
      // `end_date` is read as the start of the last day, which counts whole.
      const to = (dayIn(call, 'end_date') ?? Infinity) + DAY_MS;
      const answers = call.world.with('FormSubmitted', 'form', form.id).filter((answer) => {
        const created = Date.parse(String(answer.created));
        return created >= from && created < to;
      });
      const fields = call.world.with('FormField', 'form', form.id);
      return new Response(sheet(rowsOf(answers, fields)), {
        headers: { 'Content-Type': 'application/vnd.ms-excel' },
      });
    },
  },
};

function dayIn({ query }: Call, name: string): number | undefined {
  const text = query.get(name);
  if (!text) return undefined;
  const day = Date.parse(text);
  if (Number.isNaN(day)) throw invalid(`"${name}" não é uma data.`);
  return day;
}

/** One column for each input field, and for those in older answers that the form no longer has. */
function rowsOf(answers: readonly Entry[], fields: readonly Entry[]): string[][] {
  const bySlug = new Map(fields.map((field) => [String(field.slug), field]));
  const data = answers.map((answer) => answer.data as Values);
  const columns = new Set([...bySlug.keys(), ...data.flatMap(Object.keys)]);
  for (const { slug, field_type } of fields)
    if (field_type === 'button' || field_type === 'label') columns.delete(String(slug));
  return [
    ['Enviado em', ...[...columns].map((slug) => String(bySlug.get(slug)?.label ?? slug))],
    ...answers.map(({ created }, at) => [
      new Date(String(created)).toLocaleString('pt-BR', { timeZone: 'America/Sao_Paulo' }),
      ...[...columns].map((slug) => {
        const text = textOf(data[at]![slug]);
        return bySlug.get(slug)?.field_type === 'fileUploader' ? addressesIn(text) : text;
      }),
    ]),
  ];
}

function textOf(value: unknown): string {
  if (value === null || value === undefined) return '';
  if (typeof value === 'boolean') return value ? 'Sim' : 'Não';
  if (Array.isArray(value)) return value.map(textOf).join(', ');
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

/** Attached files are stored as HTML links; a spreadsheet would show the tags. */
const addressesIn = (links: string) => [...links.matchAll(/href="([^"]*)"/g)].map(([, to]) => to).join('\n');

/** Every cell is typed as text: what strangers wrote never runs as a formula. */
function sheet(rows: string[][]): string {
  const cell = (text: string) => `<Cell><Data ss:Type="String">${escaped(text)}</Data></Cell>`;
  const lines = rows.map((row) => `<Row>${row.map(cell).join('')}</Row>`).join('\n');
  return `<?xml version="1.0" encoding="UTF-8"?>
<?mso-application progid="Excel.Sheet"?>
<Workbook xmlns="urn:schemas-microsoft-com:office:spreadsheet" xmlns:ss="urn:schemas-microsoft-com:office:spreadsheet">
<Worksheet ss:Name="Envios"><Table>
${lines}
</Table></Worksheet>
</Workbook>`;
}

/** Office programs refuse a whole sheet for one cell with a longer text. */
const LONGEST_TEXT = 32_767;

/** Characters that XML forbids would make the whole sheet unreadable. */
const escaped = (text: string) =>
  text
    .slice(0, LONGEST_TEXT)
    .toWellFormed()
    .replace(/[\x00-\x08\x0b\x0c\x0e-\x1f\ufffe\uffff]/g, '')
    .replace(/[<>&"\n\r]/g, (sign) => `&#${sign.charCodeAt(0)};`);
