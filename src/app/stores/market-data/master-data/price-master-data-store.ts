import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable } from 'rxjs';
import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { recordsIn } from '@protocol/price/answer-sections';
import { SymbolRecord } from '@protocol/price/records';
import { TimeIntervals } from '@app/config/time-intervals';
import { CacheService } from '@app/core/cache/cache.service';
import { ConfigService } from '@app/core/configuration/config.service';
import { generateKeyWithPipe } from '@app/core/formatting/keys';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { JsonFiles } from '@app/core/platform/json-files';
import { PriceService } from '@app/core/price/price.service';
import { AuthStatus } from '@app/core/session/auth-status';
import { AuthService } from '@app/core/session/auth.service';
import { MetaTags, isNeeded, keptSegments } from './amount-segments';
import { groupByExchange, mergeByExchange } from './by-exchange';
import { LoadedFlags, MasterDataLoaded } from './loaded-flags';
import { MasterDataAnswer, readMasterDataFile } from './master-data-answer';
import { MasterDataModel } from './master-data-model';
import { MasterData } from './master-data-services';
import { SegmentCache } from './segment-cache';
import { SegmentCheck } from './segment-check';

type Source = 'device' | 'file' | 'server';

const CATEGORY = 'PriceMasterDataStore';
const FILES = 'shared-remote-resources/master-data-sys-';
const DEFAULT_LANGUAGE = 'en';
/** The kind of the segments that everyone needs. */
const SYSTEM = 'SYS';
const { TickerDef, GlobalMarketSummary } = MasterDataSegment;

/** Loads the reference data from the device, the published file and the server, whichever comes first. */
@Injectable({ providedIn: 'root' })
export class PriceMasterDataStore extends MasterDataModel implements MasterData {
  /** What the device should have had and lacked: segment codes, and "TD|" with an exchange code. */
  readonly setMissedSegments = new Set<string>();
  readonly awaitedAnswers = new Set<string>();
  /** The segments that the device keeps. */
  readonly segments = keptSegments;
  /** Predefined watchlists of the configuration. */
  _definedWatchlistsObj: readonly unknown[] = [];
  /** Resolves when the device has been read. */
  restored: Promise<void> = Promise.resolve();

  private readonly authService = inject(AuthService);
  private readonly jsonFiles = inject(JsonFiles);
  private readonly localizationService = inject(LocalizationService);
  private readonly loggerService = inject(LoggerService);
  private readonly appVersion = inject(BUILD_ENVIRONMENT).appVersion;

  private readonly segmentCache: SegmentCache;
  private readonly segmentCheck: SegmentCheck;
  private readonly flags = new LoadedFlags();
  private readonly applied = new Set<string>();
  /** Segments, and exchanges of ticker definitions, that nothing older may overwrite. */
  private readonly fromServer = new Set<string>();
  private metaTags: MetaTags | undefined;
  private isAnswerAwaited = true;
  private watch: ReturnType<typeof setTimeout> | undefined;

  readonly masterDataLoaded$ = this.flags.changes;
  readonly isSystemDataLoaded = this.flags.isSystemDataLoaded;
  readonly isTickerDataLoaded = this.flags.isTickerDataLoaded;
  readonly isMarketSummaryLoaded = this.flags.isMarketSummaryLoaded;

  constructor() {
    super();
    const cacheService = inject(CacheService);
    const priceService = inject(PriceService);
    const { loggerService } = this;
    this.segmentCache = new SegmentCache(cacheService, this.appVersion);
    this.segmentCheck = new SegmentCheck(
      { cacheService, loggerService, priceService, priceMasterDataStore: this },
      () => this.userState.tradeDetails.institutionId,
    );
    this.userState.connectServices({ cacheService, loggerService, priceService, segmentCheck: this.segmentCheck });
    void inject(ConfigService)
      .getConfigVal('predefinedWatchlistsConfig')
      .then(watchlists => (this._definedWatchlistsObj = watchlists ?? []));
    this.userState.exchangeListLoaded$.pipe(takeUntilDestroyed()).subscribe(() => {
      this.updateExchangeLists();
      this.exchangeDataStore.notifyExchangeMetaUpdate();
      if (this.userState.exchangeList.length === 0) this.triggerMasterDataUpdateStatus({ TD: true });
    });
  }

  /** An answer to a request for segments is awaited. */
  get isMasterDataDirty(): boolean {
    return this.isAnswerAwaited;
  }

  set isMasterDataDirty(isAwaited: boolean) {
    this.isAnswerAwaited = isAwaited;
    if (isAwaited) this.watchForAnswers();
  }

  /** System segments that the institution receives. */
  get entitledMetaTags(): MetaTags {
    return this.metaTags ?? { SYS: [] };
  }

  set entitledMetaTags(metaTags: MetaTags | undefined) {
    this.metaTags = metaTags ?? { SYS: [] };
    this.updateDependentFlags();
  }

