import { DOCUMENT, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  Observable,
  ReplaySubject,
  Subject,
  Subscription,
  filter,
  fromEvent,
  interval,
  merge,
  take,
  timer,
} from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserState } from '@auth/user-state';
import { Channels, ResponseStatus } from '@protocol/codes/connections';
import { RequestModes } from '@protocol/codes/market-data';
import { isGoodStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { PreferenceNode, preferenceNodes } from '@protocol/services/search-services';
import { ConfigService } from '../configuration/config.service';
import { DataService } from '../connections/data.service';
import { LoggerService } from '../logging/logger.service';
import { ParsedPriceAnswer } from '../price/parsed-price-answer';
import { PriceAnswerHandlers } from '../price/price-answer-handlers';
import { PriceParameters } from '../price/price-parameters';
import { PriceService } from '../price/price.service';
import { SessionEndService } from '../events/session-end.service';
import { DevicePreferences } from './device-preferences';
import { PreferenceOutbox } from './preference-outbox';
import { PreferencePeers } from './preference-peers.service';
import { PreferenceTree, isBranch, versionOf } from './preference-tree';
import { PreferenceValues } from './preference-values';
import { Preferences } from './preferences';
import { renameSortColumns, tidyWatchlists } from './watchlist-node';

/** Marks a request that saves whole nodes, and comes back on its answer. */
const SAVE_NODES = 'KEY';

type Nodes = Readonly<Partial<Record<PreferenceNode, unknown>>>;

/** Holds the user's preferences and keeps them in step with the server. */
@Injectable({ providedIn: 'root' })
export class PreferenceService extends PreferenceValues {
  /** Emits "Save" after every save; whoever shows settings reads them again then. */
  readonly preferencesChanged = new Subject<'Save'>();
  /** Emits when the user has changed something in another page of this browser, which holds here too. */
  readonly changedElsewhere = new Subject<void>();
  /** How a save went: `RequestNotSent` when there was nothing to save, else `Success` or `Fail`. */
  readonly $prefUpdateNotify = new Subject<{ readonly responseStatus: ResponseStatus }>();
  /** The server's copy has been received: before that nothing is sent, or defaults would replace it. */
  isInitialPrefSet = false;

  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly devicePreferences = inject(DevicePreferences);
  private readonly loggerService = inject(LoggerService);
  private readonly peers = inject(PreferencePeers);
  private readonly priceService = inject(PriceService);
  private readonly userState = UserState.getInstance();
  private readonly outbox = new PreferenceOutbox(names => this.sendNodes(names));

  private initialPrefResolveListner$ = new ReplaySubject<true>(1);
  private saveNeeded = false;
  private earlySave: Subscription | null = null;
  private nextRead = Subscription.EMPTY;

  constructor() {
    super();
    this.loadDefaultPreferences();
    inject(SessionEndService).onEnd(() => {
      this.forgetUser();
    });
    inject(PriceAnswerHandlers).registerPriceHandler(PriceMessageTypes.SavePreferences, answer => {
      this.takeAnswer(answer);
    });
    this.flushRegularly(inject(DOCUMENT));
    this.peers.saves.pipe(takeUntilDestroyed()).subscribe(({ owner, nodes }) => {
      if (this.isInitialPrefSet && owner === this.userState.getDeviceOwner()) this.takeFromPeer(nodes);
    });
    this.dataService.loggedIn$.pipe(takeUntilDestroyed()).subscribe(() => {
      this.outbox.revive();
    });
    this.outbox.outcomes.pipe(takeUntilDestroyed()).subscribe(isStored => {
      this.savePrefLocally();
      this.$prefUpdateNotify.next({ responseStatus: isStored ? ResponseStatus.Success : ResponseStatus.Fail });
    });
  }

  private get customisation(): string {
    return this.configService.configObj.buildParams?.customisation ?? '';
  }

  /** To be called again once the configuration is known, which may set defaults of its own. */
  loadDefaultPreferences(): void {
    this.applyDefaults(this.customisation);
  }

  /** To be saved afterwards. Everything else stays as the customer has it. */
  restoreDefaults(keys: readonly string[]): void {
    this.restore(this.customisation, keys);
  }

  /** Saves what has changed: at once, or with the next flush. */
  savePreferences(immediately: boolean): void {
    const names = this.takeChanges();
    if (names.length === 0) {
      this.$prefUpdateNotify.next({ responseStatus: ResponseStatus.RequestNotSent });
      return;
    }
    if (immediately) this.initateProfileRequest(this.pick(names));
    this.preferencesChanged.next('Save');
    this.savePrefLocally();
  }

  /** Sends nodes with what they hold now. Before the server's copy is here, the whole object waits for it, once. */
  initateProfileRequest(nodes: Nodes): void {
    if (this.isInitialPrefSet) {
      this.outbox.add(preferenceNodes.filter(name => name in nodes));
      this.outbox.flush();
      return;
    }
    this.earlySave ??= this.initialPrefResolveListner().subscribe(() => {
      this.earlySave = null;
      this.initateProfileRequest(this.prefObj);
    });
  }

  /** Resolves with true when the server has everything, with false when it hasn't: what is missing follows later. */
  async saveNow(): Promise<boolean> {
    if (!this.isInitialPrefSet) return false;
    if (this.takeChanges().length) this.preferencesChanged.next('Save');
    this.savePrefLocally();
    return this.outbox.drain();
  }

  /**
   * Takes up what the device has kept of this user, in place of what was changed before anybody knew who he is. To be
   * called before the versions are told to the server: it sends only what is newer.
   */
  async restoreFromDevice(): Promise<void> {
    if (this.isInitialPrefSet) return; // the same user is back, and nothing was forgotten meanwhile
    const owner = this.userState.getDeviceOwner();
    const copy = owner ? await this.devicePreferences.load(owner) : null;
    if (this.userState.getDeviceOwner() !== owner) return;
    this.forgetValues();
    if (copy) {
      this.prefObj = { ...this.prefObj, ...copy.nodes };
      this.outbox.add(copy.unsaved);
    }
    this.loadSymbolSettings();
  }

  /** Asks the profile service for the server's copy. */
  requestServerCopy(): void {
    this.request(Channels.SearchServicesApi, { versions: this.getVersionArray(), mode: RequestModes.GET });
  }

  /** Replaces the nodes that the server's copy holds, and lets everyone go on who waits for it. */
  setPrefFromAuth(copy: Nodes): void {
    this.saveNeeded = false;
    this.takeNode('watchList', copy);
    this.loadSymbolSettings();
    this.takeNode('sharedPreferences', copy);
    this.loadPortfolioConfigProperties();
    this.leaveQuantityEmpty();
    this.takeNode('WEB', copy);
    this.takeNode('MOB', copy);
    if (this.saveNeeded) {
      this.changeWatchlistProp();
      this.savePreferences(false);
    }
    this.savePrefLocally();
    this.isInitialPrefSet = true;
    this.initialPrefResolveListner$.next(true);
  }

  /** Emits once when the server's copy has been taken up, or at once when it has been already. */
  initialPrefResolveListner(): Observable<true> {
    return this.initialPrefResolveListner$.pipe(take(1));
  }

  /** The versions of the nodes that are held here, as logins tell them to the server. */
  getVersionArray(): string {
    const versions = preferenceNodes.map(name => versionOf(this.prefObj[name]));
    if (!this.userState.newProfileServiceEnabled) {
      const [watchlists, shared, web] = versions;
      return `w${watchlists},s${shared},p${web}`;
    }
    const isNew = versions.every(version => version === 0);
    return isNew ? '' : preferenceNodes.map((name, index) => `${name}:${versions[index]}`).join(',');
  }

  changeWatchlistProp(): void {
    try {
      renameSortColumns(this.prefObj['watchList']);
    } catch (error) {
      this.loggerService.logError('Error while processing watchlist preferences', 'PreferenceService', error);
    }
  }

  /** Fills what the user has not chosen for his portfolio from the settings of the institution. */
  loadPortfolioConfigProperties(): void {
    const { defaultPeriod, benchmarkSymbol, financialRatioBenchmarkList } = this.userState.portfolioParams ?? {};
    const [exchange, symbol, ...more] = benchmarkSymbol?.split('~') ?? [];
    this.fill({ [Preferences.PortfolioAnalysisPeriod]: defaultPeriod });
    this.fill({
      [Preferences.PortfolioPerformanceBenchmarkExchange]: more.length ? '' : exchange,
      [Preferences.PortfolioPerformanceBenchmarkSymbol]: more.length ? '' : symbol,
    });
    this.fill({ [Preferences.PortfolioFinancialRatioDefaultBenchmark]: financialRatioBenchmarkList?.[0] });
  }

  /** Copies from before this was the default don't say it. Who has chosen how much to order each time wants that. */
  private leaveQuantityEmpty(): void {
    const choices = [
      Preferences.OrderTicketShowQtyEmpty,
      Preferences.OrderTicketBuyOrderQuantityOption,
      Preferences.OrderTicketSellOrderQuantityOption,
    ];
    if (!choices.every(key => this.isUnset(key))) return;
    this.setBoolPref(Preferences.OrderTicketShowQtyEmpty, true);
    this.saveNeeded = true;
  }

  /** Writes settings that belong together when all of them are given and none has been chosen. */
  private fill(settings: Readonly<Record<string, string | undefined>>): void {
    const entries = Object.entries(settings);
    if (!entries.every(([key, value]) => value && !this.getPrefAsString(key))) return;
    for (const [key, value] of entries) this.setStringPref(key, value ?? null);
    this.saveNeeded = true;
  }

  /** What has changed becomes ready to be sent. */
  private takeChanges(): readonly PreferenceNode[] {
    const names = this.takeDirtyNodes();
    if (names.includes('watchList')) tidyWatchlists(this.prefObj['watchList']);
    this.outbox.add(names);
    const owner = this.userState.getDeviceOwner();
    if (owner && names.length) this.peers.tell({ owner, nodes: this.pick(names) });
    return names;
  }

  /** The other page has had what was saved here, so its newer nodes hold that too. It sends them to the server itself. */
  private takeFromPeer(nodes: PreferenceTree): void {
    const newer = preferenceNodes.filter(
      name => !this.dirtyStatus[name] && versionOf(nodes[name]) > versionOf(this.prefObj[name]),
    );
    if (newer.length === 0) return;
    this.prefObj = { ...this.prefObj, ...this.pick(newer, nodes) };
    this.changedElsewhere.next();
    this.preferencesChanged.next('Save');
  }

  private pick(names: readonly PreferenceNode[], tree = this.prefObj): PreferenceTree {
    return Object.fromEntries(names.map(name => [name, tree[name]])) as PreferenceTree;
  }

  /** A change that the server has not got yet outlives an older copy of its node. */
  private takeNode(name: PreferenceNode, copy: Nodes): void {
    const node = copy[name];
    if (!isBranch(node)) return;
    const isUnsaved = this.outbox.unsaved.includes(name);
    if (isUnsaved && versionOf(this.prefObj[name]) > versionOf(node)) return;
    this.prefObj = { ...this.prefObj, [name]: node };
    this.dirtyStatus[name] = false;
    this.outbox.drop(name);
    this.saveNeeded = true;
  }

  private loadSymbolSettings(): void {
    const [exchangeCode, symbolCode] = readSymbolKey(this.getPrefAsString(Preferences.preferredSymbol)) ?? [];
    const preferred = exchangeCode && symbolCode ? { exchangeCode, symbolCode } : null;
    this.userState.preferredSymbol = preferred;
    this.userState.defaultSymbol ??= preferred;
  }

  private takeAnswer({ path, STC, isInitialPref, pref }: ParsedPriceAnswer): void {
    if (path) this.outbox.settle(isGoodStatus(STC));
    else if (isInitialPref) this.setPrefFromAuth(pref as Nodes);
    else this.readAgainLater();
  }

  /** Saving stays closed until the server's copy is here: a failed read says nothing about what it holds. */
  private readAgainLater(): void {
    this.nextRead.unsubscribe();
    this.nextRead = timer(TimeIntervals.TenSeconds).subscribe(() => {
      this.requestServerCopy();
    });
  }

  private sendNodes(names: readonly PreferenceNode[]): boolean {
    const { newProfileServiceEnabled, isAuthenticated } = this.userState;
    const isOpen = newProfileServiceEnabled ? isAuthenticated : this.dataService.isReady(Channels.PriceMeta);
    if (!isOpen) return false;
    const apm = this.pick(names);
    const channel = newProfileServiceEnabled ? Channels.SearchServicesApi : Channels.PriceMeta;
    this.request(channel, { apm, operation: SAVE_NODES, mode: RequestModes.UPDATE });
    return true;
  }

  private request(channel: Channels, parameters: PriceParameters): void {
    this.priceService.sendToPrice(false, channel, parameters, PriceMessageTypes.SavePreferences);
  }

  private savePrefLocally(): void {
    const owner = this.userState.getDeviceOwner();
    if (owner) this.devicePreferences.store(owner, { nodes: this.prefObj, unsaved: this.outbox.unsaved });
  }

  private flushRegularly(document: Document): void {
    const hidden = fromEvent(document, 'visibilitychange').pipe(filter(() => document.hidden));
    merge(interval(TimeIntervals.ThirtySeconds), hidden)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (!this.isInitialPrefSet) return;
        if (document.hidden) this.outbox.flushAtOnce();
        else this.outbox.flush();
      });
  }

  private forgetUser(): void {
    this.nextRead.unsubscribe();
    this.isInitialPrefSet = false;
    this.initialPrefResolveListner$ = new ReplaySubject<true>(1);
    this.forgetValues();
    this.loadSymbolSettings();
  }

  /** The theme stays: it belongs to the device as much as to the user. */
  private forgetValues(): void {
    const theme = this.getPrefAsString(Preferences.ActiveTheme);
    this.outbox.clear();
    this.earlySave?.unsubscribe();
    this.earlySave = null;
    this.applyDefaults(this.customisation, [{ key: Preferences.ActiveTheme, value: theme }]);
  }
}
