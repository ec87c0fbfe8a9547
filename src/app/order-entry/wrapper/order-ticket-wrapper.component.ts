/*
 * Chooses the ticket that fits the symbol's asset class and hosts it in a view slot, in a dialog
 * or as a page. The symbol leads to a view; for an option it also leads to a chain, the chain to a
 * loading state, and both to the contract that the ticket needs. These steps are computed signals,
 * so a new symbol or an answer from the option store passes through them by itself. The order side
 * and option order are plain fields, filled at initialisation from the popup data, the page or the
 * address. The activated ticket is kept, for the heading, the close button and the focus.
 */
import { CdkDrag, CdkDragHandle } from '@angular/cdk/drag-drop';
import {
  Component,
  ElementRef,
  afterNextRender,
  afterRenderEffect,
  computed,
  effect,
  inject,
  resource,
  signal,
} from '@angular/core';
import { MatDialogTitle } from '@angular/material/dialog';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OptionStrategyType, hasTwoLegs, strategyTerms } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { INITIAL_FOCUS } from '@app/core/dialogs/initial-focus';
import { WidgetTypes } from '@app/config/views/widget-types';
import { FoundContract, findContract } from '@app/stores/market-data/options/find-contract';
import { ExpiryQuestion, OptionDataStore } from '@app/stores/market-data/options/option-data-store';
import { chainSymbolOf } from '@app/stores/market-data/options/underlying';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { OptionTicketOrder } from '@app/stores/trading/options/option-ticket-data';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { orderInAddress } from '@app/widget-framework/order-tickets/order-in-address';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { FramedTicket } from '../ticket/ticket-frame.component';

const { MutualFund, Options } = AssetClassTypes;
/**
 * With a selector list querySelector returns the first match in document order, so an enabled
 * input that stands before the marked element would win over it.
 */
const FIRST_FIELD = `${INITIAL_FOCUS}, form input:enabled`;

interface WrapperData {
  readonly orderSide?: OrderSides;
  readonly optionOrder?: OptionTicketOrder;
}

/** The ticket for any symbol: it shows the one for options, for funds or for everything else. */
@Component({
  selector: 'app-order-ticket-wrapper',
  imports: [
    CdkDrag,
    CdkDragHandle,
    DataStateComponent,
    IconButtonComponent,
    MatDialogTitle,
    NoDataAvailableComponent,
    ViewSlotComponent,
    WIDGET_FRAME,
  ],
  template: `
    <widget-holder cdkDrag cdkDragRootElement=".cdk-overlay-pane" [cdkDragDisabled]="!popupData">
      @if (popupData) {
        @let heading = optionOrder?.amended ? texts.AMEND_ORDER : texts.ORDER_TICKET;
        <h2 mat-dialog-title cdkDragHandle [attr.aria-label]="heading + ' ' + symbolName">
          <span>{{ heading }}</span>
          <span class="sym muted grow">{{ symbolName }}</span>
          <button
            appIconButton="uni-close"
            [aria-label]="texts.CLOSE"
            [disabled]="ticket()?.orderEntity.step === 'sending'"
            (click)="closeDialog()"
          ></button>
        </h2>
      }
      <widget-body>
        @if (contract() === 'missing') {
          <app-no-data-available [message]="texts.CONTRACT_NOT_FOUND" />
        } @else if (chainState() === 'failed') {
          <app-data-state state="failed" (retry)="askForChain()" />
        } @else if (chain() && !contract()) {
          <app-data-state state="awaited" />
        } @else if (view(); as view) {
          <!-- Each symbol has a ticket of its own: some read theirs only once. -->
          @for (inputs of [ticketInputs()]; track inputs.symbol) {
            <app-view-slot [view]="view" [inputs]="inputs" (activated)="onActivate($event)" />
          }
        }
      </widget-body>
    </widget-holder>
  `,
  // The ticket is as high as there is room, so that its button stays in view.
  styles: 'widget-body { display: flex; flex-direction: column; }',
})
export class OrderTicketWrapperComponent extends BaseWidgetComponent {
  /**
   * Besides the order it decides on the frame: without popup data there is no heading or close
   * button, and dragging is off.
   */
  declare readonly popupData: WrapperData | undefined;
  /** Handed to the page on phones; a dialog has them among its data. */
  orderSide: OrderSides | undefined;
  optionOrder: OptionTicketOrder | undefined;

  /** It must not be left while its order is on its way. */
  protected readonly ticket = signal<FramedTicket | undefined>(undefined);
  private readonly optionDataStore = inject(OptionDataStore);
  private readonly orderTickets = inject(OrderTickets);
  protected readonly stockObj = followSymbol();
  /**
   * While params gives undefined the loader doesn't run. It does run for options and funds too,
   * but view ignores its value for them.
   */
  private readonly usualTicket = resource({
    params: () => (this.stockObj.isKnown() ? this.stockObj() : undefined),
    loader: ({ params: stock }) => this.orderTickets.findTicket(stock),
  });
  /** Undefined until the kind of the symbol is known. */
  protected readonly view = computed(() => {
    if (!this.stockObj.isKnown()) return undefined;
    if (this.assetClass() === Number(Options)) return WidgetTypes.OptionOrderTicket;
    return this.assetClass() === Number(MutualFund) ? WidgetTypes.FundOrderTicket : this.usualTicket.value();
  });
  /**
   * Stands below view, which reads it. That works because a computed runs only when it is read,
   * after all fields are set up.
   */
  private readonly assetClass = computed(() => this.stockObj()?.live().assetClass);
  /**
   * Each change gives a new object, but the template tracks it by symbol: the same symbol keeps
   * its ticket and gets new inputs, another symbol gets a new ticket.
   */
  protected readonly ticketInputs = computed(() => {
    const { exchangeCode = '', symbolCode = '' } = this.stockObj() ?? {};
    const exgStock: SymbolPair = [exchangeCode, symbolCode];
    // These are no signals, so a later change to them alone would not reach the ticket. They have
    // to be set in onInit, before the template first reads this.
    const { isOneStopTrading, orderSide } = this;
    const shared = { exgStock, symbol: symbolKey(...exgStock), orderSide, isOneStopTrading };
    const contract = this.contract();
    // Only a ticket with a found contract gets the two option inputs; share and fund tickets get
    // just the shared ones.
    return contract && contract !== 'missing' ? { ...shared, contract, optionOrder: this.optionOrder } : shared;
  });

