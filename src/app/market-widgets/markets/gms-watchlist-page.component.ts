/*
 * Puts a switchable part above a watchlist that stays in place. One signal holds what the upper
 * part shows: a number for a list of markets, or a name for one of the other widgets. The buttons
 * set this signal, the template picks the widget by it, and a list is told its kind through a
 * second, derived signal. Kinds of market that are not offered get no button.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { OfferedMarkets } from '@app/widget-framework/symbol-pages/offered-markets.service';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { FullMarketTimeAndSalesComponent } from '../trades/full-market-time-and-sales.component';
import { GmsListComponent } from './gms-list.component';
import { GmsView, marketKinds } from './gms-view';
import { MarketOverviewComponent } from './market-overview.component';
import { TopStocksComponent } from './top-stocks.component';

/**
 * The keys of marketKinds are the numbers of GmsView without SummaryView, so a view that has no
 * tab and label cannot be passed as a list.
 */
type MarketList = keyof typeof marketKinds;

/**
 * The order here is the order of the buttons. A new kind of market needs an entry here as well as
 * in marketKinds, or it gets no button.
 */
const lists = [GmsView.IndicesView, GmsView.CommoditiesView, GmsView.CurrenciesView, GmsView.CryptoView] as const;
/** What else can stand above the watchlist. */
const links = [
  { outlet: 'overview', tooltip: 'MARKET_OVERVIEW', icon: 'uni-gms' },
  { outlet: 'top-stocks', tooltip: 'TOP_STOCKS', icon: 'chart-bar-decreasing' },
  { outlet: 'time-sales', tooltip: 'TIME_N_SALES', icon: 'history' },
] as const;

/** The world's markets with a watchlist below them, for who compares the two. */
@Component({
  selector: 'app-gms-watchlist-page',
  imports: [
    FullMarketTimeAndSalesComponent,
    GmsListComponent,
    IconButtonComponent,
    MarketOverviewComponent,
    TopStocksComponent,
    ViewSlotComponent,
  ],
  template: `
    <div class="bar">
      <div class="segments" role="group" [attr.aria-label]="texts.MARKETS">
        @for (list of gmsListTypes(); track list.id) {
          <button
            type="button"
            [id]="list.id"
            [attr.aria-pressed]="shown() === list.id"
            (click)="onChangeGmsListType(list.id)"
          >
            {{ texts[list.label] }}
          </button>
        }
      </div>
      <span class="grow"></span>
      @for (link of links; track link.outlet) {
        <button
          [id]="link.tooltip"
          [appIconButton]="link.icon + ' icon--small'"
          [class.is-open]="shown() === link.outlet"
          [attr.aria-pressed]="shown() === link.outlet"
          [aria-label]="texts[link.tooltip]"
          (click)="shown.set(link.outlet)"
        ></button>
      }
    </div>
    <div class="part">
      @switch (shown()) {
        @case ('overview') {
          <app-market-overview />
        }
        @case ('top-stocks') {
          <app-top-stocks />
        }
        @case ('time-sales') {
          <app-full-market-time-and-sales />
        }
        @default {
          <app-gms-list [gmsListType]="gmsListType()" />
        }
      }
    </div>
    <app-view-slot class="part" [view]="watchlist" />
  `,
  styles: `
    :host {
      display: flex;
      flex: 1 1 auto;
      flex-direction: column;
      height: 100%;
      min-height: 0;
    }
    .bar {
      display: flex;
      flex: none;
      align-items: center;
      gap: var(--sp-1);
      padding: var(--sp-1) var(--sp-3);
      border-bottom: 1px solid var(--line-1);
    }
    .part {
      display: flex;
      flex: 1 1 0;
      flex-direction: column;
      min-height: 0;
      overflow: auto;
    }
    .part + .part {
      border-top: 1px solid var(--line-2);
    }
  `,
})
export class GmsWatchlistPageComponent extends BaseWidgetComponent {
  private readonly offeredMarkets = inject(OfferedMarkets);

  /**
   * The slot for this view stands outside the switch in the template, so changing the upper part
   * does not build the watchlist anew.
   */
  protected readonly watchlist = WidgetTypes.WatchList;
  protected readonly links = links;
  /**
   * The label serves twice: as the key of the button's text and as the name by which the offer is
   * checked. Renaming one in marketKinds therefore also changes what is asked of the offered
   * markets.
   */
  protected readonly gmsListTypes = computed(() =>
    lists.map(id => ({ id, label: marketKinds[id].label })).filter(({ label }) => this.offeredMarkets.isOffered(label)),
  );
  /**
   * Because numbers and names share one signal, choosing a widget releases the pressed list button
   * and the other way round. Two separate signals would have to be kept in step.
   */
  protected readonly shown = signal<MarketList | (typeof links)[number]['outlet']>(GmsView.IndicesView);
  /**
   * Tells lists from widgets by their type, as only the widgets are strings. For 'overview' it
   * gives the indices, which merely satisfies the type, since the list is not rendered then.
   */
  protected readonly gmsListType = computed((): MarketList => {
    const shown = this.shown();
    return typeof shown === 'string' ? GmsView.IndicesView : shown;
  });

  /**
   * Going from one list to another only changes the input of the same list component, as the
   * default case stays active. Going to a widget and back creates the list anew, with all regions
   * selected.
   */
  protected onChangeGmsListType(list: MarketList): void {
    this.shown.set(list);
  }
}
