/*
 * Holds what is known of the logged-in customer and refreshes it piece by piece from back-end
 * answers, each handled by an update method. Identity, portfolios and password state go to one
 * long-lived user entity, campaign notices to two further entities, and the remaining lists and
 * flags to fields of the store itself. The customer's record should come first, since matching a
 * subscription package and choosing a default currency both read what it put into the entity.
 * Answers without data mostly leave the earlier state as it was. Plain subjects announce password
 * checks, packages and profiles, so a late subscriber gets no earlier event. The end of the
 * session clears the customer but keeps the same entity objects, so references to them stay valid.
 */
import { Injectable, Injector, inject } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { AccountCategory, ConsentStatus, ExchangeAgreementStatus, entitlementKey } from '@protocol/codes/accounts';
import { ResponseStatus } from '@protocol/codes/connections';
import { TradeRecord } from '@protocol/trade/data';
import { TradeAnswerHeader } from '@protocol/trade/envelope';
import { isPortfolioRecord, recordsOf } from '@protocol/trade/record-guards';
import { PortfolioRecord } from '@protocol/trade/records';
import { UserRecord } from '@protocol/trade/user-record';
import { AccountCategoryCode } from '@app/constants/account-category-code';
import { FrameBatch } from '@app/core/live/frame-batch';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SessionEndService } from '@app/core/events/session-end.service';
import { DataStoreUtilService } from '../../market-data/data-store-util.service';
import { BaseTradeDataStore } from '../base-trade-data-store';
import { SubscriptionPackage, customerFields } from './customer-fields';
import { CustomerProfileRecord, readCustomerProfile } from './customer-profiles';
import { InstitutionalData, TreasurySymbolRecord } from './institutional-data';
import { MarketRuleStore } from './market-rule-store';
import { NewAssetClassServiceCampaignEntity, ProductNotice, ServiceCampaignEntity } from './service-campaign-entity';
import { PasswordValidation, passwordValidation } from './password-validation';
import { takeTradeUserAnswers } from './trade-user-answers';
import { TradeUserEntity } from './trade-user-entity';
import { treasuryBillOffer } from './treasury-bills';

/** The part of an answer that the stores read. */
interface Answer {
  readonly header?: TradeAnswerHeader;
  readonly data?: TradeRecord;
}

/**
 * The two string keys are the executing broker and then the exchange, in the order
 * getPrePostDisplay reads them.
 */
type SessionSettings = NonNullable<UserRecord['usPrePostMapping']>[string][string];

/** Fields of the customer's record that the store keeps beside the entity. */
const customerSettings = [
  'executingBrokerList',
  'exgListWithAgreementSignStatus',
  'prePostSessionEnableStatus',
  'usPrePostMapping',
  'fractionalAgreementStatus',
  'disclaimerVisibilityStatus',
] as const satisfies readonly (keyof UserRecord)[];

/**
 * Typed as unknown so that includes accepts the raw requestType of a notice without a cast.
 */
const PRODUCT_NOTICES: readonly unknown[] = [ProductNotice.Reminder, ProductNotice.First];

/** What the trade back end says about the customer who is logged in. */
@Injectable({ providedIn: 'root' })
export class TradeUserDataStore extends MarketRuleStore implements BaseTradeDataStore {
  /**
   * The entity gets the injector itself because it looks up a service later, in setValues, outside
   * any injection context.
   */
  readonly userEntity = new TradeUserEntity(inject(Injector));
  readonly serviceCampaignEntity = new ServiceCampaignEntity();
  readonly newAssetClassServiceCampaignEntity = new NewAssetClassServiceCampaignEntity();

  private readonly frameBatch = inject(FrameBatch);
  private readonly texts = injectTexts();
  private readonly preferenceService = inject(PreferenceService);
  private readonly passwordValidations = new Subject<PasswordValidation>();
  private readonly subscriptionsLoaded = new Subject<number>();
  private readonly profilesLoaded = new Subject<boolean>();

