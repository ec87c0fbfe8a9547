/*
 * Offers profiles, each a bundle of exchanges, and asks the brokerage to create the one chosen. A
 * click first collects the missing agreements, then sends the request, then records the result in
 * signals from which the cards are computed. Two sources feed the page: the store's list of
 * profiles and the data package, whose offer tells which agreements an exchange needs. A
 * successful creation ends with the question whether to log in again.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { CustomerProfileCreateResult } from '@protocol/codes/accounts';
import { TradeRecord } from '@protocol/trade/data';
import { TradeRequests } from '@protocol/trade/requests';
import { AuthService } from '@app/core/session/auth.service';
import { Change, SettledChange, settledChange } from '@app/stores/trading/submission/change';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { OfferedProfile } from '@app/stores/trading/user/customer-profiles';
import { RequestedLevels } from '@app/stores/trading/user/requested-levels.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ExchangeAgreements } from '../agreements/exchange-agreements.service';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { DataPackage } from './data-package';
import { FeedTexts } from './feed-texts';
import { findProfileNeeds, profileLevels } from './profile-needs';

/** Bundles of markets that the customer can add to his account, once he has signed what they need. */
@Component({
  selector: 'app-add-exchanges',
  imports: [DataStateComponent, MatButton, PreferenceItemComponent],
  templateUrl: './add-exchanges.component.html',
  styleUrl: './add-exchanges.component.scss',
})
export class AddExchangesComponent extends PreferenceItemBase {
  private readonly authService = inject(AuthService);
  private readonly exchangeAgreements = inject(ExchangeAgreements);
  private readonly requestedLevels = inject(RequestedLevels);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly profiles = new LatestInquiry();

  protected readonly feedTexts = new FeedTexts();
  protected readonly dataPackage = new DataPackage();
  /** One after the other: each may need signatures. */
  protected readonly submitClicked = signal(false);
  /**
   * Set just before each request, because the name in the messages of creation is read from it.
   */
  private readonly sentProfile = signal<OfferedProfile | undefined>(undefined);
  private readonly creation = new Change({
    name: () => this.sentProfile()?.profileName ?? '',
    accepted: 'EXG_SUBS_SUCCESS_MSG',
    // The brokerage may refuse because the customer already has the profile, which gets a message
    // of its own.
    refused: answer => (isExisting(answer) ? 'EXG_SUBS_FAILURE_MSG' : 'PROFILE_CREATION_FAILED'),
    status: 'status',
  });
  /**
   * Grows with each profile created on this page, so the question about logging in names all of
   * them and not just the latest.
   */
  private readonly createdProfiles = signal<readonly string[]>([]);
  /** The brokerage says that the customer has them, whatever his last login told. */
  private readonly available = signal<readonly (string | undefined)[]>([]);
  /**
   * Kept apart from available, which also holds newly created profiles: an id in here adds the
   * message to its card.
   */
  private readonly refusedAsExisting = signal<readonly (string | undefined)[]>([]);

  private readonly tradeExchangeList = inject(TradeHelperService).getTradeExgList();
  /**
   * Joins each profile of the store with what this page has learned about it, so a card changes as
   * soon as an id enters one of the two lists.
   */
  protected readonly profileList = computed(() =>
    this.tradeUserDataStore.customerProfileList.map(profile => ({
      profile,
      levels: profileLevels(profile),
      isSubscribed: this.hasAll(profile),
      alreadyAvailable: this.available().includes(profile.profileId),
      showAvailableMsg: this.refusedAsExisting().includes(profile.profileId),
    })),
  );

  /** Of an empty list. */
  protected readonly profilesState = computed(() => emptyState(this.profiles.state()));

  protected override onInit(): void {
    this.load();
  }

  /**
   * Starts both inquiries without waiting for either. The package is asked for each time, the
   * profiles only while the store has none.
   */
  protected load(): void {
    void this.dataPackage.load();
    if (this.tradeUserDataStore.customerProfileList.length > 0) return;
    void this.profiles.ask(TradeRequests.CustomerProfileList, this.tradeUserDataStore.getInstitutionID());
  }

