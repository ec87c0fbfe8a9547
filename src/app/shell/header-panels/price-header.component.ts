/*
 * Shows one exchange with its figures, one selected index and a few others. The selected exchange
 * is the root signal: its indices, the shown index and the others are computed from it, and
 * effects pass the resulting symbols to the price feeds and the exchange to the page clock. The
 * request for the exchange itself is sent by hand, so each change has to end the old one before it
 * starts the new.
 */
import { Component, computed, effect, inject, signal } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { symbolKey, symbolPair } from '@protocol/price/symbol-key';
import { PANEL_EXCHANGE } from '@app/config/panel-exchange';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ChartMode } from '@app/constants/charts';
import { NotificationTypes } from '@app/core/events/notification-types';
import { FormatNumberFilterPipe, FormatNumberInMillionsPipe } from '@app/core/formatting/number-pipes';
import { ShownPage } from '@app/core/navigation/shown-page.service';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { MasterDataType } from '@app/stores/market-data/master-data/master-data-type';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { ExchangeEntity } from '@app/stores/market-data/quotes/exchange-entity';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { GoogleAnalytics } from '../analytics/google-analytics.service';
import { ExchangeChoiceComponent } from './exchange-choice.component';
import { HeaderExchanges } from './header-exchanges.service';
import { IndexRangesComponent } from './index-ranges.component';
import { TopPanelCardComponent } from './top-panel-card.component';

const SHOWN_INDICES = 3;

/** Which figures of the exchange have room. */
interface DisplayLevel {
  readonly showTurnover: boolean;
  readonly showVolume: boolean;
  readonly showTrades: boolean;
}

/** The state of one exchange: its clock, what is traded there and its indices. */
@Component({
  selector: 'app-price-header',
  imports: [
    ExchangeChoiceComponent,
    FormatNumberFilterPipe,
    FormatNumberInMillionsPipe,
    IconButtonComponent,
    IconComponent,
    IndexRangesComponent,
    MatMenuModule,
    TopPanelCardComponent,
  ],
  templateUrl: './price-header.component.html',
  styleUrl: './price-header.component.scss',
})
export class PriceHeaderComponent extends BaseWidgetComponent {
  private readonly analytics = inject(GoogleAnalytics);
  /**
   * The injection is optional, so a shell that does not provide ShownPage counts as one without
   * side navigation.
   */
  private readonly hasSideNavigation = !!inject(ShownPage, { optional: true });
  private readonly headerExchanges = inject(HeaderExchanges);
  private readonly pageClock = inject(PageClock);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly priceService = inject(PriceService);
  private readonly viewAccess = inject(ViewAccess);
  private readonly feeds = new PriceHold(this.priceService);

  protected readonly exchangeObjList = this.headerExchanges.list();
  /**
   * Reads headerExchanges and exchangeObjList during initialisation, so both fields must stay
   * above this one.
   */
  protected readonly selectedExchangeObj = signal(this.loadExchangeList());
  protected readonly indexObjList = computed(() => this.indicesOf(this.selectedExchangeObj()));
  private readonly chosenIndex = signal<StockEntity | undefined>(undefined);
  /** None where the exchange has no index. */
  protected readonly selectedIndexObj = computed(() => this.chosenIndex() ?? this.indexObjList()[0]);
  protected readonly otherIndices = computed(() => {
    // If the user has chosen the fifth index, the others are the first and the second; the chosen
    // one is not shown twice.
    const others = this.indexObjList().filter(index => index !== this.selectedIndexObj());
    return others.slice(0, SHOWN_INDICES - 1);
  });
  private readonly isIndexListOpen = signal(false);

  /** A menu that is open beside the page leaves less room. The workstation has none. */
  protected readonly displayLevel = computed(() => {
    const isMinimised = !this.hasSideNavigation || this.deviceInformationService.isSidenavMinimised;
    return this.updateDisplayStatus(isMinimised);
  });

  protected readonly hasChart = this.viewAccess.canOpen(WidgetTypes.Chart);
  protected readonly chartRightClickOptions = [
    { id: WidgetTypes.Chart, lanKey: 'ADVANCE_CHART', icon: 'uni-chart' },
    { id: WidgetTypes.MarketOverview, lanKey: 'MARKET_OVERVIEW', icon: 'uni-market-summary' },
  ].filter(({ id }) => this.viewAccess.canOpen(id));

  constructor() {
    super();
    // Runs again when the menu opens or closes, or when exchange or index changes. With the menu
    // closed it asks for three indices at most, with the menu open for the whole list.
    effect(() => {
      const shown = this.isIndexListOpen() ? this.indexObjList() : [this.selectedIndexObj(), ...this.otherIndices()];
      // The selected index is undefined for an exchange without indices and must not reach
      // symbolPair.
      const pairs = shown.filter(index => index !== undefined).map(symbolPair);
      this.feeds.set(PriceMessageTypes.SnapshotSymbol, pairs);
    });
    effect(() => {
      this.pageClock.follow(this.selectedExchangeObj().exchangeCode);
    });
    this.sendExchange(true);
  }

