const SECRET_WORDS = 'pass|pwd|token|tkn|secret|sesn|session|otp|authorization';
const SECRET_NAME = new RegExp(`${SECRET_WORDS}|^pin|pin$`, 'i');
/** A name with its value, as messages and addresses write them; damaged ones may lack the end of the value. */
const SECRET_PAIR = new RegExp(
  String.raw`((?:\b|_)(?:[\w-]{0,40}(?:${SECRET_WORDS})[\w-]{0,40}|pin\w{0,9})\\*["']?\s*[:=]\s*)` +
    String.raw`("(?:[^"\\]|\\.)*"?|\\+"[^"]*"?|(?:Bearer\s+)?[^\s,;&{}[\]"\\]+)`,
  'gi',
);
/** The browser quotes the place at which it gave up, and a part of a value can't be told from other text. */
const UNREADABLE_JSON = /(?:\.\.\.)?"[^\n]*"(?:\.\.\.)? is not valid JSON/g;

export function isSecretName(name: string): boolean {
  return SECRET_NAME.test(name);
}

/** The text without the values that could open an account. */
export function maskSecrets(text: string): string {
  return text.replace(UNREADABLE_JSON, 'the text is not valid JSON').replace(SECRET_PAIR, '$1***');
}
