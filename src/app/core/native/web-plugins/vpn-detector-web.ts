/*
 * Logs calls to the console given to the constructor, by default the global one; no connection is
 * examined, and the echo still comes from the base class.
 */
import { WebPlugin } from './web-plugin';

export class VpnDetectorWeb extends WebPlugin {
  constructor(private readonly console: Pick<Console, 'log'> = globalThis.console) {
    super();
  }

  override echo<Value>(value: Value): Promise<Value> {
    this.console.log('ECHO', value);
    return super.echo(value);
  }

  detectVpnConnection(): void {
    this.console.log('detectVpnConnection implemented');
  }
}
