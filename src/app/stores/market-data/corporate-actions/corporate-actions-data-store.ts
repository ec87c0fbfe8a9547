/*
 * Asks for the corporate actions of a symbol and turns the records of the answer into marks for a
 * chart, sorted by effective date. A request leaves through `symbols`, and the entity comes from
 * `coperateActionMap`, so a caller can hold it before there is anything in it. The answer arrives
 * through the handler that the constructor registers, waits for the reference data of the stock,
 * and then fills that same entity. Map and `symbols` have to be emptied together, as they refer to
 * the same entities.
 */
import { Injectable, inject } from '@angular/core';
import { Channels } from '@protocol/codes/connections';
import { CorporateActionType } from '@protocol/codes/corporate-actions';
import { recordsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolIdentity } from '@protocol/price/records';
import { SymbolKey, SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { UserSettings } from '@app/config/user-settings';
import { writeDate } from '@app/core/formatting/date-pattern';
import { isolate } from '@app/core/formatting/isolate';
import { formatCorporateActionsData, withUnit } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';
import { timeOf } from '../charts/candle';
import { resetWithUserOrLanguage } from '../content-reset';
import { PriceMasterDataStore } from '../master-data/price-master-data-store';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { BaseDataStore } from '../quotes/base-data-store';
import { ReferenceDataService } from '../quotes/reference-data.service';
import { StockEntity } from '../quotes/stock-entity';
import { actionColor, actionLetter } from './action-display';
import { CorporateActionEntity, CorporateActionMark } from './corporate-action-entity';

/** Under the names of the search services. */
const requiredFields = [
  'ANN_DATE',
  'EFFECTIVE_DATE',
  'CURRENCY_ID',
  'DIVIDEND_AMOUNT',
  'SPLIT_FACTOR',
  'COMPLETION_DATE',
  'CD_PERIOD',
  'NEW_PAID',
  'OLD_PAID',
  'CORP_ACT_TYPE',
  'RATIO_OLD',
  'RATIO_NEW',
  'TICKER_ID',
  'SOURCE_ID',
];
/** Puts the factor under its name in the box that a chart opens. */
const NEXT_LINE = `\n${'\t'.repeat(6)}`;
/**
 * For these types `toMark` prefers the amount as the short terms of the mark; for the others the
 * factor comes first.
 */
const moneyTypes: ReadonlySet<CorporateActionType> = new Set([
  CorporateActionType.CashDividend,
  CorporateActionType.FundDividend,
]);
/**
 * Read once when the module loads, so a later change of the setting would not reach the marks.
 */
const { defaultDateFormat } = UserSettings.dateTime;

/**
 * Numbers may come as text, which is why the type goes through `Number` before it is compared or
 * looked up.
 */
export interface CorporateActionRecord extends SymbolIdentity {
  readonly corporateActionType?: string | number;
  readonly splitFactor?: number | string;
  readonly dividendAmount?: number | string;
  readonly newRatio?: number | string;
  readonly oldRatio?: number | string;
  readonly currency?: string;
  readonly dividendPeriod?: string | number | null;
  /** ISO 8601, as the other dates. */
  readonly effectiveDate?: string | null;
  readonly paymentDate?: string | null;
  readonly announcedDate?: string | null;
}

/** Splits, dividends and the like, as charts mark them. The actions of a symbol are asked for once. */
@Injectable({ providedIn: 'root' })
export class CorporateActionsDataStore extends BaseDataStore {
  /**
   * An entity stays the same object until the map is cleared: whoever holds it sees the records
   * that arrive later.
   */
  readonly coperateActionMap = new Map<SymbolKey, CorporateActionEntity>();

  private readonly texts = injectTexts();
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly priceService = inject(PriceService);
  private readonly referenceDataService = inject(ReferenceDataService);
  /**
   * The key that files an entity also travels in `keys` of the request. `takeAnswer` looks the
   * entity up by the first token of the answer, so the two must agree.
   */
  readonly symbols = new AskedOnce({
    key: (exgSym: SymbolPair) => symbolKey(...exgSym),
    create: exgSym => this.getOrAdd(exgSym),
    ask: ([exg, sym], key) => {
      const parameters = { exg, sym, keys: [key], requiredFields };
      this.priceService.sendToPrice(
        true,
        Channels.SearchServicesApi,
        parameters,
        PriceMessageTypes.CoperateActionsData,
      );
    },
  });

  constructor() {
    super();
    inject(PriceAnswerHandlers).registerPriceHandler(PriceMessageTypes.CoperateActionsData, answer => {
      this.takeAnswer(answer);
    });
    // Marks hold finished texts such as the description and the display type. They can't be
    // translated afterwards and have to be built anew.
    resetWithUserOrLanguage(() => {
      this.resetDataStores();
    });
  }

  /** The entity is there at once and filled later: `getDataLoadedObserver` tells when. */
  getCorporateActionsForSymbol(exgSym: SymbolPair): Promise<CorporateActionEntity> {
    return Promise.resolve(this.symbols.get(exgSym));
  }

  /** Takes the records of one symbol. */
  updateCorporateAction(records: readonly CorporateActionRecord[] | null | undefined): void {
    // The first record names the symbol for the whole list, so records of different symbols must
    // not be mixed. Null, undefined and an empty list leave the entity untouched.
    const [first] = records ?? [];
    if (!records || !first) return;
    const exgSym: SymbolPair = [first.exchangeCode, first.symbolCode];
    const entity = this.getOrAdd(exgSym);
    // The stock supplies the asset class and the fallback currency, without which the unit of an
    // amount can't be told.
    this.referenceDataService.whenLoaded(exgSym, stock => {
      this.formatRestCorporateActionData(entity, records, stock);
    });
  }

  /**
   * A cash dividend without a currency is paid in that of the symbol. An action without an effective date has no place
   * on a time axis.
   */
  formatRestCorporateActionData(
    entity: CorporateActionEntity,
    records: readonly CorporateActionRecord[],
    stock: StockEntity,
  ): void {
    const marks = records
      .filter(({ effectiveDate }) => !Number.isNaN(this.convertToDate(effectiveDate ?? '')))
      .map(record => this.toMark(record, this.unitOf(record, stock)));
    // Oldest first. The filter above keeps NaN out of the comparison, where it would make the
    // order unreliable; sorting in place is harmless because `map` has made a new array.
    entity.load(marks.sort((one, other) => one.convertedEffectiveDate - other.convertedEffectiveDate));
  }

  getCorporateActionColor(type: CorporateActionType | '' | undefined): string {
    return actionColor(type);
  }

  /**
   * Expects the currency as `unitOf` returns it, not the raw one of the record. A missing or
   * unreadable type becomes NaN, matches no case and gives an empty text.
   */
  getDescriptionFromCAType(record: CorporateActionRecord, currency: string): string {
    const { SPLIT_FACTOR, CASH_DIVIDEND_PAYMENT, STOCK_DIVIDEND_DESC } = this.texts;
    const { splitFactor, dividendAmount, newRatio, oldRatio } = record;
    switch (Number(record.corporateActionType) as CorporateActionType) {
      case CorporateActionType.StockSplit:
      case CorporateActionType.ReverseSplit:
        return `${SPLIT_FACTOR}:${NEXT_LINE}${formatCorporateActionsData(splitFactor)}`;
      case CorporateActionType.CashDividend:
        return `${CASH_DIVIDEND_PAYMENT}: ${isolate(withUnit(formatCorporateActionsData(dividendAmount), currency))}`;
      case CorporateActionType.StockDividend:
        // Replaces the first occurrence of each placeholder, so a translation may order the two
        // freely but can't repeat one.
        return STOCK_DIVIDEND_DESC.replace('|NEW_VALUE|', formatCorporateActionsData(newRatio)).replace(
          '|OLD_VALUE|',
          formatCorporateActionsData(oldRatio),
        );
      default:
        return '';
    }
  }

  /** Milliseconds since the epoch; a day without a zone is in UTC, as that of a candle. */
  convertToDate(isoDate: string): number {
    return timeOf({ date: isoDate });
  }

  clearCoperateActionsMap(): void {
    // If `symbols` kept its entries, a screen could be handed an entity that the map no longer
    // holds, while new records fill another.
    this.coperateActionMap.clear();
    this.symbols.clear();
  }

  override resetDataStores(): void {
    this.clearCoperateActionsMap();
  }

  /** An answer without actions doesn't name its symbol; the token of the request does. */
  private takeAnswer({ CORP_ACT, STC, TKN }: ParsedPriceAnswer): void {
    const records = recordsIn<CorporateActionRecord>(CORP_ACT);
    this.updateCorporateAction(records);
    // Runs after the records are passed on. An empty list has to be loaded here, because
    // `updateCorporateAction` returns early without a record and the entity would never learn that
    // its answer came.
    this.symbols.take(TKN?.[0] ?? '', STC, entity => {
      if (records.length === 0) entity.load([]);
    });
  }

  /**
   * Storing again on a hit changes nothing: the key keeps the same entity.
   */
  private getOrAdd(exgSym: SymbolPair): CorporateActionEntity {
    const key = symbolKey(...exgSym);
    const entity = this.coperateActionMap.get(key) ?? new CorporateActionEntity(exgSym);
    this.coperateActionMap.set(key, entity);
    return entity;
  }

  /** Of the amount: a dividend of a share that is quoted in fils is told in fils. */
  private unitOf({ currency }: CorporateActionRecord, stock: StockEntity): string {
    // The currency of the stock steps in for a missing one, not for an empty text.
    return this.priceHelperService.getPriceCurrency({
      assetClass: stock.assetClass,
      currency: currency ?? stock.currency,
    });
  }

  private toMark(record: CorporateActionRecord, currency: string): CorporateActionMark {
    const { announcedDate, dividendPeriod, effectiveDate, paymentDate } = record;
    const type = Number(record.corporateActionType) as CorporateActionType;
    // A missing amount or the number 0 gives an empty text, which lets `terms` pass over it.
    const dividendAmount = record.dividendAmount
      ? withUnit(formatCorporateActionsData(record.dividendAmount), currency)
      : '';
    const factor = factorText(record);
    // The first text that isn't empty wins. A cash dividend with both an amount and a factor shows
    // the amount; a split without an amount shows its factor.
    const terms = moneyTypes.has(type) ? [dividendAmount, factor] : [factor, dividendAmount];
    // Can't be NaN here, since the caller has filtered by the same conversion.
    const convertedEffectiveDate = this.convertToDate(effectiveDate ?? '');
    const write = (date: string | null | undefined, format: string) =>
      date ? writeDate(this.convertToDate(date), format) : '';
    return {
      date: write(effectiveDate, 'YYYYMMDD'),
      type,
      convertedEffectiveDate,
      effectiveDate: write(effectiveDate, defaultDateFormat),
      paymentDate: write(paymentDate, defaultDateFormat),
      announcedDate: write(announcedDate, defaultDateFormat),
      dividendAmount,
      dividendPeriod: this.priceMasterDataStore.getDividendPeriod(dividendPeriod ?? '') ?? '',
      factor,
      terms: terms.find(Boolean) ?? '',
      displayType: this.priceMasterDataStore.getCorporateActionType(type) ?? '',
      color: this.getCorporateActionColor(type),
      displayLetter: actionLetter(type),
      description: this.getDescriptionFromCAType(record, currency),
    };
  }
}

/**
 * The ratio goes before the split factor: 3 new for 2 old gives both numbers with a colon between,
 * new first, even if a factor is there. If either ratio is missing or the number 0, the factor is
 * used, or else an empty text.
 */
function factorText({ splitFactor, newRatio, oldRatio }: CorporateActionRecord): string {
  if (newRatio && oldRatio) return `${formatCorporateActionsData(newRatio)} : ${formatCorporateActionsData(oldRatio)}`;
  return splitFactor ? formatCorporateActionsData(splitFactor) : '';
}
