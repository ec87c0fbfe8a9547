/** Reads a field of the record under test; undefined for a field that it does not have. */
export type FieldReader = (field: string) => unknown;
export type Condition = (read: FieldReader) => boolean;

/** Thrown for texts that are not of the language; the message says where. */
export class ExpressionError extends Error {}

/** Rule texts come from outside: brackets beyond this depth are refused before they fill the stack. */
const MAX_DEPTH = 40;
const MAX_LENGTH = 20_000;

const tokenPattern = /\s*(?:(\|\||&&|[()]|[=!<>]=|[<>])|(-?\d+(?:\.\d+)?)|"([^"]*)"|([A-Za-z_]\w*))/y;

type Token =
  | { readonly kind: 'sign'; readonly text: string }
  | { readonly kind: 'value'; readonly value: number | string }
  | { readonly kind: 'field'; readonly name: string };

const comparisons: Readonly<Record<string, (order: number) => boolean>> = {
  '==': order => order === 0,
  '!=': order => order !== 0,
  '>': order => order > 0,
  '>=': order => order >= 0,
  '<': order => order < 0,
  '<=': order => order <= 0,
};

/**
 * Reads a filter such as `(_price >= 10 && _price <= 50) && (_gics == "40")`: fields compared with numbers or quoted
 * texts, joined by `&&` and `||`, with brackets. An empty text accepts everything.
 */
export function parseExpression(text: string): Condition {
  if (text.length > MAX_LENGTH) throw new ExpressionError('The rule is too long');
  const parser = new Parser(tokenize(text));
  return text.trim() === '' ? () => true : parser.parse();
}

function tokenize(text: string): Token[] {
  const tokens: Token[] = [];
  tokenPattern.lastIndex = 0;
  while (tokenPattern.lastIndex < text.trimEnd().length) {
    const start = tokenPattern.lastIndex;
    const match = tokenPattern.exec(text);
    if (!match) throw new ExpressionError(`Unreadable at ${start}`);
    const [, sign, number, quoted, name] = match;
    if (sign !== undefined) tokens.push({ kind: 'sign', text: sign });
    else if (number !== undefined) tokens.push({ kind: 'value', value: Number(number) });
    else if (quoted !== undefined) tokens.push({ kind: 'value', value: quoted });
    else tokens.push({ kind: 'field', name: name ?? '' });
  }
  return tokens;
}

class Parser {
  private position = 0;
  private depth = 0;

  constructor(private readonly tokens: readonly Token[]) {}

  parse(): Condition {
    const condition = this.alternatives();
    if (this.position < this.tokens.length) throw new ExpressionError('Something follows the end of the rule');
    return condition;
  }

  private alternatives(): Condition {
    const parts = [this.requirements()];
    while (this.takeSign('||')) parts.push(this.requirements());
    return read => parts.some(part => part(read));
  }

  private requirements(): Condition {
    const parts = [this.term()];
    while (this.takeSign('&&')) parts.push(this.term());
    return read => parts.every(part => part(read));
  }

  private term(): Condition {
    if (!this.takeSign('(')) return this.comparison();
    if (++this.depth > MAX_DEPTH) throw new ExpressionError('Too many brackets');
    const inner = this.alternatives();
    if (!this.takeSign(')')) throw new ExpressionError('A bracket is not closed');
    this.depth -= 1;
    return inner;
  }

  private comparison(): Condition {
    const [field, sign, value] = this.tokens.slice(this.position, this.position + 3);
    const accepts = sign?.kind === 'sign' ? comparisons[sign.text] : undefined;
    if (field?.kind !== 'field' || !accepts || value?.kind !== 'value') {
      throw new ExpressionError('A field, a comparison and a value are expected');
    }
    this.position += 3;
    return read => {
      const order = compareValues(read(field.name), value.value);
      return order !== undefined && accepts(order);
    };
  }

  private takeSign(text: string): boolean {
    const token = this.tokens[this.position];
    if (token?.kind !== 'sign' || token.text !== text) return false;
    this.position += 1;
    return true;
  }
}

/** Below 0, 0 or above 0; undefined when the two cannot be compared, which no comparison accepts. */
export function compareValues(one: unknown, other: unknown): number | undefined {
  if (typeof one === 'number' && typeof other === 'number') return one - other;
  if (typeof one === 'string' && typeof other === 'string') return one < other ? -1 : Number(one > other);
  return undefined;
}
