import { BehaviorSubject, ReplaySubject, filter, firstValueFrom } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { isRecord } from '@protocol/json';
import { isSymbol } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { isRealSymbol } from '@protocol/price/symbol-key';
import { UserSettings } from '@app/config/user-settings';
import { TradeDetails, authenticationFields, credentialFields, sessionFields } from './authentication-fields';
import { entryFields, partnerFields, redirectorFields } from './entry-fields';
import { ExchangeStore, PriceExchanges, hasOvernightExchange, isDefaultMarket, listExchanges } from './exchange-lists';
import { institutionFields } from './institution-fields';
import { ExchangeLists, exchangeListFields, marketFields, screenFields } from './market-fields';
import { SessionServices } from './session-services';
import { signalFields } from '@app/core/platform/signal-fields';
import { ChosenSymbol } from './symbol-record';

/** What the reference-data login says of the user's exchanges and of the master data. */
export interface PriceMasterData {
  readonly EXCHANGES?: PriceExchanges;
  readonly SYS_VERS?: Readonly<Record<string, number>>;
}

const US_EXCHANGE = 'US';

const fields = () => ({
  ...authenticationFields(),
  ...institutionFields(),
  ...entryFields(),
  ...marketFields(),
  /** Master data of the price back end's REST form. */
  priceMasterJson: undefined as PriceMasterData | undefined,
});

/** The state of the session: one object for the whole page, which everyone reads and few write. */
export class UserState extends signalFields(fields) {
  private static instance: UserState | undefined;

  private readonly exchangeLists = new ReplaySubject<true>(1);
  /** Emits when the exchange lists have been built, and never for those of a user who has left. */
  readonly exchangeListLoaded$ = this.exchangeLists.pipe(filter(() => this.isMetaAuthenticated));

  private readonly appInitializeStatus = new BehaviorSubject({ appInitCompleted: false });
  private readonly filterData = new Map<string, unknown>();
  private lastWidgetId = 0;
  private exchangeDataStore: ExchangeStore | undefined;
  private services: SessionServices | undefined;

  constructor() {
    super();
    if (UserState.instance) {
      throw new Error('Error: Instantiation failed: Use SingletonClass.getInstance() instead of new.');
    }
  }

  static getInstance(): UserState {
    return (UserState.instance ??= new UserState());
  }

  /** Called once by the master-data store, which stands above this folder. */
  connectServices(services: SessionServices): void {
    this.services = services;
  }

  /** Ends the session; `all` is false where the same login goes on and must find its way back. */
  clearInstance(all: boolean): void {
    Object.assign(this, sessionFields(), screenFields());
    Object.assign(this, { tradableExchangeList: [], defaultExchange: null, defaultSymbol: null });
    this.filterData.clear();
    // A phone that reconnects comes back with the login of the same user.
    if (!all || this.isNativeReconnection) return;
    Object.assign(this, credentialFields(), redirectorFields(), partnerFields(), { sessionIdleTimeout: 0 });
  }

  /** Forgets the login of a partner's customer, which may have failed, before somebody logs in by name. */
  forgetPartnerLogin(): void {
    const { pravoSetupSessionId } = this;
    Object.assign(this, redirectorFields(), { pravoSetupSessionId, isSSO: false, isHybridSSO: false });
    Object.assign(this, { ssoToken: null, authToken: null, isUserRedirected: null, isSuccessTransaction: null });
  }

  /** The session of the trade back end alone. */
  clearSessionData(): void {
    this.tradeDetails = {};
  }

  getTradeDetails(): TradeDetails {
    return this.tradeDetails;
  }

  /** Under this name the device keeps what belongs to the user. The demo environment gives out the same ids again. */
  getDeviceOwner(): string | undefined {
    const { userId } = this.tradeDetails;
    return userId && this.isDemoMode ? `demo/${userId}` : userId;
  }

  setTadeValues(values: TradeDetails): void {
    this.tradeDetails = { ...this.tradeDetails, ...values };
  }

  getAppInitializeStatus(): BehaviorSubject<{ appInitCompleted: boolean }> {
    return this.appInitializeStatus;
  }

  /** A number that no other element of the page has. */
  getWidgetId(): number {
    return ++this.lastWidgetId;
  }

