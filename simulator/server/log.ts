/** Takes one line about what happened. It never gets passwords, tokens, codes, session ids or the text of a message. */
export type Log = (line: string) => void;

/** Says what went wrong inside the program, and where. */
export function logFailure(log: Log, what: string, error: unknown): void {
  log(`${what} failed: ${error instanceof Error ? error.stack : String(error)}`);
}
