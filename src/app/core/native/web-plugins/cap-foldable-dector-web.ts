/*
 * Answers at once that no foldable device is opened, without checking.
 */
import { WebPlugin } from './web-plugin';

export class CapFoldableDectorWeb extends WebPlugin {
  checkIffoldableDeviceOpened(): Promise<{ readonly foldableDeviceOpened: boolean }> {
    return Promise.resolve({ foldableDeviceOpened: false });
  }
}
