import { Injectable, Signal, inject, linkedSignal, signal } from '@angular/core';
import { UserState } from '@auth/user-state';
import { SymbolReference } from '../events/notification-payloads';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { SessionEndService } from '../events/session-end.service';

/** The page in view, as far as it matters which symbol it is about. */
export interface PageOfSymbol {
  /** Tells pages apart that are about the same symbol, or about none. */
  readonly place: string;
  readonly symbol: SymbolReference | null;
}

/** The symbol on which the keys act. */
export interface ActiveSymbol extends SymbolReference {
  /** Of the list in which it was chosen: a position or an order can be more than its symbol. */
  readonly row?: unknown;
}

const PASSING = new Set(['Tab', 'Shift', 'Control', 'Alt', 'Meta']);

/** Who merely passes through the page by Tab chooses nothing on his way. */
export function isChoice({ key }: Pick<KeyboardEvent, 'key'>): boolean {
  return !PASSING.has(key);
}

const NO_PAGE: PageOfSymbol = { place: '', symbol: null };

/**
 * Holds the stock that the keys, windows and tickets of the frame act on: the one that the user has chosen last on this
 * page, by a row, a search or a click, else the one that the page is about.
 */
@Injectable({ providedIn: 'root' })
export class CentralizedConfigDataService {
  private readonly page = signal<Signal<PageOfSymbol>>(signal(NO_PAGE));
  private readonly chosen = linkedSignal<PageOfSymbol, ActiveSymbol | null>({
    source: () => this.page()(),
    computation: () => null,
  });

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.page.set(signal(NO_PAGE));
    });
    inject(NotificationService).listenAlways(
      NotificationTypes.SymbolChange,
      change => {
        if (change?.type) return; // a page that was opened, or another exchange: nobody has chosen a symbol
        const { exchangeCode, symbolCode } = change ?? {};
        const chosen = this.chosen();
        // The click that has chosen a row tells its symbol to the widgets around, too.
        if (chosen?.row && chosen.exchangeCode === exchangeCode && chosen.symbolCode === symbolCode) return;
        this.activeStockEntity =
          exchangeCode && symbolCode ? { exchangeCode, symbolCode } : UserState.getInstance().defaultSymbol;
      },
      true,
    );
  }

  /** Null while neither the user nor his page names one: then the default symbol counts. */
  get activeStockEntity(): ActiveSymbol | null {
    return this.chosen() ?? this.page()().symbol;
  }

  set activeStockEntity(stock: ActiveSymbol | null) {
    this.chosen.set(stock);
  }

  /** The user has chosen one himself since this page came. */
  get isSymbolChosen(): boolean {
    return !!this.chosen();
  }

  /** The active one, else the customer's default. */
  get symbolOfKeys(): ActiveSymbol | null {
    return this.activeStockEntity ?? UserState.getInstance().defaultSymbol;
  }

  /** For the frame around the pages; what it gives must stay equal while the page and its symbol stay the same. */
  followPage(page: Signal<PageOfSymbol>): void {
    this.page.set(page);
  }
}
