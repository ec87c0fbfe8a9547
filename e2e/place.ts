import { CLIENT_FOLDER } from '../tools/build/client-build';
import { Brokerage } from '../tools/run/brokerage';
import { freePort } from '../tools/run/ports';
import { serveSite, SiteServer } from '../tools/serve/site-server';
import { START } from './day';

/** A brokerage and the application before it, on ports of their own. */
export class Place {
  private constructor(
    private readonly brokerage: Brokerage,
    private readonly brokeragePort: number,
    private readonly site: SiteServer,
  ) {}

  /** With further options of `simulator/main.ts`. */
  static async open(folder = CLIENT_FOLDER, options: readonly string[] = []): Promise<Place> {
    const brokeragePort = await freePort();
    const site = await serveSite({ folder, brokeragePort });
    const start = new Date(START).toISOString();
    const args = ['--seed', '1', '--start', start, '--state', '', '--client', site.address, ...options];
    return new Place(await Brokerage.start({ port: brokeragePort, args }), brokeragePort, site);
  }

  get address(): string {
    return this.site.address;
  }

  /** Where the partner bank sends a customer into the application without a password. */
  partnerAddress(user: string, kind: 'civil' | 'sso'): string {
    return `http://localhost:${this.brokeragePort}/redirector/enter?user=${user}&kind=${kind}`;
  }

  /** Gives a command of the control page: `control('clock', { stop: true })`. */
  async control(command: string, body: object = {}): Promise<unknown> {
    const answer = await fetch(`http://127.0.0.1:${this.brokeragePort}/control/${command}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
    const text = await answer.text();
    if (!answer.ok) throw new Error(`The control command "${command}" was refused: ${answer.status} ${text}`);
    return text ? JSON.parse(text) : undefined;
  }

  async close(): Promise<void> {
    await Promise.all([this.site.close(), this.brokerage.stop()]);
  }
}
