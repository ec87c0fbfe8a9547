import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { ExchangeConfigRecord, TradingRuleRecord } from '@protocol/trade/master-data-records';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { CacheService } from '@app/core/cache/cache.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { signalFields } from '@app/core/platform/signal-fields';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { ExchangeConfigMap, withExchanges, withRules } from './exchange-config';
import { customerFields } from './customer-fields';

const CATEGORY = 'Trade User Data Store';

interface StoredMasterData {
  readonly data: TradeRecord;
  readonly version: string;
}

/** The files of trade master data that hold rules, with their places on the device. */
const ruleFiles = [
  { type: TradeMasterDataTypes.RuleList, token: CacheKeys.ruleList, name: 'rule list' },
  { type: TradeMasterDataTypes.ExchangeConfig, token: CacheKeys.exchangeConfig, name: 'exchange config' },
] as const;

type RuleFile = (typeof ruleFiles)[number];

const fields = () => ({
  ...customerFields(),
  /** What the exchanges allow. */
  exchangeConfigMap: new Map() as ExchangeConfigMap,
  /** The versions that the rules were last filled from. */
  storedDataVersionMap: new Map() as ReadonlyMap<TradeMasterDataTypes, string>,
});

/** The part of the trade user store that is the same for all customers: what the exchanges allow. */
export abstract class MarketRuleStore extends signalFields(fields) {
  /** Settled once the device has been asked; what changed since is requested after the login. */
  rulesRestored: Promise<void>;

  protected readonly responseHandler = inject(TradeStreamingResponseHandler);

  private readonly cacheService = inject(CacheService);
  private readonly loggerService = inject(LoggerService);
  /** Counts changes of language: what is still being read of the former one must not be applied. */
  private generation = 0;

  constructor() {
    super();
    const answers = { group: TradeMetaGroups.Inquiry, types: [InquiryResponseTypes.TradeMasterData] };
    this.responseHandler.registerModelUpdater(answers, ({ data }) => {
      this.takeMasterData(data);
    });
    this.rulesRestored = this.loadDataFromCache();
  }

  updateTradingRulesData(data: TradeRecord | undefined): void {
    const rules = recordsWith<TradingRuleRecord>(data?.['ruleList'], ['exchange', 'ruleId']);
    if (rules.length) this.exchangeConfigMap = withRules(this.exchangeConfigMap, rules);
  }

  updateExchangeConfigMap(data: TradeRecord | undefined): void {
    const exchanges = recordsWith<ExchangeConfigRecord>(data?.['exchangeLevelConfigList'], ['exchange']);
    if (exchanges.length) this.exchangeConfigMap = withExchanges(this.exchangeConfigMap, exchanges);
  }

  async loadDataFromCache(): Promise<void> {
    await Promise.all(ruleFiles.map(file => this.restore(file)));
  }

  /** Rules carry texts: after a change of language those of the new one are taken from the device. */
  clearMasterData(): void {
    this.generation++;
    this.exchangeConfigMap = new Map();
    this.activeExgExecutingBrokerConfigMap = new Map();
    this.storedDataVersionMap = new Map();
    this.rulesRestored = this.loadDataFromCache();
  }

  private takeMasterData(data: TradeRecord): void {
    const file = ruleFiles.find(({ type }) => type === data['masterDataType']);
    if (!file) return;
    const version = typeof data['version'] === 'string' ? data['version'] : '';
    this.apply(file, { data, version });
    void this.cacheService.put({
      token: file.token,
      category: CacheCategory.Default,
      data: { data, version } satisfies StoredMasterData,
    });
  }

  private async restore(file: RuleFile): Promise<void> {
    const { generation } = this;
    try {
      const request = { token: file.token, category: CacheCategory.Default };
      const stored = await firstValueFrom(this.cacheService.get<StoredMasterData>(request));
      const isNewest = generation === this.generation && !this.storedDataVersionMap.has(file.type);
      if (stored && isNewest) this.apply(file, stored);
    } catch (error) {
      this.loggerService.logWarning(`Error in loading ${file.name} from cache`, CATEGORY, error);
    }
  }

  private apply({ type }: RuleFile, { data, version }: StoredMasterData): void {
    if (type === TradeMasterDataTypes.RuleList) this.updateTradingRulesData(data);
    else this.updateExchangeConfigMap(data);
    this.storedDataVersionMap = new Map(this.storedDataVersionMap).set(type, version);
  }
}

function recordsWith<T>(value: unknown, names: readonly (keyof T & string)[]): readonly T[] {
  const isComplete = (entry: unknown): entry is T =>
    typeof entry === 'object' && entry !== null && names.every(name => typeof Reflect.get(entry, name) === 'string');
  return Array.isArray(value) ? value.filter(isComplete) : [];
}
