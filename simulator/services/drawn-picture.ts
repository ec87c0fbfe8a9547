/**
 * Draws an article's picture as SVG from nothing but its id and a size. The id is folded into one
 * number, whose remainders choose the sky, the sun's place and the house heights, so nothing needs
 * storing.
 */
const skies = ['#155e75', '#1e3a8a', '#4c1d95', '#7c2d12', '#14532d', '#334155'];
const widths: ReadonlyMap<string, number> = new Map([
  ['S', 160],
  ['M', 320],
  ['L', 960],
]);
const HOUSES = 9;

/** A picture for an article: a town in front of its sky, the same one each time. */
export function drawPicture(id: string, size: string): string {
  // "A1" gives (7 * 31 + 65) * 31 + 49 = 8791, and 8791 % 6 = 1 picks the second sky.
  const seed = [...id].reduce((sum, letter) => sum * 31 + (letter.codePointAt(0) ?? 0), 7);
  const houses = Array.from({ length: HOUSES }, (_, index) => {
    const height = 18 + ((seed * (index + 3)) % 47);
    return `<rect x="${index * 18 - 1}" y="${90 - height}" width="15" height="${height}"/>`;
  });
  const width = widths.get(size) ?? 320;
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${(width * 9) / 16}" viewBox="0 0 160 90">` +
    `<rect width="160" height="90" fill="${skies[seed % skies.length] ?? ''}"/>` +
    `<circle cx="${30 + (seed % 100)}" cy="26" r="11" fill="#fde68a" opacity="0.85"/>` +
    `<g fill="#0f172a" opacity="0.55">${houses.join('')}</g></svg>`
  );
}
