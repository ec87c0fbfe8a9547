const colours = ['#0f766e', '#1d4ed8', '#7c3aed', '#b45309', '#be123c', '#15803d', '#0369a1', '#a21caf'];
const sizes: ReadonlyMap<string, number> = new Map([
  ['S', 32],
  ['M', 64],
  ['L', 128],
]);

/** A plain logo for a company that has none: its first letters on a colour of its own. */
export function drawLogo(name: string, size: string): string {
  const sum = [...name].reduce((total, letter) => total + (letter.codePointAt(0) ?? 0), 0);
  const letters = name
    .replace(/[^\p{L}\p{N}]/gu, '')
    .slice(0, 2)
    .toUpperCase();
  const pixels = sizes.get(size) ?? 64;
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${pixels}" height="${pixels}" viewBox="0 0 64 64">` +
    `<rect width="64" height="64" rx="14" fill="${colours[sum % colours.length] ?? ''}"/>` +
    `<text x="32" y="42" fill="#fff" font-family="sans-serif" font-size="28" font-weight="600" text-anchor="middle">` +
    `${letters}</text></svg>`
  );
}