  /**
   * Ignores clicks while another profile is being signed for or sent. The flag is released after a
   * declined agreement too, so the customer can try again.
   */
  protected async onClickSubmit(profile: OfferedProfile): Promise<void> {
    if (this.submitClicked()) return;
    this.submitClicked.set(true);
    if (await this.isSigned(profile)) await this.submitForProfileCreation(profile);
    this.submitClicked.set(false);
  }

  /** Opens the agreements that are still missing. Without one of them the brokerage would refuse the profile. */
  private async isSigned(profile: OfferedProfile): Promise<boolean> {
    const isSigned = (exchange: string) => this.exchangeAgreements.isSigned(exchange);
    // Uses the package offer as it stands at the click.
    const { needs, unavailable } = findProfileNeeds(profile, this.dataPackage.offer().exchanges, isSigned);
    // If an exchange of the profile is unavailable, the attempt stops before any agreement is
    // opened, and the message names every such exchange.
    if (unavailable.length > 0) {
      const names = unavailable.map(exchange => this.feedTexts.name(exchange)).join(this.texts.LIST_SEPARATOR);
      this.showSnackBar(this.texts.ADD_EXGS_ERROR_MSG.replace('|EXG|', names), 'snack-fail');
      return false;
    }
    // With nothing left to sign, the answer is true and no agreement is opened.
    return needs.length === 0 || (await this.exchangeAgreements.sign(needs)).agreed;
  }

  private async submitForProfileCreation(profile: OfferedProfile): Promise<void> {
    this.sentProfile.set(profile);
    const outcome = await this.creation.send(TradeRequests.CustomerProfileCreate, profile.profileId);
    // An unknown outcome may still be settled later. It is followed without being awaited, which
    // frees the buttons meanwhile, and takeResult() runs when the answer is in.
    if (outcome?.kind === 'unknown') void settledChange(outcome).then(settled => this.takeResult(profile, settled));
    else this.takeResult(profile, outcome);
  }

  /**
   * Acts on two results: a refusal because the profile exists, and an acceptance. Anything else,
   * an undefined outcome included, leaves the cards as they were.
   */
  private takeResult(profile: OfferedProfile, outcome: SettledChange | undefined): void {
    const { profileId, profileName = '' } = profile;
    // The customer has this profile already, so the card is marked as available, but no new login
    // is suggested.
    if (outcome?.kind === 'refused' && isExisting(outcome.data)) {
      this.refusedAsExisting.update(ids => [...ids, profileId]);
      this.available.update(ids => [...ids, profileId]);
    } else if (outcome?.kind === 'accepted') {
      this.available.update(ids => [...ids, profileId]);
      this.requestedLevels.raise(profileLevels(profile));
      this.createdProfiles.update(names => [...names, profileName]);
      // Not awaited, so an open question doesn't hold up the submission that led to it.
      void this.logoutApplication();
    }
  }

  /** New markets come with the next login. */
  private async logoutApplication(): Promise<void> {
    const { LOGIN_LATER, LOGIN_NOW, PROFILE_UPDATE_WARNING, WARNING } = this.texts;
    const content = PROFILE_UPDATE_WARNING.replace(
      '|PROFILES|',
      this.createdProfiles().join(this.texts.LIST_SEPARATOR),
    );
    const message = { title: WARNING, content, btnLabel1: LOGIN_NOW, btnLabel2: LOGIN_LATER };
    if (await this.dialog.ask(message)) await this.authService.logOut();
  }

  /**
   * True when every exchange of the profile can be traded and every one with a price level is in
   * the user's list. If NSDQ is tradable but absent from the price list, the profile still counts
   * as not subscribed. Empty lists pass, as every() is true for them.
   */
  private hasAll(profile: OfferedProfile): boolean {
    const isTraded = profile.tradeExchanges.every(exchange => this.tradeExchangeList.includes(exchange));
    return isTraded && profileLevels(profile).every(([exchange]) => this.userState.exchangeList.includes(exchange));
  }
}

function isExisting({ status }: TradeRecord): boolean {
  // Compares as numbers, so a status sent as text matches as well. A missing status becomes NaN,
  // which equals nothing.
  return Number(status) === Number(CustomerProfileCreateResult.AlreadyExisting);
}
