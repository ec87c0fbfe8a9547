/*
 * Tells the menus of the frames which entries to offer and carries out what the user picks there.
 * An offer rests on the view loaders, the institution's settings, the device or the user's
 * session. What depends on the loaders alone is fixed when the service is made, while the getters
 * look again at each access. Two signals start as false and are set by answers that come later, so
 * a template that reads them follows by itself. The actions hand over to other services, and for
 * messages and inquiries a phone gets a page of its own where other devices get a window.
 */
import { Injectable, inject, signal } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { ConfigService } from '@app/core/configuration/config.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { ComponentUtilHelperService } from '@app/widget-framework/component-util/component-util-helper.service';
import { Inquiries } from '@app/widget-framework/component-util/inquiries.service';
import { UserState } from '@auth/user-state';
import { ReleaseNotePreviewService } from '../release-notes/release-note-preview.service';

/** What the menus of every frame offer around the user's pages, and whether there is anything behind it. */
@Injectable({ providedIn: 'root' })
export class FrameActions {
  private readonly componentUtilHelperService = inject(ComponentUtilHelperService);
  private readonly configService = inject(ConfigService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly inquiries = inject(Inquiries);
  private readonly instConfigService = inject(InstConfigService);
  private readonly nativeShellService = inject(NativeShellService);
  private readonly navigationService = inject(NavigationService);
  private readonly releaseNotes = inject(ReleaseNotePreviewService);
  private readonly userState = UserState.getInstance();
  private readonly viewLoaders = inject(VIEW_LOADERS);

  /**
   * False until the question put in the constructor has been answered, so the entry is missing at
   * first rather than leading nowhere.
   */
  readonly hasHelp = signal(false);
  /** There are notes on this version, which the user has just been shown and may read again. */
  readonly showNewReleasedFeatures = signal(false);

  /**
   * Only the key is looked up and nothing is loaded: a view counts as present when a loader is
   * registered under its name.
   */
  readonly hasPreferences = 'preferences' in this.viewLoaders;
  readonly hasAdminMessages = WidgetTypes.AdminMessages in this.viewLoaders;
  readonly hasAboutUs = WidgetTypes.AboutUs in this.viewLoaders;

  constructor() {
    // Asked once, since the service is made once for the whole application; the answer is not
    // renewed later.
    void this.componentUtilHelperService.hasHelp(this.isPhone).then(hasHelp => {
      this.hasHelp.set(hasHelp);
    });
  }

  /** Phones and tablets have one frame alone. */
  get canSwitchVersion(): boolean {
    return !this.isPhone && !this.deviceInformationService.isTabletDevice;
  }

  get canSendInquiry(): boolean {
    // Both must hold: with the hiding key on, the result is false even if a loader for the view
    // exists.
    return !this.instConfigService.isOn(InstConfigKey.HideSendInquiry) && WidgetTypes.SendInquiry in this.viewLoaders;
  }

  get marketSwitchLabel(): 'TRADE_IN_EGY_MARKET' | 'TRADE_IN_THE_GLOBAL_MKT' | null {
    // The label depends on the same address as switchApp, so a menu that shows it has somewhere to
    // go. A missing or an empty address gives null.
    if (!this.otherMarketAddress) return null;
    return this.userState.isKVR ? 'TRADE_IN_EGY_MARKET' : 'TRADE_IN_THE_GLOBAL_MKT';
  }

  /** A customer who has come from a partner's page goes back there instead of logging out. */
  get returnToClientButtonText(): string {
    // The two defaults cover a configuration without customisations and customisations without
    // this text; either way the getter gives a string.
    const { returnToClientButtonText = '' } = this.configService.configObj.customisationConfigs ?? {};
    return this.userState.isSSORedirector ? returnToClientButtonText : '';
  }

  private get isPhone(): boolean {
    return this.deviceInformationService.isMobileDevice;
  }

  private get otherMarketAddress(): string | undefined {
    return this.configService.configObj.customisationConfigs?.switchAppConfig?.url;
  }

  openHelp(): void {
    // A call before the answer has come, or after a negative one, does nothing.
    if (this.hasHelp()) void this.componentUtilHelperService.openHelp(this.isPhone);
  }

  openAboutUs(): void {
    void this.componentUtilHelperService.openAboutUs(this.isPhone, true);
  }

  openPreferences(): void {
    this.navigationService.navigateToRootView('preferences');
  }

  async openAdminMessages(): Promise<void> {
    // On a phone the promise lasts until the navigation is done; elsewhere it resolves as soon as
    // the window has been asked for, not when it is closed.
    if (this.isPhone) await this.navigationService.navigateToChildView(WidgetTypes.AdminMessages);
    else this.dialogRenderService.open(WidgetTypes.AdminMessages, { mainTitle: 'ADMIN_MESSAGES' }, 'mail');
  }

  async openInquiry(): Promise<void> {
    if (this.isPhone) await this.navigationService.navigateToChildView(WidgetTypes.SendInquiry);
    else this.inquiries.open();
  }

  async openReleaseNotePreview(): Promise<void> {
    await this.releaseNotes.validateAndShowRNSummary();
  }

  /** Once for each version. */
  async announceReleaseNotes(): Promise<void> {
    const { featureEnabled } = this.configService.configObj.releaseNote ?? {};
    // String lets both true and 'true' pass, while a missing setting becomes 'undefined' and does
    // not. With the feature off, the availability is not even asked for.
    const isDue = String(featureEnabled) === 'true' && (await this.releaseNotes.checkReleaseNoteAvailable());
    // Set before the summary is awaited, so the menu entry does not depend on how long the summary
    // stays open. It also goes back to false when nothing is due.
    this.showNewReleasedFeatures.set(isDue);
    if (isDue) await this.releaseNotes.validateAndShowRNSummary();
  }

  switchApp(): void {
    if (this.otherMarketAddress) void this.nativeShellService.openUrlInBrowser(this.otherMarketAddress);
  }

  switchVersion(): void {
    void this.componentUtilHelperService.confirmVersionSwitch();
  }

  logoutApplication(): void {
    void this.componentUtilHelperService.logoutApplication();
  }
}
