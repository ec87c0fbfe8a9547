/*
 * Carries out what a user can pick from a menu: logging out, help, the about page, changing the
 * look, paying through the partner and searching a symbol. The methods mainly decide by device,
 * settings and user state, and leave the work to injected services. Questions go through ask, and
 * nothing further happens unless the answer is yes. Between calls the service remembers two
 * promises, one for the logout question and one for the about dialog, so that repeated presses do
 * not pile up windows.
 */
import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SymbolSearchMode } from '@app/constants/market-screens';
import { ConfigService } from '@app/core/configuration/config.service';
import { DesktopBridgeService } from '@app/core/desktop/desktop-bridge.service';
import { ClientDeviceInfo } from '@app/core/device/client-device-info';
import { DialogMessage } from '@app/core/dialogs/dialog-message';
import { DialogRenderService, OpenWindow } from '@app/core/dialogs/dialog-render.service';
import { WindowSize } from '@app/core/dialogs/window-sizes';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { labelForIntegration } from '@app/core/formatting/text-display';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PartnerLink } from '@app/core/partner-payment/partner-link.service';
import { LOCATION } from '@app/core/platform/browser';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { AuthService } from '@app/core/session/auth.service';
import { TradeSession } from '@app/stores/trading/login/trade-session.service';
import { UserState } from '@auth/user-state';
import { SymbolSearch, SymbolSearchFilters, TakeSymbol } from './symbol-search.service';

const CATEGORY = 'ComponentUtilHelperService';

/** What menus and headers of every frame offer alike. */
@Injectable({ providedIn: 'root' })
export class ComponentUtilHelperService {
  /**
   * Read once when the service is created; the about page shows it.
   */
  readonly appVersion = ClientDeviceInfo.getInstance().deviceClientVersion();

