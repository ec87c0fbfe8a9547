/*
 * Puts a chain of notices before a user after the login: service campaign or contact check, new
 * products, exchange agreements, expiring options, corporate actions, a version check, and at the
 * end treasury and app rating. A frame extends this class and calls showPostLoginPopups once its
 * data is there; a flag in the user state lets that work once. Each step is a promise that the
 * next one waits for, but waits for late data are cut short and such popups may open later. What
 * the user has agreed to or put off is saved with saveState and read back with recall.
 */
import { DestroyRef, Directive, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Observable, concatMap, filter, firstValueFrom, from, map, of, take, takeUntil, timer } from 'rxjs';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserSettings } from '@app/config/user-settings';
import { WidgetTypes } from '@app/config/views/widget-types';
import { AllOption } from '@app/constants/filters';
import { PortfolioDataUpdateEvent } from '@app/constants/portfolio';
import { ConfigService } from '@app/core/configuration/config.service';
import { ClientDeviceInfo } from '@app/core/device/client-device-info';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { WindowOptions } from '@app/core/dialogs/dialog-render.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { primaryPath } from '@app/core/navigation/addresses';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { CLOCK } from '@app/core/platform/browser';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceEntitlements } from '@app/core/price/login/price-entitlements';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { InquiryAnswer, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { ServiceCampaignEntity } from '@app/stores/trading/user/service-campaign-entity';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { wireDay } from '@app/widget-framework/shared-controls/day-span';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WidgetStates } from '@app/widget-framework/widget/widget-states.service';
import { ExpiringHolding, NearExpiryHolding, findNearExpiryHoldings } from './near-expiry';
import { NewProductsNotice } from './new-products-notice.service';
import { ServiceAgreementPopupMode } from './service-agreement-popup-data';
import { findExchangesToSign } from './unsigned-agreements';
import { readUpcomingEvents } from './upcoming-events';

/** An answer that is late doesn't hold up the popups that come after it. */
const LONGEST_WAIT_MS = TimeIntervals.FiveSeconds;
/** So often the user may put off signing; then the popup stays until he signs or goes back to delayed prices. */
const SIGNING_ATTEMPTS = 3;
/**
 * Names the saved entry with the campaign agreed to. Under another name the old entries would not
 * be found, and users would be asked again.
 */
const AGREED_CAMPAIGN = 'agreedServiceCampaign';
const CONTACT_DETAILS = '/secure/preferences/cust-service';

/** The base of every frame: what is put before a user who has just logged in. */
@Directive({ host: { '[attr.data-settled]': 'isSettled()' } })
export abstract class PostLoginPopupsBase extends BaseWidgetComponent {
  protected nearExpiryHoldingsList: readonly NearExpiryHolding[] = [];
  protected readonly selectedPortfolio = AllOption.All;
  protected readonly viewLoaders = inject(VIEW_LOADERS);
  /** Nothing more opens by itself after the login, but what stands before the user or waits for that. */
  protected readonly isSettled = signal(false);

  /** A phone shows one page at a time: there they wait until he is back on the one with which he has begun. */
  #notice: WindowOptions = { isNotice: true };
  readonly #clock = inject(CLOCK);
  readonly #commonHelperService = inject(CommonHelperService);
  readonly #configService = inject(ConfigService);
  readonly #destroyRef = inject(DestroyRef);
  readonly #entitlementService = inject(EntitlementService);
  readonly #exchangeDataStore = inject(ExchangeDataStore);
  readonly #nativeShellService = inject(NativeShellService);
  readonly #newProducts = inject(NewProductsNotice);
  readonly #portfolioDataStore = inject(PortfolioDataStore);
  readonly #priceEntitlements = inject(PriceEntitlements);
  readonly #router = inject(Router);
  readonly #states = inject(WidgetStates);
  readonly #tradeHelperService = inject(TradeHelperService);
  readonly #tradeInquiries = inject(TradeInquiries);
  readonly #tradeUserDataStore = inject(TradeUserDataStore);

  protected get selectedCurrency(): string {
    return this.preferencesService.getPrefAsString(Preferences.PortfolioDefaultCurrency);
  }

