import { DOCUMENT, Injectable, inject } from '@angular/core';
import { ConfigService } from '@app/core/configuration/config.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { CLOCK } from '@app/core/platform/browser';
import { ProviderScripts } from './provider-scripts.service';

const SCRIPT = 'https://www.googletagmanager.com/gtag/js';

/** Sets up the web analytics tag of the institution, if it has one; the tag counts page visits by itself. */
@Injectable({ providedIn: 'root' })
export class GoogleAnalytics {
  private readonly clock = inject(CLOCK);
  private readonly configService = inject(ConfigService);
  private readonly loggerService = inject(LoggerService);
  private readonly mode = inject(BUILD_ENVIRONMENT).production ? 'prod' : 'dev';
  private readonly providerScripts = inject(ProviderScripts);
  private readonly window = inject(DOCUMENT).defaultView as { dataLayer?: unknown[] } | null;

  constructor() {
    void this.start();
  }

  recordPageVisit(_page: string): void {}

  recordEvent(_category: string, _action: string, _label?: string, _value?: number): void {}

  private async start(): Promise<void> {
    const id = await this.configService.getConfigVal('googleAnalytics');
    if (!id) return;
    this.loggerService.logDebug(
      `Initiating GA environment with ID: ${id} | Build environment: ${this.mode}`,
      'GoogleAnalytics',
    );
    const address = `${SCRIPT}?id=${encodeURIComponent(id)}`;
    if (!(await this.providerScripts.load(address))) return;
    // The tag reads its commands when it starts, and they are only given now: so it starts once more.
    void this.providerScripts.load(address);
    this.send('js', new Date(this.clock.now()));
    this.send('config', id);
  }

  /** The tag reads its commands from lists of arguments only; it takes a plain list for something else. */
  private send(..._command: unknown[]): void {
    if (!this.window) return;
    // eslint-disable-next-line prefer-rest-params
    (this.window.dataLayer ??= []).push(arguments);
  }
}
