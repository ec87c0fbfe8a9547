import { Injector, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { CacheService } from '../cache/cache.service';
import { ConfigService } from '../configuration/config.service';
import { DataService } from '../connections/data.service';
import { injectTexts } from '../localization/inject-texts';
import { LoggerService } from '../logging/logger.service';
import { PreferenceService } from '../preferences/preference.service';
import { AuthenticationResult } from './auth-status';
import { AuthService } from './auth.service';

/** Logs the user in on one channel. The authentication service starts it and limits its time. */
export abstract class BaseAuthHandlerService<Parameters = unknown> {
  /** Emits when the time of the running attempt is over. */
  authTimeoutObs: Observable<AuthenticationResult> | undefined;

  protected readonly cacheService = inject(CacheService);
  protected readonly configService = inject(ConfigService);
  protected readonly dataService = inject(DataService);
  protected readonly texts = injectTexts();
  protected readonly loggerService = inject(LoggerService);
  protected readonly preferencesService = inject(PreferenceService);
  private readonly injector = inject(Injector);

  protected get authService(): AuthService {
    return this.injector.get(AuthService);
  }

  /** Gives the result of one attempt; unsubscribing cancels it. */
  abstract authenticateConnection(parameters: Parameters): Observable<AuthenticationResult>;

  /** Resumes the session when a phone app is in front again. */
  handleReconnection(_parameters: Parameters): void {}

  /** Forgets what belongs to the user who has left. */
  clear(): void {}
}
