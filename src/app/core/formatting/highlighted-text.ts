interface Highlight {
  readonly start: number;
  readonly end: number;
  readonly className: string;
}

const MARKUP: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/**
 * Markup that shows the text with the match in bold, and the first word that begins with the prefix in a class of its
 * own. Everything but the spans is escaped.
 */
export function highlightText(text: string, match: string, wordPrefix = '', className = ''): string {
  if (!text || !match) return '';
  const highlights = [
    findRange(text, text.indexOf(match), match.length, 'font-weight-bold'),
    wordPrefix && className ? findWord(text, wordPrefix, className) : undefined,
  ].filter(highlight => highlight !== undefined);
  return markUp(text, highlights);
}

function findWord(text: string, prefix: string, className: string): Highlight | undefined {
  const word = [...text.matchAll(/\S+/g)].find(([found]) => found.startsWith(prefix));
  return word && findRange(text, word.index, word[0].length, className);
}

function findRange(text: string, start: number, length: number, className: string): Highlight | undefined {
  return start < 0 ? undefined : { start, end: Math.min(start + length, text.length), className };
}

/** Highlights may overlap, so the text is cut wherever one begins or ends. */
function markUp(text: string, highlights: readonly Highlight[]): string {
  const cuts = [...new Set([0, ...highlights.flatMap(({ start, end }) => [start, end]), text.length])];
  cuts.sort((one, other) => one - other);
  return cuts.slice(1).reduce((markup, end, index) => {
    const start = cuts[index] ?? 0;
    const classes = highlights.filter(range => range.start <= start && end <= range.end).map(range => range.className);
    const piece = escapeMarkup(text.slice(start, end));
    return markup + (classes.length ? `<span class="${escapeMarkup(classes.join(' '))}">${piece}</span>` : piece);
  }, '');
}

export function escapeMarkup(text: string): string {
  return text.replace(/[&<>"']/g, character => MARKUP[character] ?? character);
}
