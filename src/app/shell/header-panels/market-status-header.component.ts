/*
 * Shows the panel exchange with its next state, the time left until then, and the indices from the
 * user's preferences. Two streams feed it: changes of the preferences reload the indices and their
 * price requests, and the market status drives a countdown that is renewed each minute. The
 * exchange is requested in the constructor and given up in onDestroy, so the two calls must stay a
 * pair.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { map, startWith, switchMap, timer } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { MarketStatus } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { symbolPair } from '@protocol/price/symbol-key';
import { HeaderIndices } from '@app/stores/market-data/price-helper/header-indices.service';
import { PANEL_EXCHANGE } from '@app/config/panel-exchange';
import { TimeIntervals } from '@app/config/time-intervals';
import { CLOCK } from '@app/core/platform/browser';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { ExchangeEntity } from '@app/stores/market-data/quotes/exchange-entity';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { ExchangeChoiceComponent } from './exchange-choice.component';
import { HeaderExchanges } from './header-exchanges.service';
import { timeUntil } from './next-status';
import { TopPanelCardComponent } from './top-panel-card.component';

interface NextMarketStatus {
  readonly remTimeTo: string;
  readonly langKey: string;
  readonly nextStatusClass: string;
}

/** The state of the US markets: what comes next, and the indices that the user has chosen. */
@Component({
  selector: 'app-market-status-header',
  imports: [ExchangeChoiceComponent, IconButtonComponent, TopPanelCardComponent],
  templateUrl: './market-status-header.component.html',
  styleUrl: './market-status-header.component.scss',
})
export class MarketStatusHeaderComponent extends BaseWidgetComponent {
  private readonly clock = inject(CLOCK);
  private readonly headerExchanges = inject(HeaderExchanges);
  private readonly headerIndices = inject(HeaderIndices);
  private readonly priceService = inject(PriceService);
  private readonly feeds = new PriceHold(this.priceService);

  protected readonly exchangeObjList = this.headerExchanges.list();
  protected readonly selectedExchangeObj = this.headerExchanges.get(PANEL_EXCHANGE);
  protected readonly indicesList = signal<readonly StockEntity[]>([]);
  protected readonly nextMarketStatus = signal<NextMarketStatus | undefined>(undefined);
  /**
   * Depends on whether a loader is registered for the view that openSettings goes to.
   */
  protected readonly hasSettings = 'preferences' in inject(VIEW_LOADERS);

  constructor() {
    super();
    inject(PageClock).follow(PANEL_EXCHANGE);
    this.sendExchange(true);
    this.preferencesService.preferencesChanged
      .pipe(
        startWith('Save'),
        switchMap(() => this.headerIndices.getPrefSavedIndicesList()),
        takeUntilDestroyed(),
      )
      .subscribe(indices => {
        this.setIndicesList(indices);
      });
    this.selectedExchangeObj.marketStatusObserver
      .pipe(
        switchMap(status => timer(0, TimeIntervals.OneMinute).pipe(map(() => status))),
        takeUntilDestroyed(),
      )
      .subscribe(status => {
        this.onMarketStatusUpdate(status);
      });
  }

  protected override onDestroy(): void {
    this.feeds.clear();
    this.sendExchange(false);
  }

  /**
   * Nothing changes in this component. The notification sent by choose makes MarketPanelComponent
   * swap the panel if the exchange belongs to the other one.
   */
  protected onClickExchange(exchange: ExchangeEntity): void {
    this.headerExchanges.choose(exchange);
  }

  protected openSettings(): void {
    this.navigationService.navigateToRootView('preferences', { navUrl: '/secure/preferences/us-indices' });
  }

  protected onMarketStatusUpdate(status: MarketStatus): void {
    // A closed market, or one without a known state, has no countdown; the signal is emptied so
    // that no old one remains.
    if (status === MarketStatus.Close || status === MarketStatus.Default) {
      this.nextMarketStatus.set(undefined);
      return;
    }
    const { nextMarketStatusLanKey: langKey, nextMarketOpenTime, nextMarketStatusColor } = this.selectedExchangeObj;
    if (!langKey || !nextMarketOpenTime) return;
    // The opening time is read as "HHmm" in UTC, and a time that has passed today counts for
    // tomorrow.
    const { hours, minutes } = timeUntil(nextMarketOpenTime, this.clock.now());
    const { HOURS_SHORT, MINUTES_SHORT, TO } = this.texts;
    // A part that is zero is left out: 1 hour and 30 minutes give both parts, 0 hours and 20
    // minutes give the minutes alone.
    const time = (hours ? `${hours}${HOURS_SHORT} ` : '') + (minutes ? `${minutes}${MINUTES_SHORT} ` : ' ');
    this.nextMarketStatus.set({ remTimeTo: `${time}${TO} `, langKey, nextStatusClass: nextMarketStatusColor });
  }

  /**
   * The list on screen and the price requests change together. The feeds get the complete list,
   * not the difference from the one before.
   */
  private setIndicesList(indices: readonly StockEntity[]): void {
    this.indicesList.set(indices);
    this.feeds.set(PriceMessageTypes.SnapshotSymbol, indices.map(symbolPair));
  }

  /**
   * Subscribing and unsubscribing share one message, so both name the same exchange and type.
   */
  private sendExchange(subscribe: boolean): void {
    const type = PriceMessageTypes.ExchangeAndSubmarket;
    this.priceService.sendToPrice(subscribe, Channels.Price, { exgs: [PANEL_EXCHANGE] }, type);
  }
}
