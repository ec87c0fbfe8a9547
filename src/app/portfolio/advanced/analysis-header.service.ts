/*
 * Keeps the chosen cash account, currency and decimals as signals and tells listeners of each
 * choice through one notification, CashAccountOrCurrencyChanged. The choose methods set their
 * signals first and call `publish` last, because it reads the signals to build what it sends.
 * Currencies kept per account are read from a preference at construction and written back whenever
 * a currency is chosen. `resume` goes the other way and fills the account and currency from the
 * latest notification.
 */
import { Injectable, computed, inject, signal } from '@angular/core';
import { isRecord, listOf, parseJson } from '@protocol/json';
import { AllOption } from '@app/constants/filters';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { CashAccountChange } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

const ALL: string = AllOption.All;

/** The currency in which the customer has read an account last. */
interface AccountCurrency {
  readonly value: string;
  readonly currency: string;
}

/** Whose money the tabs of the portfolio analysis show, in which currency, and with how many decimals. */
@Injectable()
export class AnalysisHeader {
  private readonly notificationService = inject(NotificationService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  readonly selectedCashAccount = signal(ALL);
  readonly selectedCurrency = signal(this.preferenceService.getPrefAsString(Preferences.PortfolioDefaultCurrency));
  /**
   * With `||`, a stored 0 counts as no choice and gives way to Currency.
   */
  readonly selectedDecimalPlaces = signal<PortfolioDecimalOption>(
    this.preferenceService.getPrefAsInt(Preferences.PortfolioDecimalPlaces) || PortfolioDecimalOption.Currency,
  );

  private readonly keptCurrencies = signal(
    readAccounts(this.preferenceService.getPrefAsString(Preferences.PortfolioCashAccountList)),
  );
  /** Each account keeps a currency of its own, on all devices. */
  readonly cashAccountList = computed((): readonly AccountCurrency[] => {
    const kept = this.keptCurrencies();
    const standard = this.preferenceService.getPrefAsString(Preferences.PortfolioDefaultCurrency);
    const accounts = this.userEntity.live().cashAccountDropDownList();
    // A kept currency wins, then the account's own, then the default one; `||` lets an empty
    // currency fall through too. "ALL" comes first and has no kept entry, so it shows the default.
    return [{ value: ALL, currency: standard }, ...accounts].map(({ value, currency }) => ({
      value,
      currency: kept.get(value) ?? (currency || standard),
    }));
  });

  /** Takes up what was shown last, for a phone that comes back from the details of a holding. */
  resume(): void {
    const takeLatest = (latest: CashAccountChange | null) => {
      if (!latest) return;
      this.selectedCashAccount.set(latest.cashAccount);
      this.selectedCurrency.set(latest.newCurrency);
    };
    // `listen` hands over the latest change during the call itself, so it can be unsubscribed at
    // once; later changes, including those published here, don't come back into the signals.
    this.notificationService.listen(NotificationTypes.CashAccountOrCurrencyChanged, takeLatest).unsubscribe();
  }

  chooseAccount(account: string): void {
    this.selectedCashAccount.set(account);
    // An account that isn't in the list gets an empty currency.
    this.selectedCurrency.set(this.cashAccountList().find(({ value }) => value === account)?.currency ?? '');
    this.publish();
  }

  chooseCurrency(currency: string): void {
    // Read before the signal is set, or listeners would get the new currency as the previous one.
    const before = this.selectedCurrency();
    const account = this.selectedCashAccount();
    this.selectedCurrency.set(currency);
    // A new Map, since a signal compares by identity and wouldn't notice an entry added in place.
    // This has to precede the saving below, which writes the list computed from it.
    if (account !== ALL) this.keptCurrencies.update(kept => new Map([...kept, [account, currency]]));
    this.preferenceService.setStringPref(Preferences.PortfolioCashAccountList, JSON.stringify(this.cashAccountList()));
    this.preferenceService.savePreferences(true);
    this.publish(before);
  }

  /** Saved with the next preferences. */
  chooseDecimals(decimals: PortfolioDecimalOption): void {
    this.selectedDecimalPlaces.set(decimals);
    this.preferenceService.setNumberPref(Preferences.PortfolioDecimalPlaces, decimals);
    this.publish();
  }

  /**
   * The default is evaluated at each call: without an argument, previous and new currency are
   * equal, which tells listeners that the currency wasn't switched by hand.
   */
  publish(prevCurrency = this.selectedCurrency(), isToggleChange = false): void {
    this.notificationService.notify(NotificationTypes.CashAccountOrCurrencyChanged, {
      cashAccount: this.selectedCashAccount(),
      newCurrency: this.selectedCurrency(),
      prevCurrency,
      decimalPlaces: this.selectedDecimalPlaces(),
      isToggleChange,
    });
  }
}

/** Other versions write this preference too. */
function readAccounts(text: string): ReadonlyMap<string, string> {
  // Entries that aren't records, lack a text for either field or belong to "ALL" are dropped; of
  // two for the same account the last one counts.
  const accounts = listOf(parseJson(text)).filter(isRecord);
  return new Map(
    accounts.flatMap(({ value, currency }) =>
      typeof value === 'string' && value !== ALL && typeof currency === 'string' ? [[value, currency]] : [],
    ),
  );
}
