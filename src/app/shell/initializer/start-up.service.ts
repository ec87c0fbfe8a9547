import { Injectable, inject, signal } from '@angular/core';
import { AppMode } from '@app/config/app-mode';
import { ConfigService } from '@app/core/configuration/config.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { LOCATION, SESSION_STORAGE } from '@app/core/platform/browser';

export const MODE_KEY = 'mode';
/** By the number in the address, which a change of version carries along. */
export const modeOfNumber: Readonly<Record<string, AppMode | undefined>> = { '0': AppMode.WEB, '1': AppMode.VELTA };

/** What must be known before the first page is chosen: configuration, edition and texts. */
@Injectable({ providedIn: 'root' })
export class StartUp {
  private readonly configService = inject(ConfigService);
  private readonly localizationService = inject(LocalizationService);
  private readonly location = inject(LOCATION);
  private readonly loggerService = inject(LoggerService);
  private readonly sessionStorage = inject(SESSION_STORAGE);
  private readonly failed = signal(false);

  /** Without configuration or texts there is nothing to show but that. */
  readonly hasFailed = this.failed.asReadonly();

  /** Never rejects: a page that says what is wrong is better than none. */
  async run(): Promise<void> {
    try {
      this.failed.set(!(await this.load()));
    } catch (error) {
      this.loggerService.logError('The application could not start', 'StartUp', error);
      this.failed.set(true);
    }
  }

  private async load(): Promise<boolean> {
    if (!(await this.configService.loadConfig())) return false;
    await Promise.all([this.configService.loadInstitutionParams(), this.configService.loadUrls()]);
    this.chooseMode();
    return this.localizationService.init();
  }

  /** A mode that was chosen once holds until the tab is closed. */
  private chooseMode(): void {
    const chosen = new URLSearchParams(this.location.search).get(MODE_KEY);
    if (chosen !== null) this.sessionStorage.setItem(MODE_KEY, chosen);
    const mode = modeOfNumber[this.sessionStorage.getItem(MODE_KEY) ?? ''];
    if (mode) this.configService.appMode = mode;
  }
}
