/*
 * Brings together two accounts of the current page: the address the router has last arrived at,
 * and the view that the navigation service has opened last. The service's view counts only while
 * the address still lies within that view's own; otherwise its title, root and header flags are
 * ignored and the route's data decides. The signals build on one another in that order, from the
 * address to the opened view, then the id, then what depends on the id.
 */
import { Injectable, computed, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter, map, startWith } from 'rxjs';
import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { injectTexts } from '../localization/inject-texts';
import { primaryPath } from './addresses';
import { NavigationService } from './navigation.service';
import { viewOf } from './view-of';

const ORDER_TICKETS: ReadonlySet<ViewId | undefined> = new Set([
  WidgetTypes.OrderTicket,
  WidgetTypes.AdvOrderTicket,
  WidgetTypes.LiteOrderTicket,
  WidgetTypes.OptionOrderTicket,
  WidgetTypes.DynamicOrderTikect,
]);
/** They show the symbol that is chosen anywhere. */
const SYMBOL_PAGES: ReadonlySet<ViewId | undefined> = new Set([
  WidgetTypes.Chart,
  WidgetTypes.DetailQuote,
  WidgetTypes.DetailQuoteNoHeader,
  WidgetTypes.OneStopTrade,
  WidgetTypes.QuoteAndChart,
  WidgetTypes.StockProfile,
  WidgetTypes.StockProfileMobile,
  WidgetTypes.TimeAndSales,
]);

/**
 * What the header says of the page. The browser's own way back, or an address that was typed, shows another page than
 * the navigation service opened last: then the address counts.
 */
@Injectable()
export class ShownPage {
  private readonly texts = injectTexts();
  private readonly navigationService = inject(NavigationService);
  private readonly router = inject(Router);

  /**
   * The initial null makes a value available at once, which `requireSync` demands; without it
   * `toSignal` would throw. The event itself is not used: path and view are read from the router
   * afresh. A new object comes with each finished navigation, so `isSearching` falls back to false
   * even when the path is the same as before.
   */
  readonly address = toSignal(
    this.router.events.pipe(
      filter(event => event instanceof NavigationEnd),
      startWith(null),
      map(() => ({ path: primaryPath(this.router.url), view: viewOf(this.router.routerState.snapshot.root) })),
    ),
    { requireSync: true },
  );
  /**
   * With the url `secure/portfolio`, the view still counts at `secure/portfolio/history`, but no
   * longer at `secure/chart`.
   */
  private readonly openedView = computed(() => {
    const view = this.navigationService.shownView();
    return view && this.address().path.startsWith(view.config.url) ? view : null;
  });

  /** On phones the search takes the place of the title, until there is another page. */
  readonly isSearching = linkedSignal({ source: this.address, computation: () => false });
  /**
   * May be undefined when no route names a view; the two sets admit undefined for that reason, and
   * then simply don't contain it.
   */
  readonly id = computed(() => this.openedView()?.config.id ?? this.address().view);
  readonly followsSymbol = computed(() => this.isOrderTicket() || SYMBOL_PAGES.has(this.id()));
  readonly isOrderTicket = computed(() => ORDER_TICKETS.has(this.id()));
  readonly rootViewId = computed(() =>
    this.openedView() ? this.navigationService.getRootViewId() : this.address().view,
  );
  /**
   * The service may still hold the flag of a view that the user has left by the browser's own way
   * back, hence the check of the opened view first.
   */
  readonly isBackButtonVisible = computed(() => !!this.openedView() && this.navigationService.isBackButtonVisible());
  readonly hideHeaderBar = computed(() => !!this.openedView() && this.navigationService.hideHeaderBar());
  readonly title = computed(() => {
    const { title, isCustomTitle } = this.navigationService;
    // A custom title belongs to the view that set it, so it must not outlive that view in the
    // header.
    if (this.openedView() && isCustomTitle()) return title();
    const id = this.id();
    return (id && this.texts[viewList[id].tooltip]) ?? '';
  });
}