  /**
   * Field initializers run right after super(), so the entities and subjects already exist when
   * the store hands itself over to receive answers. The two resets differ: the registered one
   * calls clearMasterData, while the end of the session does a hard reset of the customer.
   */
  constructor() {
    super();
    takeTradeUserAnswers(this.responseHandler, this);
    inject(DataStoreUtilService).registerReset('tradeUser', () => {
      this.clearMasterData();
    });
    inject(SessionEndService).onEnd(() => {
      this.resetDataStores(true);
    });
  }

  /** One item for each check of the trading password. */
  getPasswordValidateNotify(): Observable<PasswordValidation> {
    return this.passwordValidations;
  }

  /** Emits 1 each time the packages of market data have arrived. */
  getDataLoadedObserver(): Observable<number> {
    return this.subscriptionsLoaded;
  }

  customerProfileLoadedObserver(): Observable<boolean> {
    return this.profilesLoaded;
  }

  /** Takes the customer's record from a login; the records that follow it tell only a part. */
  updateCustomer({ data }: Answer): void {
    if (!data) return;
    const record = customerRecord(data);
    // A record with a userId counts as a full login record: setValues also forgets the password
    // policies and the earlier password validation. A partial record must not go that way, or a
    // small update in mid-session would make the customer enter the trading password again.
    if (record['userId']) this.userEntity.setValues(record);
    else Object.assign(this.userEntity, record);
    // Only fields present in the record are copied. Nulls were dropped before, so a null or
    // missing setting keeps its former value here.
    for (const name of customerSettings) if (name in record) Object.assign(this, { [name]: record[name] });
  }

  /** Takes the rules for new passwords: one policy for each password, or one for both. */
  updatePasswordPolicy({ header, data = {} }: Answer): void {
    // A failed answer changes nothing and leaves the loaded flag alone. A missing header is taken
    // as success.
    if (header?.responseStatus === Number(ResponseStatus.Fail) || header?.errorCode) return;
    const { loginPwPolicy, tradePwPolicy } = data;
    // One nested policy is enough to treat data as a wrapper and assign it as it is. Otherwise the
    // rules lie flat in data, and the same object serves both passwords. An empty answer changes
    // no policy but still counts as loaded.
    if (loginPwPolicy ?? tradePwPolicy) Object.assign(this.userEntity, data);
    else if (Object.keys(data).length) Object.assign(this.userEntity, { loginPwPolicy: data, tradePwPolicy: data });
    this.isPaswordComlexityLoaded = true;
  }

  updateTransactionPasswordValidity({ data }: Answer): void {
    const validation = data && passwordValidation(data);
    if (!validation) return;
    // State is set before the event goes out, so subscribers who read the entity or the store
    // already see the new result.
    this.userEntity.tradingPasswordValidated = validation.validTradePassword;
    this.isTradePwSavedForSession = validation.validTradePassword;
    this.passwordValidations.next(validation);
  }

  updateExchangeSubscription({ data }: Answer): void {
    if (!data) return;
    this.subscriptionPackageList = listOf<SubscriptionPackage>(data['subscriptionPackageList']);
    const { subscriptionPackageId } = this.userEntity;
    // The customer's package is found by the id in the entity; if the id occurs twice, the last
    // entry wins. Without a match the exchange list, description and id stay as they were, yet the
    // event is still emitted.
    const own = this.subscriptionPackageList.findLast(entry => entry.subscriptionPackageId === subscriptionPackageId);
    if (own) {
      this.subscriptionExchangeList = own.exchangeAccountList ?? [];
      this.packageDescription = own.description;
      this.packageId = own.subscriptionPackageId;
    }
    this.subscriptionsLoaded.next(1);
  }

  /** The customer has signed the agreement of an exchange. */
  updateAgreements({ header, data }: Answer): void {
    const exchange = data?.['exchange'];
    // An answer without a status counts as success, so only an explicit other status blocks the
    // signature.
    const isTaken = (header?.responseStatus ?? ResponseStatus.Success) === Number(ResponseStatus.Success);
    if (typeof exchange === 'string' && isTaken) this.noteSignature(exchange);
  }

