/** Red, green and blue from 0 to 255, and the opacity from 0 to 1. */
export type Colour = readonly [red: number, green: number, blue: number, opacity: number];

/** Reads `#1976d2` and `rgb(25 118 210 / .10)`. */
export function parseColour(text: string): Colour {
  // Only digits and points are picked from the second form, so ".10" becomes 0.1. Six hex digits
  // give three numbers, which leaves the opacity at its default of 1: #1976d2 becomes 25, 118,
  // 210, 1.
  const [red = 0, green = 0, blue = 0, opacity = 1] = text.startsWith('#')
    ? [1, 3, 5].map(start => parseInt(text.slice(start, start + 2), 16))
    : [...text.matchAll(/[\d.]+/g)].map(([number]) => Number(number));
  return [red, green, blue, opacity];
}

/**
 * The ground counts as opaque; its own opacity is not read. Black at 0.1 over white gives 0 * 0.1
 * + 255 * 0.9 = 229.5 per channel, unrounded.
 */
export function layOver([red, green, blue, opacity]: Colour, ground: Colour): Colour {
  const mix = (above: number, below: number) => above * opacity + below * (1 - opacity);
  return [mix(red, ground[0]), mix(green, ground[1]), mix(blue, ground[2]), 1];
}

/** The contrast ratio of WCAG 2, from 1 to 21. */
export function contrast(one: Colour, other: Colour): number {
  // Sorting by number makes the order of the arguments irrelevant.
  const [darker = 0, lighter = 0] = [luminance(one), luminance(other)].sort((a, b) => a - b);
  return (lighter + 0.05) / (darker + 0.05);
}

function luminance([red, green, blue]: Colour): number {
  const linear = (channel: number) =>
    channel / 255 <= 0.04045 ? channel / 255 / 12.92 : ((channel / 255 + 0.055) / 1.055) ** 2.4;
  return 0.2126 * linear(red) + 0.7152 * linear(green) + 0.0722 * linear(blue);
}
