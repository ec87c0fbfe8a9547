import { Injectable, Injector, inject } from '@angular/core';
import { Entitlements } from '@protocol/codes/accounts';
import { TradeRecord } from '@protocol/trade/data';
import { UserState } from '@auth/user-state';
import { TimeIntervals } from '@app/config/time-intervals';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import type { TradeSessionLoader } from './trade-session-loader.service';

const GRANTED = 1;
const REFUSED = 0;

/** Views that answer nobody else. */
const entitledViews = [[WidgetTypes.PortfolioBuilder, Entitlements.PORTFOLIO_BUILDER]] as const;

/** Makes the user of an accepted trade login known to everyone who serves him. */
@Injectable({ providedIn: 'root' })
export class TradeSession {
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly entitlementService = inject(EntitlementService);
  private readonly injector = inject(Injector);
  private readonly loggerService = inject(LoggerService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();

  /** Takes what the back end says of the user, in one record or in several. */
  takeUser({ accessToken: _access, refreshToken: _refresh, ...data }: TradeRecord): void {
    const { userState } = this;
    userState.setTadeValues(data);
    userState.ssoToken ??= tokenOf(data['ssoToken']);
    userState.authToken ??= tokenOf(data['authToken']);
    userState.sessionIdleTimeout = this.idleTimeIn(data) ?? userState.sessionIdleTimeout;
    // Any other number is a contact whose code is still awaited.
    for (const name of ['isEmailVerified', 'isMobileVerified'] as const) {
      if (data[name] !== undefined) userState[name] = Number(data[name]) === 1;
    }
    if (data['enabledOTP'] !== undefined) userState.enabledOTP = Boolean(data['enabledOTP']);
    this.tradeUserDataStore.updateCustomer({ data });
    const isTold = ['entitlementArray', 'userId'].some(name => data[name] !== undefined); // who is told of none has none
    if (isTold) this.takeEntitlements(this.tradeUserDataStore.userEntity.entitlementArray);
  }

  /** To be called when everything about the user is there: prepares the price logins and asks for what he owns. */
  async open(): Promise<void> {
    const { userId, priceFeeds } = this.userState.getTradeDetails();
    this.tradeUserDataStore.isTradePwSavedForSession = false;
    this.userState.userLoggedInOnce = true;
    this.updateTradingRights();
    const connections = this.configService.getPriceConnectionConfig(typeof priceFeeds === 'string' ? priceFeeds : '');
    for (const connection of connections) this.dataService.initConnection(connection);
    const [loader] = await Promise.all([this.findLoader(), this.preferenceService.restoreFromDevice()]);
    if (this.userState.getTradeDetails().userId !== userId) return; // the login was given up meanwhile
    void loader.load();
    if (this.userState.newProfileServiceEnabled) this.preferenceService.requestServerCopy();
  }

  /** Where the user may trade, as his portfolios say now. */
  updateTradingRights(): void {
    const { portfolioList } = this.tradeUserDataStore.userEntity;
    const exchanges = portfolioList
      .filter(({ isTradeEnabled }) => isTradeEnabled)
      .flatMap(portfolio => portfolio.exchanges?.split(',') ?? []);
    this.userState.tradableExchangeList = [...new Set(exchanges)];
  }

  /** The line was lost and is back. */
  async resume(): Promise<void> {
    (await this.findLoader()).reload();
  }

  /** In milliseconds; 0 leaves it to the usual one. In less than a minute nobody can read a page. */
  private idleTimeIn({ sessionIdleTimeout }: TradeRecord): number | undefined {
    if (sessionIdleTimeout === undefined || sessionIdleTimeout === null) return undefined;
    const idleMs = Number(sessionIdleTimeout);
    if (idleMs >= TimeIntervals.OneMinute) return idleMs;
    if (idleMs !== 0) this.loggerService.logWarning(`No idle time: ${idleMs} ms`, 'TradeSession');
    return 0;
  }

  /** Whoever isn't granted a view is refused it, also at its address. */
  private takeEntitlements(granted: readonly string[]): void {
    const views = entitledViews.map(([view, key]) => [view, granted.includes(key) ? GRANTED : REFUSED] as const);
    this.entitlementService.addEntitlements([...granted.map(key => [key, GRANTED] as const), ...views]);
  }

  /** It brings most stores of the trade side along, which the login page can do without. */
  private async findLoader(): Promise<TradeSessionLoader> {
    const file = await import('./trade-session-loader.service');
    return this.injector.get(file.TradeSessionLoader);
  }
}

function tokenOf(value: unknown): string | null {
  return typeof value === 'string' && value !== '' ? value : null;
}
