/*
 * Asks the price server for option chains and files the answers by underlying. A question goes
 * through `expiries`, which sends the request and hands out the chain at once, still empty if
 * nothing has arrived. The answer finds its question by the token, and its rows become contracts
 * that are grouped and merged into that chain. Questions about different expiries of one
 * underlying share the same chain.
 */
import { Injectable, inject } from '@angular/core';
import { Channels } from '@protocol/codes/connections';
import { recordsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { OptionContractRecord, OptionDateRecord, OptionRowRecord } from '@protocol/price/records';
import { SymbolKey, SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { UserSettings } from '@app/config/user-settings';
import { readDate } from '@app/core/formatting/date-pattern';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { generateKey } from '@app/core/formatting/keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';
import { resetWithUserOrLanguage } from '../content-reset';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { OptionChainRowEntity } from '../quotes/option-chain-row-entity';
import { ChainRow, OptionChain, OptionExpiryEntry, groupRows, termOf } from './option-chain';

const { optionsDefaultDateFormat } = UserSettings.dateTime;

/** The contracts of an expiry ("YYYYMMDD"), of the next one when none is given. */
export interface ExpiryQuestion {
  readonly underlying: SymbolPair;
  readonly expiry?: string;
}

/** Keeps the option chains of underlyings. Contracts are stock entities like every other symbol. */
@Injectable({ providedIn: 'root' })
export class OptionDataStore {
  private readonly dateTexts = inject(DateTexts);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceService = inject(PriceService);
  private readonly texts = injectTexts();
  private readonly chains = new Map<SymbolKey, OptionChain>();
  /** Each expiry is asked for once, and adds to the chain of its underlying. */
  readonly expiries = new AskedOnce({
    // The key also serves as the token of the request, such as "NSDQ~ACME" for the next expiry or
    // "NSDQ~ACME|20250718" for a given one.
    key: ({ underlying, expiry }: ExpiryQuestion) => {
      const key = symbolKey(...underlying);
      return expiry ? `${key}|${expiry}` : key;
    },
    // Questions with and without a date get the same chain here, so their contracts come together
    // in one `dataMap`.
    create: ({ underlying }) => this.chainOf(underlying),
    ask: ({ underlying, expiry }, token) => {
      const parameters = { exgSym: underlying, prm: expiry, token };
      this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, PriceMessageTypes.OptionChain);
    },
  });

  constructor() {
    inject(PriceAnswerHandlers).registerPriceHandler(PriceMessageTypes.OptionChain, answer => {
      this.takeChain(answer);
    });
    // The chains hold finished texts, such as dates in words and remaining days, which would
    // otherwise stay in the former language.
    resetWithUserOrLanguage(() => {
      this.chains.clear();
    });
  }

  /** An answer without data takes nothing from what is known. */
  private takeChain({ TKN = [], STC, DATES, ROWS }: ParsedPriceAnswer): void {
    // The token arrives split at "|", so joining it restores the key of the question.
    this.expiries.take(TKN.join('|'), STC, chain => {
      const dates = recordsIn<OptionDateRecord>(DATES);
      // Without dates the chain stays as it is, even if the answer has rows.
      if (dates.length) this.addTo(chain, dates, this.readRows(chain.underlying, ROWS));
    });
  }

  private chainOf(underlying: SymbolPair): OptionChain {
    const key = symbolKey(...underlying);
    const chain = this.chains.get(key) ?? new OptionChain(underlying);
    this.chains.set(key, chain);
    return chain;
  }

  /**
   * The two date lists are replaced by those of the answer, while the contracts are added to what
   * earlier answers brought.
   */
  private addTo(
    chain: OptionChain,
    dates: readonly OptionDateRecord[],
    rows: ReadonlyMap<string, readonly ChainRow[]>,
  ): void {
    // The day is that of the underlying's exchange, which can differ from the user's or the UTC
    // date.
    const today = this.priceHelperService.todayAt(chain.underlying[0]);
    // Dates as "YYYYMMDD" sort like text, so a plain comparison works. An expiry of today still
    // counts as coming.
    const coming = dates.filter(({ optionDate }) => optionDate >= today);
    const expiries = [...rows].map(([expiry, ofExpiry]) => [expiry, groupRows(ofExpiry)] as const);
    // A date with a weekly and a monthly expiry comes twice in the answer but is listed once here.
    // The entries below keep both.
    chain.expDatesList = [...new Set(coming.map(({ optionDate }) => optionDate))];
    chain.optChainExpDatesList = coming.map(date => this.toEntry(date, today));
    // An expiry in this answer replaces its former data as a whole, so its terms and roots are not
    // merged one by one. Other expiries remain.
    chain.dataMap = { ...chain.dataMap, ...Object.fromEntries(expiries) };
    // Who asks without a date gets the next one: it needn't be asked for again by its name.
    for (const [expiry] of expiries) this.expiries.settle({ underlying: chain.underlying, expiry });
  }

  private toEntry({ optionDate, term }: OptionDateRecord, today: string): OptionExpiryEntry {
    // The raw date is kept for comparing and for the key, and the parsed one serves only the text
    // to show.
    const time = readDate(optionDate, 'YYYYMMDD');
    return {
      optionDate,
      term,
      date: this.dateTexts.writeInWords(time, optionsDefaultDateFormat),
      remDays: optionDate === today ? this.texts.TODAY : this.dateTexts.getDaysDiffBetweenTwoDates(today, optionDate),
      expTerm: generateKey(optionDate, term),
    };
  }

  /** By expiry. */
  private readRows(underlying: SymbolPair, section: unknown): ReadonlyMap<string, readonly ChainRow[]> {
    const baseObject = this.exchangeDataStore.getOrAddStock(underlying);
    const rows = new Map<string, ChainRow[]>();
    for (const record of recordsIn<OptionRowRecord>(section)) {
      // Where one side is missing, the exchange code of the other side is passed as a string,
      // which tells `toContract` to build an empty contract. With neither side, its default
      // applies.
      const call = this.toContract(record, record.call ?? record.put?.exchangeCode);
      const put = this.toContract(record, record.put ?? record.call?.exchangeCode);
      const row = { term: termOf(record), entity: new OptionChainRowEntity(call, put, baseObject) };
      // Rows keep the order of the answer here, since `groupRows` sorts them by strike later.
      rows.set(record.optionDate, [...(rows.get(record.optionDate) ?? []), row]);
    }
    return rows;
  }

  /** A strike that has only a call or a put shows an empty one of the same exchange beside it. */
  private toContract({ rootSymbol, strikePrice }: OptionRowRecord, contract: OptionContractRecord | string = '') {
    if (typeof contract === 'string') {
      // The empty contract needs the root and the strike too. Grouping and sorting read both from
      // the call, so a row with only a put would otherwise lose its place.
      const empty = this.exchangeDataStore.getEmptyStock();
      empty.setValues({ exchangeCode: contract, rootSymbol, strikePrice });
      return empty;
    }
    const stock = this.exchangeDataStore.getOrAddStock([contract.exchangeCode, contract.symbolCode]);
    // The root and the strike of the row come last and win over fields of the same name in the
    // contract.
    stock.setReferenceData({ ...contract, rootSymbol, strikePrice });
    return stock;
  }
}