  /** In which chain an option stands. */
  protected readonly chain = computed((): ExpiryQuestion | undefined => {
    // Anything but an option has no chain, and therefore no chain state and no contract either;
    // the template then goes straight on to the view.
    const stock = this.view() === WidgetTypes.OptionOrderTicket ? this.stockObj() : undefined;
    if (!stock) return undefined;
    return { underlying: chainSymbolOf(stock), expiry: stock.optionDate };
  });
  protected readonly chainState = computed(() => {
    const chain = this.chain();
    return chain && this.optionDataStore.expiries.stateOf(chain);
  });
  /**
   * Undefined means not known yet or not an option, 'missing' means that the chain is there but
   * lacks this contract. The template relies on the difference: it waits for the first and gives
   * up on the second.
   */
  protected readonly contract = computed((): FoundContract | 'missing' | undefined => {
    const [chain, stock, state] = [this.chain(), this.stockObj(), this.chainState()];
    // Without this check a chain that is still loading would have no data and count as 'missing'.
    // The template tests that first, so it would deny the contract before the answer is there.
    if (!chain || !stock || state === 'awaited' || state === 'failed') return undefined;
    const expiry = this.optionDataStore.expiries.find(chain)?.dataMap[stock.optionDate];
    return (expiry && findContract(expiry, stock)) ?? 'missing';
  });

  constructor() {
    super();
    effect(() => {
      // Only an awaited chain is asked for here. A failed one waits for the retry button; asking
      // again by itself could go on without end.
      if (this.chainState() === 'awaited') this.askForChain();
    });
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The window takes the focus itself where it is opened before its ticket is known.
    const window = () => element.closest<HTMLElement>('[role=dialog]');
    // Moves the focus only while the window itself has it, so a field that the customer has
    // already entered keeps it. On a page there is no dialog around the element and nothing
    // happens.
    const enter = () => {
      const isWaiting = !!this.ticket() && !!window()?.matches(':focus');
      if (isWaiting) element.querySelector<HTMLElement>(FIRST_FIELD)?.focus();
    };
    // Ticket and focus can come in either order. This effect runs again when the ticket is set,
    // while the listener below covers a window that is focused after its ticket has come. The
    // focus event doesn't bubble, so fields inside the window don't set it off.
    afterRenderEffect(enter);
    afterNextRender(() => {
      window()?.addEventListener('focus', enter, { once: true });
    });
  }

  /** Strategy and strike of a contract can still be changed; until its ticket knows them, two together have no name. */
  protected get symbolName(): string {
    const stock = this.stockObj()?.live();
    const ordered = this.ticket()?.orderedName?.();
    if (ordered) return ordered;
    // With two legs the single contract's name would mislead, so the underlying stands in, or an
    // empty text before the stock is there. With one leg or no strategy it is the symbol's own
    // name.
    return hasTwoLegs(this.optionOrder?.selectedStrategy) ? (stock?.underlingStock ?? '') : symbolName(stock);
  }

  protected onActivate(widget: object): void {
    // The check is what makes the cast acceptable: a widget without an orderEntity is not kept,
    // and then neither the close button nor the focus reacts to it.
    if ('orderEntity' in widget) this.ticket.set(widget as FramedTicket);
  }

  protected override onInit(): void {
    this.orderSide = this.popupData?.orderSide ?? this.orderSide;
    // Popup data comes first, then what the page was handed, and the address last. Since the
    // address yields an object in any case, optionOrder is set from here on.
    this.optionOrder = this.popupData?.optionOrder ?? this.optionOrder ?? this.addressedOrder;
  }

  /** A phone that has loaded its page anew knows only its address. */
  private get addressedOrder(): OptionTicketOrder {
    // Parameters are text, if they are there at all. A missing strategy becomes NaN, which
    // isStrategy turns down, so it ends as undefined; a strategyId that isn't a single text is
    // dropped too.
    const { selectedStrategy, strategyId } = this.queryParams;
    const { side: orderSide, securityAccountNumber } = orderInAddress(this.queryParams);
    return {
      orderSide,
      securityAccountNumber,
      selectedStrategy: isStrategy(Number(selectedStrategy)) ? Number(selectedStrategy) : undefined,
      strategyId: typeof strategyId === 'string' ? strategyId : undefined,
    };
  }

  protected askForChain(): void {
    // Also called by the retry button; without an option there is no chain and nothing is asked.
    const chain = this.chain();
    if (chain) this.optionDataStore.expiries.get(chain);
  }
}

function isStrategy(type: number): type is OptionStrategyType {
  // The number is looked up as a key, so 1 is tested as '1'. NaN becomes 'NaN' and fails unless
  // the table has such a key.
  return type in strategyTerms;
}
