/** Numbers requests, so that a slow answer doesn't replace what was asked for after it. */
export class LatestRequests {
  private readonly numbers = new Map<string, number>();

  /** The token with its number, as it leaves. */
  number(token: string): string {
    const number = (this.numbers.get(token) ?? 0) + 1;
    this.numbers.set(token, number);
    return `${token}~${number}`;
  }

  /** The token of an answer without its number; undefined when a newer request is under way. */
  read(text: string): string | undefined {
    const [, token = text, number] = /^(.*~.*)~(\d+)$/.exec(text) ?? [];
    return number && Number(number) !== this.numbers.get(token) ? undefined : token;
  }
}
