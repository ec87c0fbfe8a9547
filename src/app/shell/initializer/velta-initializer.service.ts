import { DOCUMENT, Injectable, Injector, effect, inject, untracked } from '@angular/core';
import { Meta } from '@angular/platform-browser';
import { Channels } from '@protocol/codes/connections';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { MetaAuthHandlerService } from '@app/core/price/login/meta-auth-handler.service';
import { PriceAuthHandlerService } from '@app/core/price/login/price-auth-handler.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { AuthService } from '@app/core/session/auth.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { withAmountSegments } from '@app/stores/market-data/master-data/amount-segments';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { BaseTradeAuthHandler } from '@app/stores/trading/login/base-trade-auth-handler';
import { TradeAuthHandlerService } from '@app/stores/trading/login/trade-auth-handler.service';
import { TradeRestAuthHandlerService } from '@app/stores/trading/login/trade-rest-auth-handler.service';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';
import { UserState } from '@auth/user-state';
import { InitializerService } from './initializer.service';
import { chooseLook } from './mode-look';
import { RedirectorParameters, SsoParameters } from './partner-login';

const CATEGORY = 'VeltaInitializerService';
const STORE_NAMES = ['apple-itunes-app', 'google-play-app'] as const;

/** Brings the workstation up, starts the logins that partners ask for, and notices when everything is ready. */
@Injectable({ providedIn: 'root' })
export class VeltaInitializerService extends InitializerService {
  tradeAuthHandler: BaseTradeAuthHandler | undefined;

