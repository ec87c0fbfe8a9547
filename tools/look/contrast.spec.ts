/*
 * Checks the colour tokens of the style sheet for enough contrast between texts and what lies
 * behind them. The sheet is read once, without its comments, when the module loads. For each theme
 * its tokens are gathered into a record, from which pairs of text and ground are built and
 * measured. The pairs that fall short come back by name, so a failing test prints which ones they
 * are.
 */
import { readFileSync } from 'node:fs';
import { contrast, layOver, parseColour } from './colour';

type Tokens = Readonly<Record<string, string>>;

const LEAST_CONTRAST = 4.5;
/** Of short words in labels, whose colours say more than their letters. */
const LEAST_OF_LABELS = 3;
const TEXTS = ['text-1', 'text-2', 'text-3', 'accent-text', 'up', 'down', 'unchanged', 'warn'];
const SURFACES = ['surface-0', 'surface-1', 'surface-2', 'surface-3', 'hover', 'selected'];
const TINTS = ['up', 'down', 'unchanged', 'warn', 'accent'];
const FILLS = [
  ['on-accent', 'accent'],
  ['on-accent', 'accent-hover'],
  ['on-side', 'buy'],
  ['on-side', 'buy-hover'],
  ['on-side', 'sell'],
  ['on-side', 'sell-hover'],
] as const;

const sheet = readFileSync(new URL('../../src/styles/tokens.css', import.meta.url), 'utf8').replace(
  /\/\*[\s\S]*?\*\//g,
  '',
);

function tokensOf(theme: string): Tokens {
  const tokens: Record<string, string> = {};
  // Neither part of the pattern may hold a brace, so only innermost blocks match. Later blocks
  // overwrite earlier ones, as tokens are set in the order of the sheet.
  for (const [, selector = '', body = ''] of sheet.matchAll(/([^{}]+)\{([^{}]*)\}/g)) {
    if (!selector.includes(':root') && !selector.includes(`.theme-${theme}`)) continue;
    for (const [, name = '', value = ''] of body.matchAll(/--([\w-]+):\s*([^;]+);/g)) tokens[name] = value.trim();
  }
  return tokens;
}

function weakPairs(tokens: Tokens): string[] {
  const colour = (name: string) => parseColour(tokens[name] ?? '');
  const onSurfaces = TEXTS.flatMap(text =>
    SURFACES.map(surface => ({ pair: `${text} on ${surface}`, text: colour(text), ground: colour(surface) })),
  );
  // The slice takes surface-1 to hover and leaves out surface-0 and selected. A soft tint can be
  // translucent, so it is laid over the surface first and the text is measured against the
  // mixture.
  const onTints = TINTS.flatMap(tint =>
    SURFACES.slice(1, 5).flatMap(surface =>
      [tint === 'accent' ? 'accent-text' : tint, 'text-1'].map(text => ({
        pair: `${text} on ${tint}-soft over ${surface}`,
        text: colour(text),
        ground: layOver(colour(`${tint}-soft`), colour(surface)),
      })),
    ),
  );
  const onFills = FILLS.map(([text, fill]) => ({
    pair: `${text} on ${fill}`,
    text: colour(text),
    ground: colour(fill),
  }));
  // A ratio of exactly 4.5 passes.
  return [...onSurfaces, ...onTints, ...onFills]
    .filter(({ text, ground }) => contrast(text, ground) < LEAST_CONTRAST)
    .map(({ pair }) => pair);
}

describe('colours', () => {
  it.each(['light', 'dark', 'lady'])('of the theme "%s" keep every text readable on every surface', theme => {
    expect(weakPairs(tokensOf(theme))).toEqual([]);
  });

  it('of the states of orders and requests, which have colours of their own, can be made out', () => {
    const tokens = tokensOf('light');
    // A name ending in "-bg" is measured against the same name ending in "-fg"; a background
    // without such a partner is passed over.
    const weak = Object.keys(tokens).flatMap(name => {
      const [, state] = /^(.+)-bg$/.exec(name) ?? [];
      const text = state && tokens[`${state}-fg`];
      return text && contrast(parseColour(text), parseColour(tokens[name] ?? '')) < LEAST_OF_LABELS ? [state] : [];
    });
    expect(weak).toEqual([]);
  });

  it('that are too close are reported', () => {
    expect(contrast(parseColour('#000000'), parseColour('#ffffff'))).toBeCloseTo(21);
    // Shows that the check can fail at all: one token is replaced by a lighter grey, and its pair
    // must turn up.
    expect(weakPairs({ ...tokensOf('light'), 'text-3': '#9da3aa' })).toContain('text-3 on surface-1');
  });
});