  /** Who has sent it knows the exchange, also where the answer doesn't name it. */
  noteSignature(exchange: string): void {
    // Dropping the old entry first keeps one entry for the exchange. With A and B listed, signing
    // A gives B, then A as signed. A new array is assigned instead of changing the old one.
    const others = this.exgListWithAgreementSignStatus.filter(agreement => agreement.exchange !== exchange);
    this.exgListWithAgreementSignStatus = [...others, { exchange, status: ExchangeAgreementStatus.Signed }];
  }

  updateServiceNotificationStatus({ data }: Answer): void {
    const notices = listOf<TradeRecord>(data?.['serviceCampaignRecords']);
    // A product notice is taken from any place in the list, a general one only from the first. So
    // general then product fills both entities, while product then general fills only the product
    // one.
    const ofProducts = notices.find(isOfProducts);
    if (ofProducts) {
      this.newAssetClassServiceCampaignEntity.setValues(ofProducts);
      this.frameBatch.add(this.newAssetClassServiceCampaignEntity);
    }
    const [notice] = notices;
    if (!notice || isOfProducts(notice)) return;
    this.isNewServiceCampaignAvailable = true;
    this.serviceCampaignEntity.setValues(notice);
    this.frameBatch.add(this.serviceCampaignEntity);
  }

  updateInstitutionalData(data: (InstitutionalData & TradeRecord) | undefined): void {
    // This comes before the check for data, so it happens for an empty answer too.
    this.preferenceService.savePreferences(true);
    if (!data || !Object.keys(data).length) return;
    this.userEntity.institutionalData = data;
    this.chooseDefaultCurrency();
    // The server's copy of the preferences may still be on its way, and replaces what was chosen without it.
    this.preferenceService.initialPrefResolveListner().subscribe(() => {
      this.chooseDefaultCurrency();
    });
    this.fractionalConfirmationMessage = data.fractionalConfirmationMessage ?? this.fractionalConfirmationMessage;
    if (!data.exchangeFixedBlockLimits) return;
    // The new map replaces the old one whole, and for an exchange listed twice the later limit
    // holds. An answer without limits returns earlier and keeps the previous map.
    const limits = data.exchangeFixedBlockLimits.map(limit => [limit.exchange, limit.fixedBlockLimit] as const);
    this.fixedBlockLimitMap = new Map(limits);
  }

  updateCustomerProfileList(data: TradeRecord | undefined): void {
    if (!data) return;
    const profiles = listOf<CustomerProfileRecord>(data['profileList']);
    this.customerProfileList = profiles.map(profile => readCustomerProfile(profile, this.texts));
    this.profilesLoaded.next(true);
  }

  updateTreasurySymbolList({ data }: Answer): void {
    // Without the flag the earlier list stays. With the flag but no array, the list becomes empty.
    if (!data?.['isTreasurySymbolsAvailable']) return;
    this.treasurySymbolList = listOf<TreasurySymbolRecord>(data['usTreasurySymbolList']).map(treasuryBillOffer);
  }

  updateFractionalTradingAgreementStatus(answer: { readonly fractionalAgreementStatus?: ConsentStatus }): void {
    this.fractionalAgreementStatus = answer.fractionalAgreementStatus ?? this.fractionalAgreementStatus;
  }

  updateRiskCategory({ data }: Answer): void {
    // A missing or null category becomes NaN, which fails the comparison below; Number(null) alone
    // would give 0, a category that is accepted. So "3" is stored as 3, while -1 and absent values
    // change nothing.
    const category = Number(data?.['corvaneStoreRiskCategory'] ?? NaN);
    if (category >= 0) this.userEntity.corvaneStoreRiskCategory = category;
  }

  getInstitutionID(): string | undefined {
    return this.userEntity.institutionId;
  }

  getSecurityAccountList(): readonly string[] {
    return this.userEntity.portfolioList.map(accountNumber);
  }

  getInvestmentSecurityAccountList(): readonly string[] {
    return this.userEntity.investmentEnabledPortfolioList.map(accountNumber);
  }

  getFixedIncomeSecurityAccountList(): readonly string[] {
    return this.userEntity.fixedIncomeEnabledPortfolioList.map(accountNumber);
  }