  getMasterDataLoadedObserver(): Observable<MasterDataLoaded> {
    return this.masterDataLoaded$;
  }

  /** Part of the start: resolves when everything that the device has is in place. */
  async LoadExchangeMetaStatic(): Promise<void> {
    await this.restoreMasterDataFromCache();
  }

  /** For the first start on a device, until the server has answered; also for single segments. */
  async loadMasterDataFromDataFiles(codes?: readonly string[]): Promise<void> {
    const language = this.localizationService.getShortCode().toLowerCase();
    const file = (await this.readFile(language)) ?? (await this.readFile(DEFAULT_LANGUAGE));
    if (file) this.updateMasterDataStore(codes ? { ...file, TKN: [SYSTEM, codes.join(',')] } : file, 'file');
  }

  /** Takes over the segments that an answer names in its token. */
  updateMasterDataStore(answer: MasterDataAnswer, source: Source = 'server'): void {
    const { TKN = [] } = answer;
    if (TKN.length === 0) return;
    const [kind = '', codes = ''] = TKN;
    if (TKN.length !== 2) {
      this.loggerService.logError('Invalid Meta token', CATEGORY);
      return;
    }
    this.isMasterDataDirty = false;
    if (source === 'server') this.awaitedAnswers.delete(generateKeyWithPipe(kind, codes));
    const missing: string[] = [];
    for (const code of codes.split(',')) {
      const isList = Array.isArray(answer[code]) || code === String(TickerDef);
      const isKnown = this.metaSegments.has(code as MasterDataSegment);
      if (!(code in answer) || (!isList && !isKnown && isNeeded(code))) missing.push(code);
      else if (isList) {
        this.processMetaSegment(code, recordsIn(answer[code]), source, kind !== SYSTEM);
      } else {
        // What is no list leaves the one that is there, and is not kept: the next login asks again.
        this.processMetaSegment(code, this.metaSegments.get(code as MasterDataSegment), 'file');
      }
    }
    if (kind === SYSTEM) this.reportMissing(missing, source);
    // Symbols can be asked for one by one, so nobody has to wait for a back end without definitions.
    else if (missing.includes(TickerDef)) this.triggerMasterDataUpdateStatus({ TD: true });
  }

  restoreMasterDataFromCache(): Promise<void> {
    this.restored = this.restore();
    return this.restored;
  }

  resetDataStoreOnLanguageChange(): void {
    this.forgetMasterData();
    this.resetDependentSegments();
    this.flags.reset();
  }

  private async restore(): Promise<void> {
    this.isMasterDataDirty = false;
    this.setMissedSegments.clear();
    this.fromServer.clear();
    // Once the versions have been compared nobody asks again for what the device lacks.
    if (!this.userState.isMetaAuthenticated) this.resetDependentSegments();
    await this.segmentCheck.readVersions();
    const version = await this.segmentCache.readVersion();
    if (version === this.appVersion) {
      await Promise.all(this.segments.map(code => this.restoreSegment(code)));
      return;
    }
    this.segmentCheck.forgetVersions();
    if (version) await this.segmentCache.clear();
  }

  private async restoreSegment(code: string): Promise<void> {
    if (code === String(TickerDef)) {
      await this.restoreTickers();
      return;
    }
    const records = await this.segmentCache.read(code);
    if (records) {
      this.processMetaSegment(code, records, 'device');
      return;
    }
    const advice = 'If login problems found, please reset Index DB and login';
    this.loggerService.logWarning(`Meta loading for ${code} from the local cache failed. ${advice}`, CATEGORY);
    this.setMissedSegments.add(code);
  }

  /**
   * A list that is missing or empty counts as read, and is asked of the server after the login. Without the list of
   * exchanges nobody knows which definitions are here, so none count as up to date.
   */
  private async restoreTickers(): Promise<void> {
    const exchanges = await this.segmentCache.readTickerExchanges();
    if (!exchanges) {
      this.segmentCheck.forgetTickers();
      return;
    }
    await Promise.all(exchanges.map(code => this.restoreTickersOf(code)));
    this.triggerMasterDataUpdateStatus({ TD: true });
  }

  private async restoreTickersOf(exchangeCode: string): Promise<void> {
    const tickers = await this.segmentCache.readTickers(exchangeCode);
    if (tickers?.length) this.processTickerDefnitions(tickers, 'device');
    else this.setMissedSegments.add(tickerSegment(exchangeCode));
  }

  private processMetaSegment(code: string, records: readonly object[], source: Source, merge = false): void {
    if (code === String(TickerDef)) {
      this.processTickerDefnitions(records as readonly SymbolRecord[], source);
      return;
    }
    if (source !== 'server' && this.fromServer.has(code)) return;
    const isApplied = this.applyGuarded(
      code,
      merge ? mergeByExchange(this.metaSegments.get(code as MasterDataSegment), records) : records,
    );
    this.applied.add(code);
    this.updateDependentFlags();
    if (source !== 'server') return;
    this.fromServer.add(code);
    this.setMissedSegments.delete(code);
    if (isApplied && this.segments.includes(code)) void this.keepSegment(code, records, merge);
  }

