/*
 * Names exchanges and lists those offered for comparison. Each option gets its text through
 * nameOf, which tries the price helper first and the configured list second.
 */
import { Injectable, inject } from '@angular/core';
import { ConfigService } from '@app/core/configuration/config.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { SelectOption } from '@app/widget-framework/shared-controls/select-field.component';
import { UserState } from '@auth/user-state';

/** The exchanges with whose shares holdings are compared. The customer need not trade there. */
@Injectable({ providedIn: 'root' })
export class BenchmarkExchanges {
  private readonly priceHelperService = inject(PriceHelperService);
  /**
   * Read once when the service is created; without the setting the list is empty and nameOf has
   * only the price helper to go by.
   */
  private readonly known = (inject(ConfigService).getDevConfigVal('menaExchanges') ??
    []) as readonly SelectOption<string>[];

  nameOf(exchange: string): string {
    const name = this.priceHelperService.getDisplayExchangeCode(exchange);
    // If neither source knows the exchange, the price helper's own answer is returned after all,
    // so the result is whatever it gave.
    return isKnownText(name) ? name : (this.known.find(({ value }) => value === exchange)?.viewValue ?? name);
  }

  /** As the institution offers them. */
  options(): readonly SelectOption<string>[] {
    // Looked up at each call, so it reflects the user state of that moment; without portfolio
    // parameters there are no options.
    const offered = UserState.getInstance().portfolioParams?.financialRatioBenchmarkList ?? [];
    return offered.map(value => ({ value, viewValue: this.nameOf(value) }));
  }
}
