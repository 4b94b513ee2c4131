/** A PDF with one label on each page; the first line of a label is printed large. */
export function boxLabels(labels: string[][]): Uint8Array<ArrayBuffer> {
  const first = 4;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${labels.length} /Kids [${labels.map((_, at) => `${first + at * 2} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica-Bold /Encoding /WinAnsiEncoding >>',
    ...labels.flatMap((lines, at) => {
      const text = drawn(lines);
      return [
        `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 283 170] /Contents ${first + at * 2 + 1} 0 R ` +
          '/Resources << /Font << /F1 3 0 R >> >> >>',
        `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
      ];
    }),
  ];

  let file = '%PDF-1.4\n';
  const places = objects.map((object, at) => {
    const place = file.length;
    file += `${at + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join('')}`;
  const end = `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
  return new Uint8Array(Buffer.from(file + table + end, 'latin1'));
}

function drawn([title = '', ...lines]: string[]): string {
  const rest = lines.map((line) => `(${escaped(line)}) Tj T*`).join(' ');
  return `BT /F1 24 Tf 18 132 Td (${escaped(title)}) Tj /F1 11 Tf 15 TL 0 -24 Td ${rest} ET`;
}

/** The file is written as Latin 1, which would turn other characters into wrong ones, even into brackets. */
const escaped = (text: string) => text.replace(/[^\x20-\xff]/g, '?').replace(/[\\()]/g, '\\$&');
