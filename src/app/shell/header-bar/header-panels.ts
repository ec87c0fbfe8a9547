import { InjectionToken } from '@angular/core';
import { ViewLoader } from '@app/core/navigation/view-loaders';

/** What the header bar shows between the logo and its buttons. Each fills its place: `:host { display: contents }`. */
export interface HeaderPanels {
  /** The market with its indices; it takes the width that is left, in a row. */
  readonly market?: ViewLoader;
  /** What the user's accounts are worth. */
  readonly account?: ViewLoader;
}

export const HEADER_PANELS = new InjectionToken<HeaderPanels>('header panels', {
  providedIn: 'root',
  factory: () => ({
    market: () => import('../header-panels/market-panel.component').then(file => file.MarketPanelComponent),
    account: () =>
      import('../header-panels/account-summary-header.component').then(file => file.AccountSummaryHeaderComponent),
  }),
});
