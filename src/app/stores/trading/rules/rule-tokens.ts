export interface RuleToken {
  readonly kind: 'text' | 'number' | 'name' | 'sign' | 'unknown';
  readonly value: string;
}

const PATTERN =
  /(?<skipped>\s+|\/\/.*|\/\*[^]*?\*\/)|'(?<single>[^'\\]*)'|"(?<double>[^"\\]*)"|(?<number>-?\d+(?:\.\d+)?)|(?<name>[A-Za-z_$][\w$]*)|(?<sign>[=!]==?|&&|\|\||[(){}?:;,])|(?<unknown>[^])/g;

/** Cuts the text of a rule into its words and signs. */
export function ruleTokens(text: string): readonly RuleToken[] {
  return [...text.matchAll(PATTERN)].flatMap(({ groups = {} }) => {
    const { skipped, single, double, number, name, sign, unknown = '' } = groups;
    if (skipped !== undefined) return [];
    const quoted = single ?? double;
    if (quoted !== undefined) return { kind: 'text', value: quoted };
    if (number !== undefined) return { kind: 'number', value: number };
    if (name !== undefined) return { kind: 'name', value: name };
    return sign !== undefined ? { kind: 'sign', value: sign } : { kind: 'unknown', value: unknown };
  });
}
