/*
 * Shows one exchange at a time, with its gauges, its main index and the date and time of its
 * market. The exchange is worked out from those on offer and pageClock.chosenExchange; index,
 * figures and price feed all follow from selectedExchangeObj, so a change there moves them
 * together. Figures are read anew from the entity when it reports loaded data, and are then turned
 * into gauges. A choice by the customer goes the other way: it is written to userState and
 * announced to other widgets, while selectedExchangeObj, being computed, is not set directly.
 */
import { Component, computed, inject, untracked } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { NEVER, auditTime, map, startWith, switchMap } from 'rxjs';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, isRealSymbol } from '@protocol/price/symbol-key';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { TimeIntervals } from '@app/config/time-intervals';
import { NotificationTypes } from '@app/core/events/notification-types';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ExchangeEntity } from '@app/stores/market-data/quotes/exchange-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { LightChartComponent } from '@app/widget-framework/charts/light-chart.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { gauge } from './gauge';
import { MarketOverviewPieChartComponent } from './market-overview-pie-chart.component';
import { shortAmount } from '@app/core/formatting/long-scale';

interface Figure {
  readonly name: string;
  readonly value: number;
  readonly average: number;
}

/** The day of one exchange: its turnover beside the usual one, its most active stocks and its main index. */
@Component({
  selector: 'app-market-overview',
  imports: [ChartComponent, LightChartComponent, MarketOverviewPieChartComponent, SelectFieldComponent, WIDGET_FRAME],
  templateUrl: './market-overview.component.html',
  styleUrl: './market-overview.component.scss',
})
export class MarketOverviewComponent extends BaseWidgetComponent {
  private readonly dateTexts = inject(DateTexts);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly pageClock = inject(PageClock);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly feeds = new PriceHold(inject(PriceService));

  /** The exchanges that the customer may choose, by what he calls them. */
  protected readonly defaultExchangelist = computed(() => {
    const { defaultExchangeList, nonVirtualExchangeList } = this.userState;
    // An empty list of defaults doesn't leave the customer without a choice:
    // nonVirtualExchangeList takes its place.
    const codes = defaultExchangeList.length ? defaultExchangeList : nonVirtualExchangeList;
    const exchanges = codes.map(code => this.exchangeDataStore.getOrAddExchange(code));
    // The call of map has made a new array, so sorting in place leaves the list in userState in
    // its own order.
    return exchanges.sort((one, other) => one.dispExgCode.localeCompare(other.dispExgCode));
  });
  protected readonly choices = computed(() =>
    this.defaultExchangelist().map(exchange => {
      const { exchangeCode, dispLongDescWithFeedVal, cssCountryCode } = exchange.live();
      return { value: exchangeCode, viewValue: dispLongDescWithFeedVal, flag: cssCountryCode };
    }),
  );
  /** In place of one that he may not choose the first stands. */
  protected readonly selectedExchangeObj = computed((): ExchangeEntity | undefined => {
    const offered = this.defaultExchangelist();
    const wanted = this.pageClock.chosenExchange;
    // With SND and GLF on offer and ELSEWHERE wanted, find gives undefined, and GLF, the first
    // after sorting, is shown. With nothing on offer the result is undefined, which the readers
    // below allow for.
    return offered.find(({ exchangeCode }) => exchangeCode === wanted) ?? offered[0];
  });
  /** Not every exchange has an index. */
  protected readonly indexSymbol = computed((): SymbolPair | undefined => {
    const exchange = this.selectedExchangeObj();
    if (!exchange) return undefined;
    const { exchangeCode, symbolCode } = this.priceMasterDataStore.getMainIndexForExchange(exchange.exchangeCode);
    // A pair that is no real symbol becomes undefined here, so later code has to test for that
    // alone.
    return isRealSymbol([exchangeCode, symbolCode]) ? [exchangeCode, symbolCode] : undefined;
  });

  /**
   * As soon as another exchange is selected, switchMap drops the changes of the former one, so its
   * late data can't overwrite the new figures. The first value of toObservable comes only when
   * effects run; until then the empty list stands.
   */
  private readonly figures = toSignal(
    toObservable(this.selectedExchangeObj).pipe(
      switchMap(exchange => {
        // A burst of changes leads to one reading per interval, taken at its end, so the last
        // change isn't lost.
        const changes = exchange?.$dataLoaded.pipe(auditTime(TimeIntervals.PriceDataChartDataThrottleTime));
        // Because startWith comes after auditTime, a newly selected exchange is read at once and
        // not after the interval. Without an exchange NEVER brings no changes, yet the start value
        // still empties the figures.
        return (changes ?? NEVER).pipe(
          startWith(undefined),
          map(() => this.figuresOf(exchange)),
        );
      }),
    ),
    { initialValue: [] },
  );
  protected readonly gauges = computed(() =>
    this.figures().map(({ name, value, average }) => ({
      name,
      today: shortAmount(value),
      usual: shortAmount(average),
      options: gauge(value, average),
    })),
  );

  constructor() {
    super();
    whileInView(release => {
      // Read outside untracked, so that a change of exchange is noticed; signals that setExchanges
      // may read inside are not followed. Without an exchange the empty list asks for none.
      const code = this.selectedExchangeObj()?.exchangeCode;
      untracked(() => {
        this.feeds.setExchanges(PriceMessageTypes.Exchange, code ? [code] : []);
      });
      release(() => {
        this.feeds.clear();
      });
    });
  }

  /** Widgets that are linked with this one go on to the index of the exchange. */
  protected onSelectedExchangeChange(exchangeCode: string): void {
    // Stored before indexSymbol is read below, because the index has to be that of the new
    // exchange and not of the one just left.
    this.userState.defaultExchange = exchangeCode;
    this.notificationService.notify(NotificationTypes.ExchangeChange, exchangeCode);
    const index = this.indexSymbol();
    // Choosing SND in the tests ends here: listeners hear of the exchange, but of no symbol.
    if (!index) return;
    const [exchange, symbolCode] = index;
    const { widgetId, outletId } = this;
    const type = NotificationTypes.SymbolChangeForActiveRouteOnly;
    this.notificationService.notify(NotificationTypes.SymbolChange, {
      exchangeCode: exchange,
      symbolCode,
      type,
      widgetId,
      outletId,
    });
  }

  protected timeOf({ marketTime, exchangeCode }: ExchangeEntity): string {
    // An unset time gives an empty text and doesn't reach the formatter.
    return isKnownText(marketTime) ? this.priceHelperService.formatTimeByExchange(marketTime, exchangeCode) : '';
  }

  protected dateOf({ marketDate }: ExchangeEntity): string {
    return isKnownText(marketDate) ? this.dateTexts.formatDate(marketDate, dateTimeFormats.defaultDateFormat) : '';
  }

  /**
   * Takes the numbers as they are at the moment of the call; figures calls it again after each
   * throttled change to keep up with the entity.
   */
  private figuresOf(exchange: ExchangeEntity | undefined): readonly Figure[] {
    if (!exchange) return [];
    const { TRADES, TURNOVER_AR_SHORT_KEY, VOLUME_AR_SHORT_KEY } = this.texts;
    return [
      { name: TURNOVER_AR_SHORT_KEY, value: exchange.turnover, average: exchange.averageTurnover5D },
      { name: VOLUME_AR_SHORT_KEY, value: exchange.volume, average: exchange.averageVolume5D },
      { name: TRADES, value: exchange.trades, average: exchange.averageTrades5D },
    ];
  }
}
