import { Injectable, inject } from '@angular/core';
import { TradeMasterData } from '@protocol/codes/master-data';
import { OrderSides, TifTypes } from '@protocol/codes/orders';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { RecurringPaymentInstrument } from '@protocol/codes/cash';
import { TradeRequests } from '@protocol/trade/requests';
import { AdminServiceResponseTypes } from '@protocol/trade/response-types';
import { FeatureConfig } from '@app/config/feature-config';
import { CurrencyRestrictionListType } from '@app/constants/order-tickets';
import { NotificationTypes } from '@app/core/events/notification-types';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { OrderToSend } from '@app/core/trade/request-populater/order-to-send';
import { OrderEntity } from '../orders/order-entity';
import { TradeInquiries } from '../response-handler/trade-inquiries.service';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { dayMarginTextKey } from '../rules/day-margin';
import { TifChoice, tifChoices } from '../rules/order-permissions';
import * as lists from '../rules/request-lists';
import { OutcomeMessages } from '../submission/outcome-messages';
import { ServiceCampaignEntity } from '../user/service-campaign-entity';
import { PasswordValidation, passwordValidation } from '../user/password-validation';
import { WealthPortfolioDataStore } from '../wealth/wealth-portfolio-data-store';
import { CustomerOptions } from './customer-options';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { TradeDialogs } from './trade-dialogs.service';
import { VersionCheck } from './version-check.service';

/** The one place where order screens ask for trading rules, order guards and what the customer may do. */
@Injectable({ providedIn: 'root' })
export class TradeHelperService extends CustomerOptions {
  /** For code that is not built by injection. */
  static instance: TradeHelperService | undefined;

  private readonly commonHelperService = inject(CommonHelperService);
  private readonly orderMessages = inject(OutcomeMessages);
  private readonly responseHandler = inject(TradeStreamingResponseHandler);
  private readonly tradeDialogs = inject(TradeDialogs);
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly versionCheck = inject(VersionCheck);
  private readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);

  constructor() {
    super();
    TradeHelperService.instance = this;
    const messages = { group: TradeMetaGroups.AdminService, types: [AdminServiceResponseTypes.AdminMessage] };
    this.responseHandler.registerModelUpdater(messages, ({ data }) => {
      this.handleAdminMessage(data);
    });
  }

  /**
   * Whether an order may leave. Who waits for the answer to a repeated one is told why it doesn't, under an id of its
   * own: the first may still be on its way, and its wait goes on. So hand in a copy of the ticket's entity.
   */
  admitOrder(order: OrderEntity & Pick<OrderToSend, 'submission'>, key: string): boolean {
    if (this.validateOrderTimeout(key)) return true;
    const clientRequestId = crypto.randomUUID();
    order.submission = { clientRequestId, knownOrderIds: new Set() };
    const reason = this.texts.DUPLICATE_ORDER;
    this.responseHandler.sendInternalError(order.exchangeCode, order.symbolCode, clientRequestId, reason);
    return false;
  }

  // Lists that requests carry

  getOrderSearchDefaultCategoryList(): string {
    return lists.searchedCategories;
  }

  getOrderListCategoryList(): string {
    return lists.listedCategories;
  }

  getEquityCategoryList(): string {
    return lists.equityCategories;
  }

  getMasterDataRequestList(): readonly TradeMasterData[] {
    return lists.masterDataLists;
  }

  getEgyptMasterDataRequestList(): readonly TradeMasterData[] {
    return lists.egyptMasterDataLists;
  }

  /** The items in a currency that the customer may use for the kind of request. */
  getCurrencyRestrictedFilterList<Item extends lists.CurrencyItem | string>(
    restrictedCurrencies: Readonly<Record<string, readonly string[]>> | undefined,
    items: readonly Item[],
    requestType: number | string,
    listType: CurrencyRestrictionListType,
  ): readonly Item[] {
    return lists.withAllowedCurrency(restrictedCurrencies?.[requestType], items, listType);
  }

  // Choices and texts of tickets

  /** Those that an amendment can't choose are disabled. */
  getTIFTypeList(
    codes: readonly TifTypes[],
    order: OrderEntity,
    isAmendment = order.isAmendOrder,
  ): readonly TifChoice[] {
    return tifChoices(codes, order, isAmendment);
  }

  getStringDayMarginNotifyLevelValue(level: number | string | undefined): string {
    return this.texts[dayMarginTextKey(level)];
  }

  /** Of a fund or strategy ticket. */
  getStoreOrderTitle(exchangeCode: string, symbolCode: string, side: OrderSides): string {
    if (this.userState.enableStoreFacelift) return this.texts.ORDER_TICKET;
    if (side !== OrderSides.Buy) return this.texts.REDEEM;
    const isHeld = this.wealthPortfolioDataStore.checkTopUpOrder(exchangeCode, symbolCode);
    return isHeld ? this.texts.TOP_UP : this.texts.BUY;
  }

  // Messages to the customer

  getServiceCampaignInfo(): ServiceCampaignEntity {
    return this.tradeUserDataStore.serviceCampaignEntity;
  }

  handleAdminMessage({ shouldPopup }: TradeRecord): void {
    if (shouldPopup) this.notificationService.notify(NotificationTypes.AdminMessage, {});
    else this.orderMessages.add(this.texts.ADMIN_MESSAGE_RECEIVED);
  }

  checkVersionUpdate(): Promise<void> {
    return this.versionCheck.check();
  }

  onServiceVerionIsDiffer(version: string): Promise<void> {
    return this.versionCheck.offer(version);
  }

  // Other screens

  /** Sets up a standing order for a symbol of which `recurringPaymentOf` says how it is booked. */
  openRecurringPaymentFor(isMobile: boolean, stock: StockEntity): Promise<void> {
    const isCommonStock = this.recurringPaymentOf(stock) === RecurringPaymentInstrument.COMMON_STOCK;
    return this.openRecurringPaymentDialog(isMobile, isCommonStock, stock.exchangeCode, stock.symbolCode);
  }

  openRecurringPaymentDialog(
    isMobile: boolean,
    isCommonStock: boolean,
    exchangeCode: string,
    symbolCode: string,
  ): Promise<void> {
    return this.tradeDialogs.openRecurringPayment(isMobile, {
      exchangeSymbol: [exchangeCode, symbolCode],
      isCommonStock,
    });
  }

  openUSTreasuryPopUp(isMobile: boolean, asChildView: boolean, displayDoNotShowMsg: boolean): Promise<void> {
    return this.tradeDialogs.openTreasuryBills(isMobile, asChildView, displayDoNotShowMsg);
  }

  navigateRecurringPaymentList(isMobile: boolean): void {
    this.tradeDialogs.showRecurringPayments(isMobile);
  }

  // The trading password

  /** Gives the back end's verdict, if there is one. Institutions without hashing compare the password itself. */
  async isValidTradingPassword(hashedPassword: string, password: string): Promise<PasswordValidation | undefined> {
    const isHashed = !this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.NewHashingPassword);
    const { level2AuthType } = this.tradeUserDataStore.userEntity;
    const request = isHashed ? TradeRequests.VerifyTradingPassword : TradeRequests.VerifyTradingPasswordLegacy;
    const secret = isHashed ? hashedPassword : password.trim();
    const answer = await this.tradeInquiries.ask(request, level2AuthType, secret, true);
    return answer && 'data' in answer ? passwordValidation(answer.data) : undefined;
  }
}
