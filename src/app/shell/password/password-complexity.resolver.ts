/*
 * Starts a background request for the password rules when the address carries a CHANNEL parameter,
 * and lets the navigation go on without waiting for it. The answer goes into the trading user's
 * store, so a page finds the rules there and not in the resolved value, which is just true. A
 * request that fails leaves the store as it was and ends in a logged warning.
 */
import { Injectable, inject } from '@angular/core';
import { ActivatedRouteSnapshot } from '@angular/router';
import { backOfficePaths } from '@protocol/services/back-office';
import { readAnswerData } from '@protocol/trade/data';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** Loads the institution's password rules for a page that is opened from outside the application. */
@Injectable({ providedIn: 'root' })
export class PasswordComplexityResolver {
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly loggerService = inject(LoggerService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  /** The page opens at once; the rules show when they are here. */
  resolve({ queryParamMap }: Pick<ActivatedRouteSnapshot, 'queryParamMap'>): true {
    // The presence of CHANNEL decides, not its value: an empty one starts the request too.
    if (queryParamMap.has('CHANNEL')) void this.load(queryParamMap.get('CHANNEL'), queryParamMap.get('INSTCODE'));
    return true;
  }

  private async load(channel: string | null, institutionCode: string | null): Promise<void> {
    // Encoding keeps each value inside its own parameter: "a&b" goes out as "a%26b" and can't
    // begin a new one.
    const [first, second] = [channel, institutionCode].map(value => encodeURIComponent(String(value)));
    const path = `${backOfficePaths.passwordRules}?channel=${first}&institutionCode=${second}`;
    try {
      const url = `${this.configService.backOfficeUrl}/${path}`;
      const { data } = await this.dataService.sendAjaxRequest({ url, method: 'GET', nonAuthRequest: true });
      // Reading the answer stands inside the try as well, so an answer that can't be read is
      // logged like a failed request.
      this.tradeUserDataStore.updatePasswordPolicy({ data: readAnswerData(data) });
    } catch (error) {
      this.loggerService.logWarning('The password rules could not be loaded', 'PasswordComplexityResolver', error);
    }
  }
}