  /** Only the server's answers are complete: the device and the file may lack exchanges. */
  private processTickerDefnitions(records: readonly SymbolRecord[], source: Source): void {
    const isNew = ({ exchangeCode }: SymbolRecord) => !this.fromServer.has(tickerSegment(exchangeCode));
    this.applyTickers(source === 'server' ? records : records.filter(isNew));
    if (source !== 'server') return;
    for (const exchangeCode of groupByExchange(records).keys()) {
      this.fromServer.add(tickerSegment(exchangeCode));
      this.setMissedSegments.delete(tickerSegment(exchangeCode));
    }
    this.triggerMasterDataUpdateStatus({ TD: true });
    void this.keepTickers(records);
  }

  /** Records that can't be taken over must not keep the application from becoming ready. */
  private applyGuarded(code: string, records: readonly object[]): boolean {
    try {
      this.applySegment(code, records);
      return true;
    } catch (error) {
      this.loggerService.logError(`Applying the segment ${code} failed`, CATEGORY, error);
      return false;
    }
  }

  /** An answer can get lost on a line that stands: the application would wait for ever, or go on with old data. */
  private watchForAnswers(): void {
    clearTimeout(this.watch);
    this.watch = setTimeout(() => {
      if (this.awaitedAnswers.size === 0 || !this.userState.isMetaAuthenticated) return;
      this.awaitedAnswers.clear();
      void this.segmentCheck.repeat();
    }, TimeIntervals.TenSeconds);
  }

  /** A version counts only once its segment stands on the device: what got lost is asked for again. */
  private async keepSegment(code: string, records: readonly object[], merge: boolean): Promise<void> {
    if (await this.segmentCache.addToCache(code, records, merge)) await this.segmentCheck.confirm(code);
  }

  private async keepTickers(records: readonly SymbolRecord[]): Promise<void> {
    for (const exchangeCode of await this.segmentCache.addTickers(records)) {
      await this.segmentCheck.confirm(TickerDef, exchangeCode);
    }
  }

  private triggerMasterDataUpdateStatus(flags: Partial<MasterDataLoaded>): void {
    this.flags.update(flags);
  }

  private updateDependentFlags(): void {
    if (!this.metaTags) return; // nobody knows yet what the institution receives
    const isThere = (code: string) => this.applied.has(code);
    const { SYS } = this.metaTags;
    this.triggerMasterDataUpdateStatus({
      SD: SYS.filter(code => code !== String(GlobalMarketSummary)).every(isThere),
      GMS: !SYS.includes(GlobalMarketSummary) || isThere(GlobalMarketSummary),
    });
  }

  private resetDependentSegments(): void {
    this.applied.clear();
    this.fromServer.clear();
    this.updateDependentFlags();
  }

  /** Without its system segments the application can't go on; a published file may have gaps that the server fills. */
  private reportMissing(codes: readonly string[], source: Source): void {
    if (codes.length === 0) return;
    for (const code of codes) {
      const message = `Meta information not received for segment: ${code}`;
      if (source === 'server') this.loggerService.logError(message, CATEGORY);
      else this.loggerService.logWarning(message, CATEGORY);
    }
    if (source === 'server') void this.goOnWithout(codes);
  }

  /** The published file stands in for what the settings of the institution don't name. */
  private async goOnWithout(codes: readonly string[]): Promise<void> {
    const isNamed = (code: string) => !this.metaTags?.unnamed?.includes(code);
    if (!codes.some(isNamed)) await this.loadMasterDataFromDataFiles(codes.filter(code => !this.applied.has(code)));
    const missing = codes.find(code => isNamed(code) || (isNeeded(code) && !this.applied.has(code)));
    if (missing !== undefined) {
      await this.leave(missing);
      return;
    }
    for (const code of codes) this.applied.add(code);
    this.updateDependentFlags();
  }

  /** The reason comes after the logout, whose own record would hide it. */
  private async leave(missingSegment: string): Promise<void> {
    await this.authService.logOut(missingSegment);
    const status = AuthStatus.MetaDataFailed;
    this.authService.authenticationStatus.next({ authenticated: false, reason: missingSegment, status });
  }

  private async readFile(language: string): Promise<MasterDataAnswer | undefined> {
    const content = await this.jsonFiles.read(`${FILES}${language}.json`).catch(() => undefined);
    const file = readMasterDataFile(content);
    if (!file) this.loggerService.logInfo('No Master data file to cache', CATEGORY); // institutions may have none
    return file;
  }
}

function tickerSegment(exchangeCode: string): string {
  return generateKeyWithPipe(TickerDef, exchangeCode);
}
