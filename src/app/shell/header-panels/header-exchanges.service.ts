/*
 * Supplies the header's markets and keeps the user's pick in two places: a field that lasts until
 * the session ends, and a saved preference. The start code comes from the field, else from the
 * preference, and counts only while the list still holds it. A new pick goes to the field, then to
 * the preferences, and last out as a notification that carries the panel type.
 */
import { Injectable, inject } from '@angular/core';
import { PANEL_EXCHANGE } from '@app/config/panel-exchange';
import { DefaultSelectionMode } from '@app/constants/controls';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ExchangeEntity } from '@app/stores/market-data/quotes/exchange-entity';
import { UserState } from '@auth/user-state';
import { panelTypeOf } from './panel-exchange';

/** The markets that the header offers, and the one that the user looks at. */
@Injectable({ providedIn: 'root' })
export class HeaderExchanges {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly notificationService = inject(NotificationService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly userState = UserState.getInstance();
  /** Since the login. */
  private chosenCode: string | undefined;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      // The service lives as long as the application, so without this the next login would start
      // with the market of the previous user.
      this.chosenCode = undefined;
    });
  }

  list(): readonly ExchangeEntity[] {
    const { nonVirtualExchangeList } = this.userState;
    // The set drops a repeated code, so the panel exchange appears once even if the user's own
    // list has it already.
    const codes = new Set(
      this.userState.isUsEnabled() ? [...nonVirtualExchangeList, PANEL_EXCHANGE] : nonVirtualExchangeList,
    );
    return [...codes].map(code => this.get(code));
  }

  get(exchangeCode: string): ExchangeEntity {
    return this.exchangeDataStore.getOrAddExchange(exchangeCode);
  }

  /** The code with which the header starts; empty when the user has lost that market, or chosen none. */
  preferredCode(): string {
    const code = this.chosenCode ?? this.savedCode();
    return this.list().some(({ exchangeCode }) => exchangeCode === code) ? code : '';
  }

  /**
   * The field is set before the notification, so a listener that asks for the preferred code gets
   * the new one.
   */
  choose({ exchangeCode }: ExchangeEntity): void {
    this.chosenCode = exchangeCode;
    this.preferenceService.setStringPref(Preferences.AppHeaderSelectedExchange, exchangeCode);
    this.preferenceService.savePreferences(false);
    this.notificationService.notify(NotificationTypes.SelectedHeaderTypeChanged, panelTypeOf(exchangeCode));
  }

  private savedCode(): string {
    const mode = this.preferenceService.getPrefAsString(Preferences.topBarIndexDisplaySelection);
    // The preference is read as text, hence the comparison with the mode turned into a string.
    const isLast = mode === String(DefaultSelectionMode.showLastSelected);
    const key = isLast ? Preferences.AppHeaderSelectedExchange : Preferences.AppHeaderDefaultExchange;
    return this.preferenceService.getPrefAsString(key);
  }
}
