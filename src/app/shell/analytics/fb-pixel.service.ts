import { DOCUMENT, Injectable, inject } from '@angular/core';
import { ConfigService } from '@app/core/configuration/config.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { ProviderScripts } from './provider-scripts.service';

const CATEGORY = 'FbPixelService';
const SCRIPT = 'https://connect.facebook.net/en_US/fbevents.js';

/** Takes commands for the provider's script; until that has come it keeps them. */
interface PixelQueue {
  (...command: unknown[]): void;
  /** Set by the script. */
  callMethod?: (...command: unknown[]) => void;
  queue: unknown[][];
  push: PixelQueue;
  loaded: boolean;
  version: string;
  disablePushState?: boolean;
}

/** Reports page visits to the ad pixel of the institution, if it has one. */
@Injectable({ providedIn: 'root' })
export class FbPixelService {
  bServiceLoaded = false;

  private readonly configService = inject(ConfigService);
  private readonly loggerService = inject(LoggerService);
  private readonly mode = inject(BUILD_ENVIRONMENT).production ? 'prod' : 'dev';
  private readonly providerScripts = inject(ProviderScripts);
  private readonly window = inject(DOCUMENT).defaultView as { fbq?: PixelQueue; _fbq?: PixelQueue } | null;

  constructor() {
    void this.start();
  }

  recordPageVisit(page: string): void {
    if (!this.bServiceLoaded) return;
    this.loggerService.logDebug(`Record Page Visit in GA: ${page}`, CATEGORY);
    this.window?.fbq?.('track', 'PageView', { page });
  }

  private async start(): Promise<void> {
    const id = await this.configService.getConfigVal('fbPixelAnalytics');
    if (!id || !this.window) return;
    const pixel = (this.window.fbq ??= this.createQueue());
    pixel.disablePushState = true; // else it counts every change of the address too
    pixel('init', id);
    this.loggerService.logDebug(
      `Initiating FB Pixel environment with ID: ${id} | Build environment: ${this.mode}`,
      CATEGORY,
    );
    this.bServiceLoaded = true;
  }

  private createQueue(): PixelQueue {
    const send = (...command: unknown[]) => {
      if (pixel.callMethod) pixel.callMethod(...command);
      else pixel.queue.push(command);
    };
    const pixel = Object.assign(send, { queue: [], loaded: true, version: '2.0' }) as unknown as PixelQueue;
    pixel.push = pixel;
    if (this.window) this.window._fbq ??= pixel;
    void this.providerScripts.load(SCRIPT);
    return pixel;
  }
}