  updateDisplayStatus(isSideNavMinimised: boolean): DisplayLevel {
    // A folded menu makes every range fail, so all figures are shown whatever the width.
    const isWidth = (min: number, max: number) =>
      !isSideNavMinimised && this.deviceInformationService.isResolutionBetween(min, max);
    // Asked before the narrower range, because a width of 1300 can belong to both. It then loses
    // the trades but keeps the volume, while 1250 loses both.
    if (isWidth(1300, 1400)) return { showTurnover: true, showVolume: true, showTrades: false };
    const isNarrow = isWidth(1200, 1300);
    return { showTurnover: true, showVolume: !isNarrow, showTrades: !isNarrow };
  }

  protected override onDestroy(): void {
    this.feeds.clear();
    this.sendExchange(false);
  }

  protected onClickExchange(exchange: ExchangeEntity): void {
    // sendExchange reads the selected exchange, so the old one has to be given up before the
    // signal changes. Afterwards the call would name the new exchange and leave the old
    // subscription open.
    this.sendExchange(false);
    this.selectedExchangeObj.set(exchange);
    // A chosen index wins over the first of the list, so without this the index of the previous
    // exchange would stay on display.
    this.chosenIndex.set(undefined);
    this.sendExchange(true);
    this.headerExchanges.choose(exchange);
  }

  protected onSelectedIndexChange(index: StockEntity): void {
    this.chosenIndex.set(index);
    const { dispExgCode } = this.selectedExchangeObj();
    this.analytics.recordEvent('TopPanel', 'Selected', `${dispExgCode}~${index.symbolCode}`);
  }

  /** While the list of indices is open, all of them are kept up to date. */
  protected manageIndexRequests(isOpen: boolean): void {
    this.isIndexListOpen.set(isOpen);
    if (isOpen) this.analytics.recordEvent('TopPanel', 'Click', 'Expand Index Dropdown');
  }

  protected onSelectMenuItem(id: ViewId): void {
    const { exchangeCode } = this.selectedExchangeObj();
    const index = this.selectedIndexObj();
    // The defaults are set before the notifications go out, since SymbolChange carries no symbol
    // and a listener has to find it elsewhere.
    this.userState.defaultExchange = exchangeCode;
    if (index) this.userState.defaultSymbol = { exchangeCode: index.exchangeCode, symbolCode: index.symbolCode };
    this.notificationService.notify(NotificationTypes.ExchangeChange, exchangeCode);
    this.notificationService.notify(NotificationTypes.SymbolChange, undefined);
    // Without an index the page opens with no symbol key.
    this.navigationService.openPage(id, index && symbolKey(...symbolPair(index)));
  }

  protected openChartPopup(): void {
    const index = this.selectedIndexObj();
    // An exchange without indices has nothing to chart, so no popup opens.
    if (!index) return;
    const chart = { chartID: 'chartOnPriceH', chartMode: ChartMode.Basic, showHeader: true, exgSym: symbolPair(index) };
    const titles = { mainTitle: 'CHART', secondaryTitle: index.shortDesc };
    this.dialog.open(WidgetTypes.Chart, { ...titles, popupMode: true, ...chart }, 'chart');
  }

  /** The exchange to begin with: the panel exchange only when there is no other. */
  private loadExchangeList(): ExchangeEntity {
    // The panel exchange is taken out first, so a preference for it matches nothing here and the
    // first other exchange is used.
    const others = this.exchangeObjList.filter(({ exchangeCode }) => exchangeCode !== PANEL_EXCHANGE);
    const preferred = this.headerExchanges.preferredCode();
    // The default in the pattern applies only when there is no other exchange; it takes the panel
    // exchange if the list has at least that.
    const [first = this.headerExchanges.get(this.exchangeObjList.length ? PANEL_EXCHANGE : '')] = others;
    return others.find(({ exchangeCode }) => exchangeCode === preferred) ?? first;
  }

  /** The main index stands first. */
  private indicesOf({ exchangeCode, feedExchangeCode }: ExchangeEntity): readonly StockEntity[] {
    const indices = this.priceMasterDataStore.getMasterDataByType(MasterDataType.Index)[feedExchangeCode] ?? {};
    // Master data is grouped by feed code, which can differ from the exchange code, so the group
    // is narrowed to the indices of this exchange.
    const own = Object.values(indices).filter(index => index.constituentsExchange === exchangeCode);
    // A main index compares as 1 and the rest as 0. The sort is stable, so the rest keep their
    // order, and filter has made a new array, so the store is not reordered.
    return own.sort((one, other) => Number(other.isMainIndex === '1') - Number(one.isMainIndex === '1'));
  }

  /**
   * Uses the exchange selected at the time of the call, which makes the order in onClickExchange
   * matter.
   */
  private sendExchange(subscribe: boolean): void {
    const exgs = [this.selectedExchangeObj().exchangeCode];
    this.priceService.sendToPrice(subscribe, Channels.Price, { exgs }, PriceMessageTypes.Exchange);
  }
}
