import { Injectable, inject, untracked } from '@angular/core';
import { filter, firstValueFrom, race, timer } from 'rxjs';
import { ResponseStatus } from '@protocol/codes/connections';
import { OrderSides } from '@protocol/codes/orders';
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
import { SessionEndService } from '@app/core/session/session-end.service';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { isFund } from '@app/stores/trading/holdings/holding-kind';
import { InquiryOutcome, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { OrderTickets } from './order-tickets.service';

const RISK: readonly StoreSection[] = ['RISK_OVERVIEW'];

/**
 * The way to more of a fund, a strategy or a bond: the customer is warned of what is riskier than suits him, and the
 * brokerage says whether it may sell him the fund. Of several that he chooses quickly, the last one's ticket opens.
 */
@Injectable({ providedIn: 'root' })
export class ProductPurchases {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly notificationService = inject(NotificationService);
  private readonly orderTickets = inject(OrderTickets);
  private readonly products = inject(StoreProfileDataStore).products;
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
    });
  }

  /** Has what a purchase hangs on loaded in advance; lists may call it with every change. */
  prepare({ exchangeCode, symbolCode }: SymbolReference): void {
    this.products.getPatiently([exchangeCode, symbolCode], RISK);
  }

  async buy(holding: HoldingEntity): Promise<void> {
    const wish = ++this.wishes;
    const isLatest = () => wish === this.wishes;
    this.warning?.close();
    const profile = await this.profileOf(holding);
    if (!isLatest()) return;
    if (!profile) {
      this.tell(this.texts.PURCHASE_NOT_CHECKED);
      return;
    }
    const warningMode = !this.tradeHelperService.isStoreTradeEnabled(profile);
    if (warningMode && !(await this.isAccepted())) return;
    const { stockObject: stock } = holding;
    if (stock && isFund(stock) && !(await this.isOpenToCustomer(holding, isLatest))) return;
    const storeNarration = [this.userEntity.corvaneStoreRiskCategory, profile.riskClass, 'yes'].join('|');
    await this.orderTickets.openOrder(holding, OrderSides.Buy, { warningMode, storeNarration });
  }

  /** A lost answer must not sell anything unwarned; a product that has no profile has no class of risk either. */
  private async profileOf(product: SymbolReference): Promise<StoreProfileEntity | undefined> {
    const pair: SymbolPair = [product.exchangeCode, product.symbolCode];
    const profile = this.products.get(pair, RISK);
    const state = () => untracked(() => this.products.stateOf(pair));
    const isKnown = () => profile.riskClass !== undefined || state() === 'none';
    if (!isKnown()) {
      const settled = this.products.isAnswered$(pair).pipe(filter(() => isKnown() || state() === 'failed'));
      await firstValueFrom(race(settled, timer(TimeIntervals.SpinnerTimeout)));
    }
    return isKnown() || state() === 'there' ? profile : undefined;
  }

  private async isAccepted(): Promise<boolean> {
    const { WARNING: title, PROCEED: btnLabel1, BTN_CANCEL: btnLabel2, PRODUCT_ABOVE_YOUR_RISK } = this.texts;
    const content = this.userEntity.institutionalData.storeDisableError ?? PRODUCT_ABOVE_YOUR_RISK;
    const warning = this.dialogRenderService.open('dialogBox', { title, content, btnLabel1, btnLabel2 });
    this.warning = warning;
    return (await warning.result) === DialogBoxResult.First;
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

  private tell(data: string): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-fail' });
  }
}
