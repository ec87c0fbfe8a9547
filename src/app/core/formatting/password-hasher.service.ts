/*
 * Turns a password into a hash, with the salt taken from the institution's configuration and the
 * derivation left to hashText. An empty password is logged and yields an empty string, whereas a
 * missing salt rejects the promise, so callers have two kinds of failure to handle.
 */
import { Injectable, inject } from '@angular/core';
import { ConfigService } from '../configuration/config.service';
import { LoggerService } from '../logging/logger.service';
import { CLOCK } from '../platform/browser';
import { hashText } from './password-hash';

const CATEGORY = 'PasswordHasher';

/** Makes the hash that the trade back end compares in place of a password. */
@Injectable({ providedIn: 'root' })
export class PasswordHasher {
  private readonly clock = inject(CLOCK);
  private readonly configService = inject(ConfigService);
  private readonly loggerService = inject(LoggerService);

  async hash(password: string): Promise<string> {
    if (!password) {
      this.loggerService.logError('provided password is empty', CATEGORY);
      return '';
    }
    this.loggerService.logInfo('starting to hash ', CATEGORY);
    // Taken before the configuration is awaited, so the logged duration includes loading it as
    // well as the derivation.
    const start = this.clock.now();
    const institutionParams = await this.configService.getConfigVal('institutionParams');
    const salt = institutionParams?.passwordHashSalt;
    if (!salt) throw new Error('No passwordHashSalt is configured: the trade back end would refuse every password');
    const hash = await hashText(password, salt);
    this.loggerService.logInfo(`hash generated in  ${this.clock.now() - start}`, CATEGORY);
    return hash;
  }
}
