const LONGEST_DATA = 1000;
const SECRET_NAME = /pass|pwd|token|tkn|secret|sesn|session|otp|authorization|^pin|pin$/i;

/** The data of an entry as short text, without the fields that could open an account. */
export function describeLogData(data: unknown): string | undefined {
  if (data === undefined) return undefined;
  if (data instanceof Error) return `${data.name}: ${data.message}`.slice(0, LONGEST_DATA);
  try {
    return JSON.stringify(data, dropSecrets)?.slice(0, LONGEST_DATA);
  } catch {
    return 'unreadable data'; // a record that holds itself
  }
}

function dropSecrets(name: string, value: unknown): unknown {
  return SECRET_NAME.test(name) ? undefined : value;
}
