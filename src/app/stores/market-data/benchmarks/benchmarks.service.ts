import { Injectable, inject } from '@angular/core';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { recordsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { DayValueRecord } from '@protocol/price/records';
import { HoldingRatiosSection } from '@protocol/price/research-records';
import { SymbolKey, readSymbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { LiveEntity } from '@app/core/live/live-entity';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';

const { HoldingRatios, PerformanceRatios } = CommonDataRequestKind;

/** In per cent by day number, since the beginning of the period. */
export class IndexReturns extends LiveEntity {
  days: readonly DayValueRecord[] = [];
}

/** How a list of holdings is valued, beside the median of an exchange. */
export class ValuationRatios extends LiveEntity {
  ratios: HoldingRatiosSection | undefined;
}

export interface IndexPeriod {
  readonly index: SymbolKey;
  /** A code such as "3MO", or the first and the last day as "20260131". */
  readonly period: string | readonly [start: string, end: string];
}

export interface ComparedHoldings {
  readonly symbols: readonly string[];
  readonly exchange: string;
}

/** What portfolios are measured against. */
@Injectable({ providedIn: 'root' })
export class Benchmarks {
  private readonly priceService = inject(PriceService);

  readonly indices = new AskedOnce({
    key: ({ index, period }: IndexPeriod) => [index, period].join(),
    create: () => new IndexReturns(),
    keepMs: TimeIntervals.FiveMinutes,
    ask: ({ index, period }, token) => {
      if (typeof period !== 'string') {
        this.askForDays(index, period, token);
        return;
      }
      const apm = { INDEX_SYM: index, PERIOD: period, SEG: ['INDEX_PER', 'INDEX_PER_HIST'] };
      this.priceService.ask(PerformanceRatios, { apm, token });
    },
  });
  readonly valuations = new AskedOnce({
    key: ({ symbols, exchange }: ComparedHoldings) => [exchange, ...symbols].join(),
    create: () => new ValuationRatios(),
    ask: ({ symbols, exchange }, token) => {
      this.priceService.ask(HoldingRatios, { apm: { PRTF_SYM: symbols, EXG: exchange }, token });
    },
  });

  constructor() {
    const handlers = inject(PriceAnswerHandlers);
    handlers.registerCommonDataHandler(PerformanceRatios, ({ TKN, STC, INDEX_PER_HIST }) => {
      this.indices.take(TKN?.[0] ?? '', STC, returns => {
        returns.days = recordsIn<DayValueRecord>(INDEX_PER_HIST);
      });
    });
    handlers.registerPriceHandler(PriceMessageTypes.PortfolioReports, ({ TKN, STC, HIST }) => {
      this.indices.take(TKN?.[0] ?? '', STC, returns => {
        returns.days = recordsIn<DayValueRecord>(HIST);
      });
    });
    handlers.registerCommonDataHandler(HoldingRatios, ({ TKN, STC, RATIOS }) => {
      this.valuations.take(TKN?.[0] ?? '', STC, valuation => {
        valuation.ratios = RATIOS;
      });
    });
  }

  private askForDays(index: SymbolKey, [start, end]: readonly [string, string], token: string): void {
    const parameters = { exgSym: readSymbolKey(index), apm: { SD: `${start}000000`, ED: `${end}000000` }, token };
    this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, PriceMessageTypes.PortfolioReports);
  }
}
