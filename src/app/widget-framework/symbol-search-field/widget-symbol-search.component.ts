import {
  Component,
  ElementRef,
  afterNextRender,
  afterRenderEffect,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { MatAutocompleteModule, MatAutocompleteSelectedEvent } from '@angular/material/autocomplete';
import { TimeIntervals } from '@app/config/time-intervals';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { DisplayExchangeCodePipe } from '@app/stores/formatting/symbol-pipes';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { UserState } from '@auth/user-state';
import { SymbolSearch } from '../component-util/symbol-search.service';
import { IconComponent } from '../icon/icon.component';
import { chooseSymbol } from '../widget/found-symbol';
import { HostWidgetDirective } from '../widget/host-widget.directive';
import { KeysForTicket } from '../order-tickets/keys-for-ticket.service';
import { FoundSymbol, QuickSymbolSearch } from './quick-symbol-search';
import { SearchLimits, SearchScope } from './search-scope.service';
import { SymbolForm } from './symbol-form';

/** Shows the symbol of the widget around it, and gives the widget another one. */
@Component({
  selector: 'app-widget-symbol-search',
  imports: [DisplayExchangeCodePipe, IconComponent, MatAutocompleteModule],
  templateUrl: './widget-symbol-search.component.html',
  styleUrl: './widget-symbol-search.component.scss',
  providers: [QuickSymbolSearch],
})
export class WidgetSymbolSearchComponent {
  readonly stockObj = input<StockEntity | null>();
  /** A watchlist names its place by these two; every other widget is found without them. */
  readonly widgetId = input<string>();
  readonly outletId = input<string>();
  readonly exchangeList = input<readonly string[] | null>();
  readonly allowedTclTypesList = input<readonly InstrumentTypeKey[] | null>();
  readonly assetClass = input<number | null>();
  /** Leaves out the market beside the symbol. */
  readonly hideFlag = input(false);
  /** Hosts that stand in a dialog give it; the field finds its widget without it. */
  readonly parentContext = input<DialogRenderService>();
  readonly invokeFromWatchlist = input(false);
  /** What it is for, where the widget does something else with a symbol than to show it. */
  readonly purpose = input<string>();
  readonly selectedWatchlist = input<unknown>();

  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly form = inject(SymbolForm, { optional: true });
  private readonly host = inject(HostWidgetDirective, { optional: true });
  private readonly keysForTicket = inject(KeysForTicket);
  private readonly notificationService = inject(NotificationService);
  private readonly quickSearch = inject(QuickSymbolSearch);
  private readonly searchScope = inject(SearchScope);
  private readonly symbolSearch = inject(SymbolSearch);
  private readonly userState = UserState.getInstance();
  private readonly viewLoaders = inject(VIEW_LOADERS);
  protected readonly texts = injectTexts();
  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');

  protected readonly result = this.quickSearch.result;
  protected readonly isTyping = signal(false);
  protected readonly name = computed(
    () => this.purpose() ?? (this.invokeFromWatchlist() ? this.texts.ADD_SYMBOL : this.texts.SYMBOL_OR_COMPANY),
  );
  /** A watchlist takes up symbols and shows none of its own. */
  protected readonly shownCode = computed(() => {
    const stock = this.invokeFromWatchlist() ? null : this.stockObj()?.live();
    if (!stock) return '';
    return isKnownText(stock.dispCode) ? stock.dispCode : stock.symbolCode;
  });
  private readonly limits = computed((): SearchLimits => ({
    exchangeList: this.exchangeList(),
    types: this.allowedTclTypesList(),
    assetClass: this.assetClass(),
  }));

  constructor() {
    // The search page of a phone tells the widget which symbol was chosen for it.
    afterNextRender(() => this.host?.widget?.symbolOwner.listenForAppSearch());
    afterRenderEffect(() => {
      if (this.shownCode()) this.selectCode(); // the focus stays when a symbol has been chosen
    });
  }

  /** Phones have a page for it. */
  protected get hasSearchPage(): boolean {
    return this.deviceInformationService.isMobileDevice && WidgetTypes.SymbolSearch in this.viewLoaders;
  }

  /** The list takes a text that it has written itself for no input. */
  protected readonly codeOf = (symbol: FoundSymbol | null): string => {
    return this.invokeFromWatchlist() || !symbol ? '' : (symbol.dispCode ?? symbol.symbolCode);
  };

  /** What is typed next takes the place of the code. */
  protected selectCode(): void {
    const field = this.field()?.nativeElement;
    if (field && !this.isTyping() && field === field.ownerDocument.activeElement) field.select();
  }

  /** After a click on a selected text browsers drop the selection, also one that the click has made. */
  protected releaseCode(): void {
    if (!this.isTyping()) this.field()?.nativeElement.setSelectionRange(0, 0);
  }

  protected onInput(text: string): void {
    this.isTyping.set(true);
    this.quickSearch.search(text, this.searchScope.area(this.limits()));
  }

  /** While somebody types, the list may still be that of the text before: then `takeFirst` waits for the right one. */
  protected onSelect({ option }: MatAutocompleteSelectedEvent): void {
    const symbol = option.value as FoundSymbol;
    if (this.result()?.symbols.includes(symbol)) this.choose(symbol);
  }

  /** Who types fast means the first symbol that there will be. The list has taken its marked one before. */
  protected async takeFirst(event: Event): Promise<void> {
    if (!this.isTyping()) return;
    event.preventDefault(); // or the form around is sent
    if (this.form) this.keysForTicket.expect(TimeIntervals.TenSeconds);
    const answer = await this.quickSearch.answered();
    const [first] = answer?.symbols ?? [];
    if (first) this.choose(first);
    else this.keysForTicket.release();
  }

  /**
   * Whatever was typed gives way to the symbol that the widget shows. A press on the list leaves the focus in the field:
   * else the list would be gone before the click.
   */
  protected leave(): void {
    this.isTyping.set(false);
    this.quickSearch.close();
    const field = this.field()?.nativeElement;
    if (field) field.value = this.shownCode();
  }

  /** The search of a phone is a page, which tells the widget itself. A window would be gone by then. */
  protected openSearchPage(): void {
    const { exchangeList, types: relevantTCL, assetClass } = this.limits();
    const filters = { exchangeList, relevantTCL, assetClass, hideAddToWLIcon: this.invokeFromWatchlist() };
    if (this.host?.widget?.popupData) {
      void this.symbolSearch.openDialog(undefined, filters, symbol => {
        this.choose(symbol);
      });
      return;
    }
    void this.symbolSearch.openOnPhone(filters, this.host?.widget?.symbolOwner.uniqueId);
  }

  private choose({ exchangeCode, symbolCode }: SymbolReference): void {
    this.leave();
    if (this.invokeFromWatchlist()) this.addToWatchlist(exchangeCode, symbolCode);
    else if (this.host?.widget) chooseSymbol(this.host.widget.symbolOwner, { exchangeCode, symbolCode });
    this.form?.onSymbolFound();
  }

  private addToWatchlist(exchangeCode: string, symbolCode: string): void {
    const [selectedWatchlist, widgetId, outletId] = [this.selectedWatchlist(), this.widgetId(), this.outletId()];
    this.userState.defaultSymbol = { exchangeCode, symbolCode };
    this.notificationService.notify(NotificationTypes.SymbolChange, { selectedWatchlist, widgetId, outletId });
  }
}