  private readonly authService = inject(AuthService);
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly localizationService = inject(LocalizationService);
  private readonly loggerService = inject(LoggerService);
  private readonly meta = inject(Meta);
  private readonly nativeShellService = inject(NativeShellService);
  private readonly notificationService = inject(NotificationService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly themeService = inject(ThemeService);
  private readonly userState = UserState.getInstance();
  private readonly widgetLibraryService = inject(WidgetLibraryService);

  private readonly priceAuthHandler = inject(PriceAuthHandlerService);
  private readonly metaAuthHandler = inject(MetaAuthHandlerService);

  constructor() {
    super();
    this.listenAppInitializationProcess();
    void this.nativeShellService.changeScreenCaptureRestriction(inject(BUILD_ENVIRONMENT).connectingEnv);
  }

  /** Which connections there are depends on the institution's parameters, so these come first. */
  async initializeCritical(_options?: unknown): Promise<true> {
    chooseLook(this.configService.appMode, this.document.body); // at once: the first page is about to be drawn
    await Promise.all([this.configService.loadInstitutionParams(), this.configService.loadUrls()]);
    const [connections, metaTags, client] = await Promise.all([
      this.configService.getConnectionConfig(),
      this.configService.getConfigVal('metaTags'),
      this.configService.loadClientIP(),
      this.nativeShellService.init(),
    ]);
    this.registerAuthHandlers();
    for (const connection of connections) this.dataService.initConnection(connection);
    if (client) this.userState.clientIP = client.clientIP;
    await this.loadWrapperIDs();
    if (this.deviceInformationService.isMobileDevice) this.nativeShellService.checkAppOnline(false);
    await this.priceMasterDataStore.LoadExchangeMetaStatic();
    this.priceMasterDataStore.entitledMetaTags = withAmountSegments(metaTags?.SYS);
    this.notificationService.notify(NotificationTypes.AppReady, { status: 'ready' });
    if (this.userState.enableFaceLift) void this.widgetLibraryService.init();
    this.chooseStoreLook();
    this.authService.noteApplicationReady();
    return true;
  }

  /** With `isReplaced` when the user has switched between the live and the demo environment. */
  registerTradeAuthHandler(isReplaced = false): void {
    const { tradeRestApiEnabled, isDemoMode } = this.userState;
    const isRest = tradeRestApiEnabled && !isDemoMode;
    this.tradeAuthHandler = this.injector.get<BaseTradeAuthHandler>(
      isRest ? TradeRestAuthHandlerService : TradeAuthHandlerService,
    );
    this.authService.register(Channels.Trade, this.tradeAuthHandler, isReplaced);
  }

  authenticateWithSSO(parameters: SsoParameters): void {
    const { ssoToken, LANG, DRNBToken, RedirectUrl, SuccessTransaction, isEmbeddedMode } = parameters;
    this.userState.isSSO = true;
    this.userState.ssoToken = ssoToken ?? null;
    this.takeLanguage(LANG);
    if (DRNBToken) this.userState.authToken = DRNBToken;
    if (RedirectUrl) this.userState.isUserRedirected = RedirectUrl;
    if (SuccessTransaction) this.userState.isSuccessTransaction = SuccessTransaction;
    if (isEmbeddedMode) this.userState.isEmbeddedMode = isEmbeddedMode.toLowerCase() === 'true';
    this.authService.authenticate({ ssoToken, authToken: DRNBToken });
  }

  authenticateWithCivilID({ CIVILID, INTTYP, LANG, THEME }: RedirectorParameters): void {
    const theme = THEME?.toUpperCase();
    Object.assign(this.userState, { isSSORedirector: true, isSSO: true });
    this.userState.civilID = CIVILID ?? null;
    this.userState.integrationType = INTTYP ?? null;
    this.userState.clientLang = LANG ?? null;
    this.userState.selectedTheme = theme ?? null;
    this.takeLanguage(LANG);
    if (theme && theme in this.themeService.supportedThemes) this.wear(theme);
    this.authService.authenticate({ civilID: CIVILID });
  }

  /** Ready is who is logged in on every channel and has all reference data, in whatever order that came about. */
  override listenAppInitializationProcess(): void {
    effect(() => {
      const { isAuthenticated, isPriceAuthenticated, isMetaAuthenticated } = this.userState;
      const SD = this.priceMasterDataStore.isSystemDataLoaded();
      const TD = this.priceMasterDataStore.isTickerDataLoaded();
      const GMS = this.priceMasterDataStore.isMarketSummaryLoaded();
      untracked(() => {
        this.loggerService.logData(`Trade Auth status: ${isAuthenticated}`, CATEGORY);
        this.loggerService.logData(`Price Auth status: ${isPriceAuthenticated}`, CATEGORY);
        this.loggerService.logData(`Meta Auth status: ${isMetaAuthenticated}`, CATEGORY);
        this.loggerService.logInfo(`Master Data Intilize status: SD-${SD}|TD-${TD}|GMS-${GMS}`, CATEGORY);
        const isReady = [isAuthenticated, isPriceAuthenticated, isMetaAuthenticated, SD, TD, GMS].every(Boolean);
        if (isReady) this.announceReadiness();
      });
    });
  }

  async loadWrapperIDs(): Promise<void> {
    const ids = await this.configService.getConfigVal('smartBannerConfig', 'wrapperIDs');
    if (ids) for (const name of STORE_NAMES) this.setTag(ids, name);
  }

  setTag(ids: Readonly<Record<string, string>>, name: string): void {
    if (ids[name]) this.meta.updateTag({ name, content: `app-id=${ids[name]}` });
  }

  /** What the partner asks for wins over the language that the server knows of the user. */
  private takeLanguage(code: string | undefined): void {
    if (!code || !this.localizationService.isSupported(code)) return;
    this.localizationService.changeLangFromPref(code);
    this.localizationService.overrideServerLanguage = true;
  }

  /** The customer's settings, which come after the login, may name another one. */
  private wear(theme: string): void {
    this.themeService.changeThemeAndUpdatePref(theme);
    this.preferenceService.initialPrefResolveListner().subscribe(() => {
      if (this.userState.selectedTheme === theme) this.themeService.changeThemeAndUpdatePref(theme);
    });
  }

  private registerAuthHandlers(): void {
    this.registerTradeAuthHandler();
    this.authService.register(Channels.Price, this.priceAuthHandler);
    this.authService.register(Channels.PriceMeta, this.metaAuthHandler);
  }

  private announceReadiness(): void {
    this.loggerService.logInfo('Trigerring app readiness', CATEGORY);
    this.userState.getAppInitializeStatus().next({ appInitCompleted: true });
  }

  private chooseStoreLook(): void {
    const { isNativeApp, isTouchDevice } = this.deviceInformationService;
    const hasNewStore = !!this.configService.configObj.institutionParams?.enableStoreFacelift;
    const isShown = this.userState.enableFaceLift || isTouchDevice || isNativeApp;
    if (hasNewStore && isShown) this.userState.enableStoreFacelift = true;
  }
}
