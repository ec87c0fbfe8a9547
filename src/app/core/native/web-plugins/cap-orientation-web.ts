import { WebPlugin } from './web-plugin';

export class CapOrientationWeb extends WebPlugin {
  /** The user turns a browser as he likes. */
  lockOrientation(orientation: string | number): Promise<{ readonly value: string }> {
    return Promise.resolve({ value: String(orientation) });
  }
}