  getfilterDataMap(type: string): unknown {
    return this.filterData.get(type);
  }

  setfilterDataMap(type: string, data: unknown): void {
    this.filterData.set(type, data);
  }

  isDelayedExchange(exchangeCode: string): boolean {
    return this.delayedExchangeList.includes(exchangeCode);
  }

  isUsEnabled(): boolean {
    return this.exchangeList.some(code => code === US_EXCHANGE || this.usExchanges.includes(code));
  }

  /** The market "US" holds indices only: screens that list tradable markets leave it out. */
  removeUsExchanges(): void {
    const lists: Partial<Record<keyof ExchangeLists, readonly string[]>> = {};
    for (const name of Object.keys(exchangeListFields()) as (keyof ExchangeLists)[]) {
      lists[name] = this[name].filter(code => code !== US_EXCHANGE);
    }
    Object.assign(this, lists);
  }

  /** Takes up the symbols that were shown last on this device; false when the device can't be read. */
  async loadDefaultSymbol(): Promise<boolean> {
    this.defaultStoreSymbol = UserSettings.store.defaultSymbol;
    this.defaultSymbol = this.preferredSymbol;
    try {
      this.defaultStoreSymbol = (await this.readSymbol('StoreSelectedSymbol')) ?? this.defaultStoreSymbol;
      this.defaultSymbol = (await this.readSymbol('SelectedSymbol')) ?? this.defaultSymbol;
      return true;
    } catch {
      return false; // the cache has logged why
    }
  }

  setPriceMasterDataValues(masterData: PriceMasterData, exchangeDataStore: ExchangeStore): void {
    this.exchangeDataStore = exchangeDataStore;
    const master = this.priceRestApiEnabled ? this.priceMasterJson : undefined;
    if (master) this.isMetaAuthenticated = true;
    if (masterData.EXCHANGES) this.applyExchanges(masterData.EXCHANGES, exchangeDataStore);
    if (master) this.updatePriceMasterDataValues(master);
    else this.checkVersions(masterData);
    this.services?.priceService.sendToPrice(
      true,
      Channels.Price,
      { exgs: this.exchangeList },
      PriceMessageTypes.ExchangeAndSubmarket,
    );
  }

  updatePriceMasterDataValues(masterData: PriceMasterData): void {
    const exchanges = masterData.EXCHANGES ?? {};
    const isDefault = (code: string) => this.priceRestApiEnabled && isDefaultMarket(exchanges[code]?.PRMS);
    this.defaultExchangeList = this.exchangeList.filter(isDefault);
    for (const code of this.defaultExchangeList) {
      const exchange = this.exchangeDataStore?.getExchange(code);
      if (exchange) exchange.isDefaultMarket = true;
    }
    this.checkVersions(masterData);
  }

  async validateSysMetaVersion(versions: PriceMasterData['SYS_VERS']): Promise<void> {
    if (versions) await this.services?.segmentCheck.checkSystem(versions);
  }

  async validateMetaVersion(exchanges: PriceMasterData['EXCHANGES']): Promise<void> {
    if (exchanges) await this.services?.segmentCheck.checkExchanges(exchanges);
  }

  private applyExchanges(exchanges: PriceExchanges, store: ExchangeStore): void {
    Object.assign(this, listExchanges(exchanges, store));
    this.isOvernightTradingEnabledForUser = hasOvernightExchange(this.exchangeList);
    this.services?.loggerService.logInfo('Trigger exchange loading Observer', 'VeltaContainerComponent');
    this.exchangeLists.next(true);
  }

  private checkVersions({ EXCHANGES, SYS_VERS }: PriceMasterData): void {
    const report = (error: unknown) => {
      this.services?.loggerService.logError('Checking the master data versions failed', 'UserState', error);
    };
    this.validateMetaVersion(EXCHANGES).catch(report);
    this.validateSysMetaVersion(SYS_VERS).catch(report);
  }

  private async readSymbol(token: string): Promise<ChosenSymbol | null> {
    if (!this.services) return null;
    const stored = await firstValueFrom(this.services.cacheService.get({ token }));
    return isRecord(stored) && isSymbol(stored) && isRealSymbol([stored.exchangeCode, stored.symbolCode])
      ? stored
      : null;
  }
}
