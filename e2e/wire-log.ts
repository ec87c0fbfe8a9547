import { Page } from 'playwright-core';

/** Members of messages that open a session, and the one that opens them all. */
const TOKENS = /"(?:SESN_ID|PRC_SESN_TKN|ACS_TKN|RFRSH_TKN|JWT_TKN|134)":"([^"]+)"/g;
const PASSWORDS = /"LGN_PWD":"([^"]+)"/g;

/** Keeps what a page and its back ends say to each other, and what the page writes into its log. */
export class WireLog {
  readonly sent: string[] = [];
  readonly received: string[] = [];
  readonly lines: string[] = [];
  /** Addresses stay in the history and in the logs of every machine on the way. */
  readonly addresses: string[] = [];

  constructor(page: Page) {
    page.on('websocket', socket => {
      this.addresses.push(socket.url());
      socket.on('framesent', ({ payload }) => this.sent.push(String(payload)));
      socket.on('framereceived', ({ payload }) => this.received.push(String(payload)));
    });
    page.on('request', request => {
      this.addresses.push(request.url());
      this.sent.push(`${request.url()} ${request.postData() ?? ''}`);
    });
    page.on('response', async response => {
      if (response.url().includes('/trade-api/')) this.received.push(await response.text().catch(() => ''));
    });
    page.on('console', message => this.lines.push(message.text()));
  }

  /** Session ids and tokens that have travelled so far. */
  tokens(): readonly string[] {
    return this.find(TOKENS);
  }

  /** All that nobody else may learn. */
  secrets(): readonly string[] {
    return [...this.tokens(), ...this.find(PASSWORDS)];
  }

  private find(members: RegExp): readonly string[] {
    const texts = [...this.sent, ...this.received].join('\n');
    return [...new Set([...texts.matchAll(members)].map(([, value = '']) => value))];
  }
}

/** Everything that the page has stored on the device, as one text. */
export async function storedTexts(page: Page): Promise<string> {
  return page.evaluate(async () => {
    const finish = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(new Error('The database of the page cannot be read'));
      });
    const records: unknown[] = [{ ...localStorage }, { ...sessionStorage }];
    for (const { name = '' } of await indexedDB.databases()) {
      const database = await finish(indexedDB.open(name));
      for (const store of database.objectStoreNames) {
        records.push(await finish(database.transaction(store).objectStore(store).getAll()));
      }
      database.close();
    }
    return JSON.stringify(records);
  });
}