  /** Called by the frame when everything that the popups ask for is there. They come once a login, one at a time. */
  protected showPostLoginPopups(): void {
    // The flag lives in the user state and not in the component, so a second frame on this base
    // doesn't start the chain again. It is set before the first step, which also stops a call that
    // comes while the steps still run.
    if (this.userState.isInitialPopupsLoaded) return;
    this.userState.isInitialPopupsLoaded = true;
    // The address is read now, before any step can navigate, so all the notices belong to the page
    // on which the user has begun.
    if (this.isMobileDevice) this.#notice = { isNotice: true, page: primaryPath(this.#router.url) };
    this.validateAndSetDefaultParams();
    this.noteVersion();
    // These are functions and not promises, so that none starts before its turn. The order here is
    // the order in which the user meets the notices, and showLastPopups must stay last because it
    // reports the frame as settled.
    const steps = [
      () => this.showNewServiceCampaign(),
      () => this.#newProducts.showIfDue(),
      () => this.validateAndShowCurrentPackagesPopup(),
      () => this.getPortfolioList(),
      () => this.showCAUpcomingEventsPopup(),
      () => this.#tradeHelperService.checkVersionUpdate(),
      () => this.showLastPopups(),
    ];
    // When the frame is destroyed no further step begins; a step already under way can't be called
    // back and runs to its end.
    from(steps)
      .pipe(
        concatMap(step => step()),
        takeUntilDestroyed(this.#destroyRef),
      )
      .subscribe();
  }

  /** The symbol against which the portfolio is measured, until the user chooses another. */
  protected validateAndSetDefaultParams(): void {
    // The exchange stands before the symbol because the parts of the benchmark key are matched to
    // these preferences by index.
    const keys = [Preferences.PortfolioPerformanceBenchmarkExchange, Preferences.PortfolioPerformanceBenchmarkSymbol];
    // A choice counts if both parts are set. With an exchange but no symbol, both are taken from
    // the benchmark, so that the two don't come from different symbols.
    if (keys.every(key => this.preferencesService.getPrefAsString(key))) return;
    const benchmark = readSymbolKey(this.userState.portfolioParams?.benchmarkSymbol ?? '');
    for (const [index, key] of keys.entries()) {
      // Without a readable benchmark there is no code, and the preferences stay as they are.
      const code = benchmark?.[index];
      if (code) this.preferencesService.setStringPref(key, code);
    }
  }

  private async showLastPopups(): Promise<void> {
    this.openUSTreasuryPopUp();
    void this.#nativeShellService.showAppRatingPopup();
    // The notices opened by the steps aren't all awaited there, so this wait must come before the
    // frame is called settled. The rating popup isn't part of it, as its promise is dropped.
    await this.dialog.noticesInTurn();
    this.isSettled.set(true);
  }

  private noteVersion(): void {
    const { buildParams = {} } = this.#configService.configObj;
    this.#commonHelperService.liveAppVersionDataSender(this.userState, ClientDeviceInfo.getInstance(), buildParams);
  }

  // A new service, then the user's contacts

  protected async showServiceCampaignPopup(): Promise<void> {
    const campaign = this.#tradeHelperService.getServiceCampaignInfo();
    const { notificationMessage } = campaign;
    const campaignId = campaignIdOf(campaign);
    const agreement = {
      operatingMode: ServiceAgreementPopupMode.ServiceCampaign,
      title: campaign.serviceCampaignMessage,
      agreement: campaign.serviceCampaignAgreement,
      campaignId,
      notificationMessage,
    } as const;
    // A copy, so that the duty to answer holds for this dialog and not for the notices that share
    // the options.
    const options = { ...this.#notice, mustAnswer: true };
    // Without agreement nothing is saved and the contact check is left out, so the campaign still
    // counts as new at the next login.
    if (!(await this.dialog.open('serviceAgreement', agreement, 'message', options).result)) return;
    this.saveState({ component: AGREED_CAMPAIGN, values: campaignId });
    await this.validateCustomerVerification();
  }

  /**
   * One contact that isn't verified is enough for the question, which is asked only if there is a
   * view for contact details to lead to.
   */
  protected async validateCustomerVerification(): Promise<void> {
    const { isEmailVerified, isMobileVerified } = this.userState;
    const isVerified = isEmailVerified && isMobileVerified;
    if (!isVerified && 'contactDetails' in this.viewLoaders) await this.showCustomerVerificationPopup();
  }

  protected async showCustomerVerificationPopup(): Promise<void> {
    const { texts } = this;
    const message = {
      title: texts.YOUR_CONTACTS_ARE_NOT_VERIFIED,
      content: texts.CONTACT_DETAILS_VERIFY_MSG,
      btnLabel1: texts.VERIFY_CONTACT_DETAILS,
      btnLabel2: texts.LATER,
    };
    const isNow = await this.dialog.ask(message, 'message', this.#notice);
    // Either answer ends the step; "later" saves nothing here, so the question can return after
    // another login.
    if (isNow) await this.#router.navigateByUrl(CONTACT_DETAILS);
  }

  /** The notice comes with what the institution tells of itself. Who has agreed to it on this device is not asked again. */
  private async showNewServiceCampaign(): Promise<void> {
    // The wait ends with the first item that isn't empty or when the time is up; after that the
    // campaign is judged by what the store holds.
    await inTime(this.#tradeUserDataStore.userEntity.institutuinalDataStream.pipe(filter(Boolean)));
    const campaignId = campaignIdOf(this.#tradeHelperService.getServiceCampaignInfo());
    // The saved id is read only if a campaign is available. A different id, or none saved, makes
    // the campaign new.
    const isNew =
      this.#tradeUserDataStore.isNewServiceCampaignAvailable && (await this.recall(AGREED_CAMPAIGN)) !== campaignId;
    // One branch is enough for both: the campaign popup goes on to the contact check itself once
    // the user has agreed.
    await (isNew ? this.showServiceCampaignPopup() : this.validateCustomerVerification());
  }

  // Agreements of the exchanges

  protected async validateAndShowCurrentPackagesPopup(): Promise<void> {
    if (this.#configService.configObj.institutionParams?.exchangeAgreeDialogDisabled) return;
    // Listening starts before the request goes out, so that its answer can't come unnoticed. The
    // result of the request isn't read here: the store tells when the data is loaded.
    this.subscribeForCurrentPackagesResponse();
    const { clientAccountType = '', institutionNumber = '' } = this.#tradeUserDataStore.userEntity;
    await this.#tradeInquiries.ask(TradeRequests.ExchangeSubscriptions, {
      currency: this.selectedCurrency,
      clientAccountType: String(clientAccountType),
      institutionNumber,
    });
  }

  /**
   * Looks at the store again each time it reports loaded data, until there is an exchange to sign.
   * take(1) then ends the watch, so later reports don't open a second popup.
   */
  protected subscribeForCurrentPackagesResponse(): void {
    const store = this.#tradeUserDataStore;
    const { exchangeList } = this.userState;
    const levelOf = (code: string) => this.#exchangeDataStore.getOrAddExchange(code).priceSubscriptionLevel;
    // The lists of the store are read anew at every report, while exchangeList is the one the user
    // state held at the start.
    const findUnsigned = () =>
      findExchangesToSign(store.exgListWithAgreementSignStatus, store.subscriptionExchangeList ?? [], {
        exchangeList,
        levelOf,
      });
    store
      .getDataLoadedObserver()
      .pipe(
        map(findUnsigned),
        filter(codes => codes.length > 0),
        take(1),
        takeUntilDestroyed(this.#destroyRef),
      )
      .subscribe(codes => void this.openAgreementSignAttemptsPopup(codes));
  }

  protected async openAgreementSignAttemptsPopup(exgList: readonly string[]): Promise<void> {
    if (!('marketDataSubscriptions' in this.viewLoaders)) return;
    // The codes are part of the name, so each set of exchanges has a count of its own: for A and B
    // it is "agreementAttempts|A,B".
    const component = `agreementAttempts|${exgList.join()}`;
    const attempt = Number(await this.recall(component)) + 1;
    // Saved before the dialog opens, so a showing counts however the user leaves it.
    this.saveState({ component, values: attempt });
    // With 2 saved, this is attempt 3; 3 >= 3 makes it the final one, and the dialog then insists
    // on an answer.
    const isFinalAttempt = attempt >= SIGNING_ATTEMPTS;
    const data = { popuSubscription: true, exgList, isFinalAttempt };
    this.dialog.open('marketDataSubscriptions', data, 'table', { ...this.#notice, mustAnswer: isFinalAttempt });
  }

  // What happens to the user's holdings

  /** Options that expire soon. Holdings that are late don't hold up what comes after, and are looked at all the same. */
  protected async getPortfolioList(): Promise<void> {
    const store = this.#portfolioDataStore;
    // Holdings that are already there are looked at immediately; otherwise the first notification
    // that the list is loaded starts it.
    const loaded = this.holdings.length
      ? of(true)
      : store.getDataStoreUpdateNotify(PortfolioDataUpdateEvent.portfolioSymbolListLoaded);
    const tell = () => {
      // The holdings are read again here, since at the first look the list may have been empty.
      this.getNearExpiryHoldings(this.holdings);
      if (this.nearExpiryHoldingsList.length) this.showNearExpireNotificationPopup();
    };
    const told = loaded.pipe(map(tell), takeUntilDestroyed(this.#destroyRef));
    // firstValueFrom subscribes by itself, apart from the time limit. When inTime gives up, only
    // this step stops waiting: the subscription lives on, and late holdings still bring the notice
    // unless the frame is destroyed first.
    await inTime(from(firstValueFrom(told, { defaultValue: undefined })));
  }

  protected getNearExpiryHoldings(holdings: readonly ExpiringHolding[]): void {
    const { defaultDateFormat } = UserSettings.dateTime;
    // The time comes from the injected clock, so a test can set the day from which the distances
    // are counted.
    this.nearExpiryHoldingsList = findNearExpiryHoldings(holdings, new Date(this.#clock.now()), defaultDateFormat);
  }

  protected showNearExpireNotificationPopup(): void {
    const notice = {
      operatingMode: ServiceAgreementPopupMode.NearExpiryNotification,
      title: this.texts.OPTIONS_NEAR_EXPIRY,
      nearExpiryHoldingsList: this.nearExpiryHoldingsList,
    } as const;
    this.dialog.open('serviceAgreement', notice, 'table', this.#notice);
  }

  protected async showCAUpcomingEventsPopup(): Promise<void> {
    await this.#priceEntitlements.arrive(); // or who may see them would miss the last day of an election
    // The desktop wrapper has its own entitlement key for the same events.
    const key = this.isDesktopWrapper ? 'analysisRibbonTab|corporateActions' : 'corporateActions';
    if (!this.#entitlementService.isEntitled(key)) return;
    const viewed = this.preferencesService.getPrefAsString(Preferences.CorporateActionsUpcomingEventsViewedDate);
    const isViewed = this.preferencesService.getPrefAsBool(Preferences.CorporateActionsUpcomingEventsViewed);
    const today = wireDay(new Date(this.#clock.now()));
    // The events are left out only if they were viewed and the date of that is today. A mark from
    // yesterday doesn't count, so they come back each day.
    if (!isViewed || viewed !== today) await this.getUpcomingCorporateActionEvents();
  }

  protected async getUpcomingCorporateActionEvents(): Promise<void> {
    const outcome = await this.#tradeInquiries.ask(TradeRequests.UpcomingCorporateActionPopupEvents);
    // A silent outcome still carries a promise of the late answer. It isn't awaited, so the next
    // steps go on and the events show whenever they arrive.
    if (outcome?.kind === 'silent') void outcome.late.then(answer => this.showUpcomingEvents(answer));
    else this.showUpcomingEvents(outcome);
  }

  protected showUpcomingEvents(answer: InquiryAnswer | undefined): void {
    // No outcome, one of another kind and an answer without readable events all end here without a
    // popup.
    const data = answer?.kind === 'answered' ? readUpcomingEvents(answer.data) : undefined;
    if (!data || !('upcomingCorporateActionEvents' in this.viewLoaders)) return;
    this.dialog.open('upcomingCorporateActionEvents', data, 'browser', this.#notice);
  }

  protected openUSTreasuryPopUp(): void {
    const { treasurySymbolList, userEntity } = this.#tradeUserDataStore;
    // Both are needed: a portfolio that may hold treasuries and a symbol to offer. The lists are
    // read at the end of the chain, with no further wait for them.
    const isOffered = userEntity.treasuryEnabledportfolioList.length > 0 && treasurySymbolList.length > 0;
    if (!isOffered || this.preferencesService.getPrefAsBool(Preferences.TreasuryPopupDisplay)) return;
    if (!(WidgetTypes.UsTreasurySavings in this.viewLoaders)) return;
    this.dialog.open(WidgetTypes.UsTreasurySavings, { displayDoNotShowMsg: true }, 'table', this.#notice);
  }

  /** What `saveState` has kept. `loadState` would take it for the layout of the frame. */
  private recall(key: string): Promise<unknown> {
    return this.#states.load(this.userState.getDeviceOwner(), key);
  }

  /**
   * Read from the store at each use and never kept, so a caller sees the holdings of that moment.
   */
  private get holdings(): readonly ExpiringHolding[] {
    return this.#portfolioDataStore.getHoldingList(this.selectedPortfolio, this.selectedCurrency);
  }
}

/** What was agreed to without an id is known by its text: another text is another agreement. */
function campaignIdOf({ serviceCampaignAgreement, serviceCampaignId }: ServiceCampaignEntity): string {
  // An empty id falls back to the text as well, which ?? would not do.
  return serviceCampaignId || serviceCampaignAgreement;
}

/** Resolves with the first item, or with nothing when it is late. */
function inTime(items: Observable<unknown>): Promise<unknown> {
  // takeUntil completes the stream when the timer fires. Without the default value firstValueFrom
  // would reject on a stream that ends empty, and the chain of popups would break off; an error of
  // the source itself still rejects.
  return firstValueFrom(items.pipe(takeUntil(timer(LONGEST_WAIT_MS))), { defaultValue: undefined });
}
