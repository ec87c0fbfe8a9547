import { isolate } from '@app/core/formatting/isolate';

/**
 * Names a request for money by the pattern of its kind, `MONEY_TRANSFER_NAME` and so on: "100.000 KWD from C501 to C502".
 * The parts keep their own direction within Arabic text.
 */
export function describeMoney(pattern: string, parts: Readonly<Record<string, string>>): string {
  return pattern.replace(/\|(\w+)\|/g, (_, name: string) => isolate(parts[name] ?? ''));
}
