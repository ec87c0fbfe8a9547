/*
 * Both methods are empty: a call changes nothing and returns nothing.
 */
import { WebPlugin } from './web-plugin';

export class ScreenCaptureSwitchWeb extends WebPlugin {
  disableScreenCapture(): void {}

  enableScreenCapture(): void {}
}
