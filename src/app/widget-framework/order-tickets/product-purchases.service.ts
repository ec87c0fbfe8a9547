import { Injectable, inject, untracked } from '@angular/core';
import { Observable, filter, firstValueFrom, map, race, timer } from 'rxjs';
import { ResponseStatus } from '@protocol/codes/connections';
import { OrderSides, isSale } from '@protocol/codes/orders';
import { StoreSection } from '@protocol/price/store-records';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { DialogRenderService, OpenWindow } from '@app/core/dialogs/dialog-render.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SessionEndService } from '@app/core/events/session-end.service';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { isBond, isFund, isOrderedByAmount } from '@app/stores/market-data/quotes/instrument-kind';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { InquiryOutcome, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { RatedProduct, riskOf } from '@app/stores/trading/rules/store-offer';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { Inquiries } from '../component-util/inquiries.service';
import { NewOrder, OrderTickets, RiskNote } from './order-tickets.service';
import { ProductObstacles } from './product-obstacles.service';
import { PurchaseCheckNotice } from './purchase-check-notice.service';

const RISK: readonly StoreSection[] = ['RISK_OVERVIEW'];

interface Admission {
  readonly stock: StockEntity;
  readonly note: RiskNote;
}

/**
 * A holding, a stock, a row or a profile of the investment store, or whatever else names its symbol. An order for options
 * stands for its strategy.
 */
export type Product = HoldingEntity | OptionOrderEntity | SymbolReference;

/**
 * The one way to the ticket of a symbol that may be a product of the investment store. Of those the customer reads whether
 * he can order them at all; he is warned of what is riskier than suits him, and the brokerage says whether it may sell him
 * the fund. Of several that he chooses quickly, the last one's ticket opens.
 */
@Injectable({ providedIn: 'root' })
export class ProductPurchases {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly inquiries = inject(Inquiries);
  private readonly notice = inject(PurchaseCheckNotice);
  private readonly notificationService = inject(NotificationService);
  private readonly obstacles = inject(ProductObstacles);
  private readonly orderTickets = inject(OrderTickets);
  private readonly products = inject(StoreProfileDataStore).products;
  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly texts = injectTexts();
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  private wishes = 0;
  private warning: OpenWindow | undefined;

  constructor() {
    // The next customer of the page wants nothing of what the former one has chosen.
    inject(SessionEndService).onEnd(() => {
      this.wishes++;
      this.notice.end();
    });
  }

  /** Has what a purchase hangs on loaded in advance; lists may call it with every change. */
  prepare({ exchangeCode, symbolCode }: SymbolReference): void {
    this.products.getPatiently([exchangeCode, symbolCode], RISK);
  }

  buy(product: Product): Promise<void> {
    return this.order(product, OrderSides.Buy);
  }

  sell(product: Product): Promise<void> {
    return this.order(product, OrderSides.Sell);
  }

  /** For whoever doesn't know what kind of symbol it is. */
  trade({ orderSide, ...symbol }: NewOrder): Promise<void> {
    return this.order(symbol, orderSide);
  }

  /**
   * Asks the same for a ticket that is open already, as in one-stop trading, and for what buys again and again. Gives what
   * the order tells of it, or nothing when he may not buy or doesn't want to any more.
   */
  async mayBuy(product: Product): Promise<RiskNote | undefined> {
    return (await this.admit(product, OrderSides.Buy))?.note;
  }

  private async order(product: Product, side: OrderSides): Promise<void> {
    const { note, stock } = (await this.admit(product, side)) ?? {};
    if (!stock) return;
    const isOwn = product instanceof HoldingEntity || product instanceof OptionOrderEntity;
    if (isOwn) await this.orderTickets.openOrder(product, side, note);
    else await this.orderTickets.openOrderTicket({ ...pairOf(stock), orderSide: side }, note);
  }

  /** Undefined when he can't order it, doesn't want to any more, or has chosen another one meanwhile. */
  private async admit(product: Product, side: OrderSides): Promise<Admission | undefined> {
    const wish = ++this.wishes;
    const isLatest = () => wish === this.wishes;
    this.warning?.close();
    this.notice.begin();
    const admission = await this.ask(product, side, isLatest);
    if (isLatest()) this.notice.end();
    return admission;
  }

  private async ask(product: Product, side: OrderSides, isLatest: () => boolean): Promise<Admission | undefined> {
    const stock = await this.stockOf(product, side);
    if (!isLatest()) return undefined;
    const obstacle = stock ? this.obstacles.textFor(stock, side) : this.texts.PURCHASE_NOT_CHECKED;
    if (!stock || obstacle) {
      if (obstacle === this.texts.NO_ACCOUNT_FOR_PRODUCT && this.inquiries.isOffered) void this.offerInquiry(obstacle);
      else this.tell(obstacle ?? '', 'snack-info');
      return undefined;
    }
    const isChecked = side === OrderSides.Buy && (isOrderedByAmount(stock) || isBond(stock));
    const note = isChecked ? await this.riskNoteFor(stock, isLatest) : {};
    return note && isLatest() ? { stock, note } : undefined;
  }

