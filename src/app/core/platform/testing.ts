/** Stands in for `fetch` in tests: answers with the content of a table, and like a server where it has none. */
export class FakeFiles {
  readonly requested: string[] = [];

  constructor(readonly contents: Record<string, unknown> = {}) {}

  readonly fetch: typeof fetch = input => {
    const address = input instanceof Request ? input.url : String(input);
    this.requested.push(address);
    const found = address in this.contents;
    return Promise.resolve(new Response(JSON.stringify(this.contents[address] ?? null), { status: found ? 200 : 404 }));
  };
}

/** Keeps the lines of the log, for tests that read them and to keep the others quiet. */
export function fakeConsole(): Console & { readonly lines: string[] } {
  const lines: string[] = [];
  const write = (...parts: unknown[]) => void lines.push(parts.map(String).join(' '));
  return { lines, error: write, warn: write, info: write, debug: write } as unknown as Console & { lines: string[] };
}
