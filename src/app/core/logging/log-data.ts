import { isSecretName, maskSecrets } from './mask-secrets';

const LONGEST_DATA = 1000;

/** The data of an entry as short text, without what could open an account. */
export function describeLogData(data: unknown): string | undefined {
  if (data === undefined) return undefined;
  if (data instanceof Error) return maskSecrets(`${data.name}: ${data.message}`.slice(0, LONGEST_DATA));
  try {
    return JSON.stringify(data, dropSecrets)?.slice(0, LONGEST_DATA);
  } catch {
    return 'unreadable data'; // a record that holds itself
  }
}

function dropSecrets(name: string, value: unknown): unknown {
  if (isSecretName(name)) return undefined;
  return typeof value === 'string' ? maskSecrets(value.slice(0, LONGEST_DATA)) : value;
}