  /** Undefined when he may not buy it, or doesn't want to any more. */
  private async riskNoteFor(stock: StockEntity, isLatest: () => boolean): Promise<RiskNote | undefined> {
    const profile = await this.profileOf(stock);
    if (!isLatest()) return undefined;
    if (!profile) {
      this.tell(this.texts.PURCHASE_NOT_CHECKED);
      return undefined;
    }
    const warningMode = !this.tradeHelperService.isStoreTradeEnabled(profile);
    if (warningMode && !(await this.isAccepted(profile))) return undefined;
    if (isFund(stock) && !(await this.isOpenToCustomer(stock, isLatest))) return undefined;
    const { corvaneStoreRiskCategory: ownClass } = this.userEntity;
    return { warningMode, storeNarration: [ownClass ?? 0, riskOf(profile) ?? 0, 'yes'].join('|') };
  }

  /** Its kind decides about everything else, so it must be known. What is held can be sold in any case. */
  private async stockOf(product: Product, side: OrderSides): Promise<StockEntity | undefined> {
    const pair: SymbolPair = [product.exchangeCode, product.symbolCode];
    const known = product instanceof HoldingEntity ? product.stockObject : undefined;
    const stock = known ?? this.exchangeDataStore.getOrAddStock(pair);
    if (stock.isMetaLoaded || (known && isSale(side))) return stock;
    const loaded = new Observable<StockEntity>(subscriber =>
      this.referenceDataService.whenLoaded(pair, answer => {
        subscriber.next(answer);
      }),
    );
    return firstValueFrom(race(loaded, timer(TimeIntervals.SpinnerTimeout).pipe(map(() => undefined))));
  }

  /** A lost answer must not sell anything unwarned; a product that has no profile has no class of risk either. */
  private async profileOf(product: SymbolReference): Promise<StoreProfileEntity | undefined> {
    const pair: SymbolPair = [product.exchangeCode, product.symbolCode];
    const profile = this.products.get(pair, RISK);
    const state = () => untracked(() => this.products.stateOf(pair));
    const isKnown = () => profile.overview !== undefined || state() === 'none';
    if (!isKnown()) {
      const settled = this.products.isAnswered$(pair).pipe(filter(() => isKnown() || state() === 'failed'));
      await firstValueFrom(race(settled, timer(TimeIntervals.SpinnerTimeout)));
    }
    return isKnown() || state() === 'there' ? profile : undefined;
  }

  private async isAccepted(product: RatedProduct): Promise<boolean> {
    const { WARNING: title, PROCEED: btnLabel1, BTN_CANCEL: btnLabel2 } = this.texts;
    const content = this.warningFor(product);
    this.notice.end();
    const warning = this.dialogRenderService.open('dialogBox', { title, content, btnLabel1, btnLabel2, isRisky: true });
    this.warning = warning;
    const isAccepted = (await warning.result) === DialogBoxResult.First;
    if (isAccepted) this.notice.begin();
    return isAccepted;
  }

  /** The institution's own words always belong to it; why they are said stands before them. */
  private warningFor(product: RatedProduct): string {
    const { PRODUCT_ABOVE_YOUR_RISK, PRODUCT_RISK_UNKNOWN, RISK_CLASS_OPEN_PURCHASE, RISK_CLASSES_DIFFER } = this.texts;
    const { corvaneStoreRiskCategory: ownClass, institutionalData } = this.userEntity;
    const { storeDisableError } = institutionalData;
    const productClass = riskOf(product);
    if (ownClass && productClass) {
      const classes = RISK_CLASSES_DIFFER.replace('|CLASS|', String(productClass)).replace('|OWN|', String(ownClass));
      return [classes, storeDisableError ?? PRODUCT_ABOVE_YOUR_RISK].join('\n\n');
    }
    const reason = ownClass ? PRODUCT_RISK_UNKNOWN : RISK_CLASS_OPEN_PURCHASE;
    return [reason, storeDisableError].filter(Boolean).join('\n\n');
  }

  /** Some funds are closed to some nationalities. */
  private async isOpenToCustomer(fund: SymbolReference, isLatest: () => boolean): Promise<boolean> {
    const { exchangeCode, symbolCode } = fund;
    const outcome = await this.tradeInquiries.ask(TradeRequests.NationalityValidation, exchangeCode, symbolCode);
    if (!outcome || !isLatest()) return false; // the session has ended, or he wants another one
    const refusal = this.refusalIn(outcome);
    if (refusal !== undefined) this.tell(refusal);
    return refusal === undefined;
  }

  private refusalIn(outcome: InquiryOutcome): string | undefined {
    if (outcome.kind === 'silent') return this.texts.PURCHASE_NOT_CHECKED;
    if (outcome.kind === 'refused') return outcome.reason;
    const { status, rejectReason } = outcome.data;
    if (status !== ResponseStatus.Fail) return undefined;
    return typeof rejectReason === 'string' && rejectReason !== '' ? rejectReason : this.texts.UN_KNOWN_ERROR;
  }

  /** Customer service can open the account that is missing. */
  private async offerInquiry(content: string): Promise<void> {
    this.notice.end();
    const { CLOSE: btnLabel2, MESSAGE: title, SEND_INQUIRY: btnLabel1 } = this.texts;
    if (await this.dialogRenderService.ask({ title, content, btnLabel1, btnLabel2 })) this.inquiries.open();
  }

  private tell(data: string, panelClass: 'snack-fail' | 'snack-info' = 'snack-fail'): void {
    this.notice.end(); // it would take the reason along
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass });
  }
}

function pairOf({ exchangeCode, symbolCode }: SymbolReference): SymbolReference {
  return { exchangeCode, symbolCode };
}
