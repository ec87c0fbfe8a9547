const HEIGHT = 842;
const MARGIN = 56;
const LINE_HEIGHT = 20;

/** A one-page PDF document with a heading and lines of Latin text, built by hand: the format is that simple. */
export function writePdf(title: string, lines: readonly string[]): Buffer {
  const text = [
    `BT /F1 20 Tf ${MARGIN} ${HEIGHT - MARGIN - 20} Td (${escape(title)}) Tj`,
    ...lines.map(
      (line, index) => `/F1 12 Tf 0 -${index === 0 ? 2 * LINE_HEIGHT : LINE_HEIGHT} Td (${escape(line)}) Tj`,
    ),
    'ET',
  ].join('\n');
  return join([
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 ${HEIGHT}] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>`,
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  ]);
}

/** Objects are found by their place in the file, which the table at its end gives. */
function join(objects: readonly string[]): Buffer {
  let file = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    const place = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const table = file.length;
  const count = objects.length + 1;
  file += `xref\n0 ${count}\n0000000000 65535 f \n${places.join('')}`;
  file += `trailer\n<< /Size ${count} /Root 1 0 R >>\nstartxref\n${table}\n%%EOF\n`;
  return Buffer.from(file, 'latin1');
}

/** Letters outside Latin-1 have no place in the standard font. */
function escape(text: string): string {
  return text.replace(/[^\x20-\x7e\xa0-\xff]/g, '?').replace(/[\\()]/g, letter => `\\${letter}`);
}
