const LONGEST_DATA = 1000;
const SECRET_NAME = /pass|pwd|token|tkn|secret|sesn|session|authorization|pin_?no|pinNumber/i;

/** The data of an entry as text for the log server: short, and without anything that opens an account. */
export function describeLogData(data: unknown): string | undefined {
  if (data === undefined) return undefined;
  if (data instanceof Error) return `${data.name}: ${data.message}`.slice(0, LONGEST_DATA);
  try {
    return JSON.stringify(data, hideSecrets)?.slice(0, LONGEST_DATA);
  } catch {
    return 'unreadable data'; // a record that holds itself
  }
}

function hideSecrets(name: string, value: unknown): unknown {
  return SECRET_NAME.test(name) ? '***' : value;
}
