/*
 * Answers at once that the device is no Android tablet.
 */
import { WebPlugin } from './web-plugin';

export class CapDetectAndroidTabletWeb extends WebPlugin {
  isAndroidTablet(): Promise<{ readonly isTablet: boolean }> {
    return Promise.resolve({ isTablet: false });
  }
}
