import { Injectable, inject } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { enteredOrderFields } from '@app/stores/trading/orders/order-fields';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { enteredTicketFields } from '@app/stores/trading/orders/order-ticket-fields';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { OrderDraft, UnansweredOrder } from '@app/stores/trading/tickets/order-draft';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';

const entered = { ...enteredOrderFields(), ...enteredTicketFields() };
const enteredFields = Object.keys(entered) as (keyof typeof entered)[];

export interface KeptDraft {
  readonly symbol: SymbolPair;
  readonly unanswered: UnansweredOrder | undefined;
  readonly fields: Partial<OrderTicketEntity>;
}

/** What customers have begun in tickets that went away with their page; it waits there for them. */
@Injectable({ providedIn: 'root' })
export class KeptDrafts {
  private readonly drafts = new Map<string, KeptDraft>();
  /** Of each ticket, also of one whose order has left; until the whole workspace gets another symbol before his eyes. */
  private readonly symbols = new Map<string, SymbolPair>();
  private readonly orderSubmissions = inject(OrderSubmissions);
  private readonly widgetLibraryService = inject(WidgetLibraryService);

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.drafts.clear();
      this.symbols.clear();
    });
    inject(NotificationService).listenAlways(NotificationTypes.SymbolChange, change => {
      if (!change?.outletId && !change?.type) this.forgetSymbols();
    });
  }

  /** Where a ticket stands that its customer can leave and come back to. */
  placeOf(ticketId: string): string {
    return `${this.widgetLibraryService.getActiveWorkspaceConfig?.id ?? ''}~${ticketId}`;
  }

  /** With which symbol a ticket goes on that follows no other widget. */
  symbolAt(place: string): SymbolPair | undefined {
    return this.symbols.get(place);
  }

  /**
   * An order on its way, in a window of its own, or looked for in the list is no draft any more: coming back it could be
   * sent twice.
   */
  keep(place: string, draft: OrderDraft): void {
    const { exchangeCode, symbolCode, isAmendOrder, step } = draft.order;
    if (!symbolCode || isAmendOrder) return;
    this.symbols.set(place, [exchangeCode, symbolCode]);
    if (step === 'sending' || step === 'checked') return;
    if (draft.isUnanswered && this.orderSubmissions.awaitsOrderList()) return;
    this.drafts.set(place, keptDraft(draft));
  }

  /** Gives the draft out once, and only for its own symbol. Who has pressed "Sell" doesn't go on with a purchase. */
  take(place: string, symbol: SymbolPair, side?: OrderSides): KeptDraft | undefined {
    const draft = this.drafts.get(place);
    if (!draft || !isSameSymbol(draft.symbol, symbol)) return undefined;
    this.drafts.delete(place);
    return side && side !== draft.fields.side ? undefined : draft;
  }

  /** Of the workspace in sight: what is looked up elsewhere, as on the page of a chart, is not for its tickets. */
  private forgetSymbols(): void {
    const workspace = this.placeOf('');
    for (const place of this.symbols.keys()) if (place.startsWith(workspace)) this.symbols.delete(place);
  }
}

export function keptDraft({ order, unanswered }: OrderDraft): KeptDraft {
  const fields = Object.fromEntries(enteredFields.map(name => [name, order[name]]));
  return { symbol: [order.exchangeCode, order.symbolCode], unanswered, fields };
}