  /** The customer's portfolios, each with a word for what is traded in it: our own, since that of the login keeps its language. */
  getAccountCategotyDescriptionUpdatedPortfolioList(
    _withDescription?: boolean,
    _withManaged?: boolean,
  ): readonly PortfolioRecord[] {
    // Each portfolio is copied, so the entity's own records keep the description from the login.
    // That description is also the fallback where no word of ours is found.
    return this.userEntity.portfolioList.map(portfolio => ({
      ...portfolio,
      accountCategoryDescription: this.describeCategory(portfolio) ?? portfolio.accountCategoryDescription,
    }));
  }

  /** What an executing broker sets for the sessions of an exchange; undefined where the exchange itself decides. */
  getPrePostDisplay(brokerId: string, exchangeCode: string): SessionSettings | undefined {
    return this.usPrePostMapping[brokerId]?.[exchangeCode];
  }

  /** A hard reset forgets the customer; what the exchanges allow stays. */
  resetDataStores(hard?: boolean): void {
    // A call without the hard flag does nothing at all.
    if (!hard) return;
    Object.assign(this, customerFields());
    this.userEntity.clearEntity();
    for (const notice of [this.serviceCampaignEntity, this.newAssetClassServiceCampaignEntity]) {
      notice.clearEntity();
      this.frameBatch.add(notice);
    }
  }

  /** Amounts are shown in the institution's currency until the customer chooses another. */
  private chooseDefaultCurrency(): void {
    const { currencyList, institutionalData } = this.userEntity;
    // A stored choice always wins, which makes it harmless to call this again once the server's
    // preferences have arrived.
    if (this.preferenceService.getPrefAsString(Preferences.PortfolioDefaultCurrency)) return;
    // The institution's currency counts only if the customer's list has it. With SAR and USD
    // listed, an institution in USD gives USD, and one in EUR gives SAR, the first entry. An empty
    // list stores nothing, so a later call can still choose.
    const currency = currencyList.find(code => code === institutionalData.currency) ?? currencyList[0];
    if (!currency) return;
    this.preferenceService.setStringPref(Preferences.PortfolioDefaultCurrency, currency);
    this.preferenceService.savePreferences(false);
  }

  private describeCategory({ accountCategory }: PortfolioRecord): string | undefined {
    // The lookup goes from category to its name, from name to a text code, and from code to the
    // localized text. A gap in the first two steps gives undefined; a missing text gives the code
    // itself.
    const name = accountCategory && AccountCategory[accountCategory];
    const code = name && (AccountCategoryCode as Readonly<Record<string, string>>)[name];
    return code && (this.texts[code] ?? code);
  }
}

function isOfProducts(notice: TradeRecord): boolean {
  return PRODUCT_NOTICES.includes(notice['requestType']);
}

function accountNumber({ securityAccountNumber }: PortfolioRecord): string {
  return securityAccountNumber;
}

/** Tokens stay with the session's state alone. Some back ends write null for what a customer doesn't have. */
function customerRecord({ accessToken: _access, refreshToken: _refresh, ...data }: TradeRecord): TradeRecord {
  // Dropping nulls keeps them from overwriting values the entity already has, such as the lists
  // its getters filter.
  const known = Object.fromEntries(Object.entries(data).filter(([, value]) => value !== null));
  const { entitlementArray, portfolioList } = known;
  // The two lists are converted only when the record has them. Adding them always would turn a
  // partial record without portfolios into one that empties the portfolio list.
  return {
    ...known,
    ...(entitlementArray !== undefined && { entitlementArray: listOf(entitlementArray).map(entitlementKey) }),
    ...(portfolioList !== undefined && { portfolioList: recordsOf(portfolioList, isPortfolioRecord) }),
  };
}

/**
 * Anything but an array becomes an empty list, so callers can map and search without a check. The
 * type of the entries is the caller's claim and is not tested here.
 */
function listOf<T>(value: unknown): readonly T[] {
  return Array.isArray(value) ? (value as readonly T[]) : [];
}