  private readonly authService = inject(AuthService);
  private readonly buildEnvironment = inject(BUILD_ENVIRONMENT);
  private readonly configService = inject(ConfigService);
  private readonly desktopBridgeService = inject(DesktopBridgeService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly localizationService = inject(LocalizationService);
  private readonly texts = injectTexts();
  private readonly location = inject(LOCATION);
  private readonly loggerService = inject(LoggerService);
  private readonly nativeShellService = inject(NativeShellService);
  private readonly navigationService = inject(NavigationService);
  private readonly partnerLink = inject(PartnerLink);
  private readonly preferenceService = inject(PreferenceService);
  private readonly symbolSearch = inject(SymbolSearch);
  private readonly tradeSession = inject(TradeSession);
  /**
   * Taken from the singleton, not from the injector, so changes made to that instance elsewhere
   * are seen here at once.
   */
  private readonly userState = UserState.getInstance();

  /** Open, or about to open. */
  private aboutDialog: Promise<OpenWindow> | undefined;
  /**
   * Set from the press until the question is answered and, after a yes, until signing out has
   * ended.
   */
  private logoutQuestion: Promise<void> | undefined;

  /** A second press while the question is about to open asks nothing more. */
  logoutApplication(): Promise<void> {
    // While a promise is stored, ??= starts nothing new. Clearing it in finally covers yes, no and
    // failure alike; otherwise a failed attempt would block all later ones.
    this.logoutQuestion ??= this.askToLogOut().finally(() => {
      this.logoutQuestion = undefined;
    });
    return this.logoutQuestion;
  }

  /** The institution has written a help for this kind of screen. */
  async hasHelp(isPhone: boolean): Promise<boolean> {
    // Uses the same lookup as openHelp, so what it promises is what openHelp will find.
    return !!(await this.helpAddress(isPhone));
  }

  async openHelp(isPhone: boolean): Promise<void> {
    const address = await this.helpAddress(isPhone);
    // Without an address the call ends normally with a log entry; nothing is thrown to the caller.
    if (!address) this.loggerService.logError('Help URL is not configured properly', CATEGORY);
    else if (this.desktopBridgeService.isDesktopApp()) this.desktopBridgeService.shell.openExternal(address);
    else await this.nativeShellService.openUrlInBrowser(address);
  }

  /** A second call closes the dialog again; on phones it is a view. */
  async openAboutUs(isPhone: boolean, asRoot = false): Promise<void> {
    if (isPhone) {
      const parameters = await this.aboutData();
      if (asRoot) this.navigationService.navigateToRootView(WidgetTypes.AboutUs, parameters);
      else await this.navigationService.navigateToChildView(WidgetTypes.AboutUs, parameters);
    } else if (this.aboutDialog) {
      // The dialog may still be waiting for its data, in which case it is closed as soon as it
      // exists. The field is not cleared here but in openAboutDialog, once the dialog has a
      // result.
      (await this.aboutDialog).close();
    } else {
      // Stored before anything is awaited, so a call that comes in the meantime finds it and
      // closes instead of opening a second dialog.
      this.aboutDialog = this.openAboutDialog();
      // A rejected promise left in the field would make each later call fail on the branch above.
      // The caller still learns of the error from the await that follows.
      this.aboutDialog.catch(() => (this.aboutDialog = undefined)); // the next call tries again
      await this.aboutDialog;
    }
  }

  /** True when the user goes on in the other look: the application is loaded again then. */
  async confirmVersionSwitch(_isLogin = false): Promise<boolean> {
    const { CONFIRMATION, V2_SWITCH_CONFIRM, V3_SWITCH_CONFIRM, PROCEED, BTN_CANCEL } = this.texts;
    // Read before the question is asked, so the text and the mode that is loaded afterwards belong
    // together even if the state changes while the dialog is open.
    const isWorkstation = this.userState.enableFaceLift;
    const isConfirmed = await this.ask({
      title: CONFIRMATION,
      content: isWorkstation ? V2_SWITCH_CONFIRM : V3_SWITCH_CONFIRM,
      btnLabel1: PROCEED,
      btnLabel2: BTN_CANCEL,
    });
    // The workstation look leads to mode 0, the other look to mode 1.
    if (isConfirmed) this.location.assign(this.addressOfMode(isWorkstation ? 0 : 1));
    return isConfirmed;
  }

  /** Offers to link the account with the one at our payment partner. */
  async showPravoSetupSessionDialog(): Promise<void> {
    const { TRADE_WITH_PRAVO, PRAVO_LINK_CONFIRMATION, PROCEED, BTN_CANCEL } = this.texts;
    const message = { title: TRADE_WITH_PRAVO, content: PRAVO_LINK_CONFIRMATION };
    const isConfirmed = await this.ask({ ...message, btnLabel1: PROCEED, btnLabel2: BTN_CANCEL });
    if (isConfirmed) await this.partnerLink.begin();
  }

  /** The institution works with a payment partner. */
  hasPaymentPartner(): boolean {
    // A missing section, a missing entry and an empty url all mean that there is no partner.
    return !!this.configService.configObj.utilityService?.pravo?.url;
  }

  /** Only accounts that are linked can pay through the partner. */
  async initiatePravoPayment(): Promise<void> {
    // An empty id counts as not linked. The call ends after the offer to link, so the payment has
    // to be started again once the account is linked.
    if (!this.preferenceService.getPrefAsString(Preferences.PravoCustomerId)) {
      await this.showPravoSetupSessionDialog();
      return;
    }
    this.dialogRenderService.open(WidgetTypes.Pravo, undefined, 'panel');
  }

  /**
   * `kind` may also be a header's flag that the symbol goes to the watchlist. On phones the search page tells the
   * widget itself, so nothing is called back.
   */
  async onSymbolSearch(
    isPhone: boolean,
    kind?: SymbolSearchMode | boolean,
    filters: SymbolSearchFilters = {},
    takeSymbol?: TakeSymbol,
  ): Promise<void> {
    // The flag true becomes the watchlist mode; false and nothing become undefined.
    const modeOfFlag = kind ? SymbolSearchMode.WatchListSymbolAddition : undefined;
    // A mode is a string and is taken as it is; any other kind goes by the flag.
    const mode = typeof kind === 'string' ? kind : modeOfFlag;
    // On phones the mode is left out as well: the search page receives the filters alone.
    if (isPhone) await this.symbolSearch.openOnPhone(filters);
    else await this.symbolSearch.openDialog(mode, filters, takeSymbol);
  }

  /** To be called with what the search was closed with. */
  onAppSearchChange(
    symbol: SymbolReference | undefined,
    search?: { readonly type?: SymbolSearchMode },
    takeSymbol?: TakeSymbol,
  ): void {
    this.symbolSearch.handOver(symbol, search?.type, takeSymbol);
  }

  /** Brings up to date where the user may trade, on which workspace tabs and widgets depend. */
  isTradeEnableEntitlementsUpdated(): void {
    this.tradeSession.updateTradingRights();
  }

  private async askToLogOut(): Promise<void> {
    const { CONFIRM, LOGOUT, BTN_CANCEL } = this.texts;
    // The text is awaited before the dialog opens. In that gap no window covers the menu yet,
    // which is when a second press can come.
    const message = { title: CONFIRM, content: await this.logoutText(), btnLabel1: LOGOUT, btnLabel2: BTN_CANCEL };
    const size = this.buildEnvironment.enableKVRSave ? 'flyout' : 'message';
    if (await this.ask(message, size)) await this.authService.signOut();
  }

  private async logoutText(): Promise<string> {
    const { LOGOUT_CONFIRM_CONTENT, LOGOUT_OTHER_WINDOWS, KVR_TO_CLIENT_LOGOUT_CONFIRM } = this.texts;
    const { isSSORedirector, integrationType } = this.userState;
    // The partner's wording is looked up for redirected users only, and the lookup may find none
    // for an integration type. Both cases fall through to the common text below.
    const partnerText = isSSORedirector ? labelForIntegration(KVR_TO_CLIENT_LOGOUT_CONFIRM, integrationType) : null;
    const text = partnerText ?? LOGOUT_CONFIRM_CONTENT;
    // The hint about other windows is added to either wording, after a space.
    return (await this.authService.endsOtherPages()) ? `${text} ${LOGOUT_OTHER_WINDOWS}` : text;
  }

  private async helpAddress(isPhone: boolean): Promise<string | undefined> {
    // The variant picks the group of addresses, which are keyed by language code such as 'AR' or
    // 'EN'.
    const addresses = await this.configService.getStringConfigVal('help', this.helpVariant(isPhone));
    // The user's language comes first, then English. Boolean skips empty addresses as well as
    // missing ones: with AR '' and EN 'desktop-en' an Arabic user gets 'desktop-en'. Without any
    // the result is undefined.
    return [this.localizationService.activeLanguageCode, 'EN'].map(code => addresses?.[code]).find(Boolean);
  }

  /**
   * The order of the checks matters: a phone wins over the desktop wrapper, and the wrapper over
   * the look that is set.
   */
  private helpVariant(isPhone: boolean): string {
    if (isPhone) return 'help-mob';
    if (this.desktopBridgeService.isDesktopApp()) return 'help-desktop';
    return this.userState.enableFaceLift ? 'help-v3' : 'help';
  }

  private async openAboutDialog(): Promise<OpenWindow> {
    // The data is awaited as an argument, so the window opens only after the configuration has
    // been read. A failure there rejects before there is any window.
    const dialog = this.dialogRenderService.open(WidgetTypes.AboutUs, await this.aboutData(), 'document');
    // Runs however the dialog was closed, by the user or by a second call, and so makes the next
    // call open a new one.
    void dialog.result.then(() => {
      this.aboutDialog = undefined;
    });
    return dialog;
  }

  /**
   * Used by the phone view and the dialog alike, so both show the same page, version and
   * agreement.
   */
  private async aboutData() {
    // Without a configured agreement the empty object stands in, and serviceAgreement is simply
    // undefined.
    const { arUrl, enUrl } = (await this.configService.getStringConfigVal('serviceAgreement')) ?? {};
    return {
      url: `shared-remote-resources/about-us-${this.localizationService.activeLanguageCode.toLowerCase()}.html`,
      version: this.appVersion,
      serviceAgreement: this.localizationService.isRTL() ? arUrl : enUrl,
    };
  }

  /** A user of a partner logs in again with the partner's token; the page takes it out of the address at once. */
  private addressOfMode(mode: 0 | 1): string {
    const { isSSO, ssoToken } = this.userState;
    const { origin } = this.location;
    // Both the flag and a token are needed for the login address. Encoding keeps characters with a
    // meaning in a query intact: a plus would otherwise be read as a space, so 'a+b=' is sent as
    // 'a%2Bb%3D'.
    return isSSO && ssoToken
      ? `${origin}/login?SSO=${encodeURIComponent(ssoToken)}&mode=${mode}`
      : `${origin}/?mode=${mode}`;
  }

  private ask(message: DialogMessage, size?: WindowSize): Promise<boolean> {
    // Taken at the moment of asking, so a question follows a language that was changed since the
    // last one.
    const { activeLanguageCode } = this.localizationService;
    // The message is copied, not altered. Without a size, undefined is passed on and the choice is
    // left to the dialog service.
    return this.dialogRenderService.ask({ ...message, activeLanguageCode }, size);
  }
}
