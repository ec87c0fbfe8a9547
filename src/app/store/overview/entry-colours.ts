export const ownColour = 'var(--text-1)';
export const benchmarkColour = 'var(--text-3)';

/** Of charts, those that differ most first; the tenth is the grey of the index. */
const seriesNumbers = [1, 2, 3, 4, 5, 6, 7, 8, 11, 12, 9];
/** Those that link widgets: whoever adds products can still tell them apart. */
const linkColours = ['purple', 'cyan', 'yellow', 'orange'];
const productColours = [
  ...seriesNumbers.map(number => `var(--ch-${number})`),
  ...linkColours.map(name => `var(--link-${name})`),
];

export function productColour(index: number): string {
  return productColours[index % productColours.length] ?? ownColour;
}
