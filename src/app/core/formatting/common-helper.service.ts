import { Injectable, inject } from '@angular/core';
import { Channels } from '@protocol/codes/connections';
import { FeatureConfig, isFeatureDisabled } from '@app/config/feature-config';
import { RibbonTab } from '@app/config/views/menu-item';
import { ViewId } from '@app/config/views/view-list';
import { UserState } from '@auth/user-state';
import { BuildParams } from '../configuration/app-config';
import { ConfigService } from '../configuration/config.service';
import { ClientDeviceInfo } from '../device/client-device-info';
import { injectTexts } from '../localization/inject-texts';
import { LoggerService } from '../logging/logger.service';
import { isPrivateAddress, primaryPath } from '../navigation/addresses';
import { ViewConfigs } from '../navigation/view-configs.service';
import { WidgetConfig, getSideNavMenuItemList } from '../navigation/view-lookup';
import { CLOCK, LOCATION } from '../platform/browser';
import { PageActions } from '../platform/page-actions.service';
import { encryptEcb } from './aes-ecb';
import { AppVersionRecord, createAppVersionRecord } from './app-version-record';
import { connectionErrorKey } from './connection-error';
import { subMonthsFromDate } from './date-difference';
import { DateTexts } from './date-texts.service';
import * as instrumentType from './instrument-type';
import * as keys from './keys';
import * as longScale from './long-scale';
import * as numberText from './number-text';
import { PasswordHasher } from './password-hasher.service';
import * as values from './values';

const CATEGORY = 'CommonHelperService';
const FIRST_YEAR = 2026;

/**
 * The small things that every screen needs, under one name. The rules stand in files of their own; code without
 * injection reaches the first instance by `getInstance()`, and the page by the global name `helper`.
 */
@Injectable({ providedIn: 'root' })
export class CommonHelperService {
  private static instance: CommonHelperService | undefined;

  private readonly clock = inject(CLOCK);
  private readonly configService = inject(ConfigService);
  private readonly dateTexts = inject(DateTexts);
  private readonly texts = injectTexts();
  private readonly location = inject(LOCATION);
  private readonly loggerService = inject(LoggerService);
  private readonly pageActions = inject(PageActions);
  private readonly passwordHasher = inject(PasswordHasher);
  private readonly userState = UserState.getInstance();
  private readonly viewConfigs = inject(ViewConfigs);

  readonly LABEL_STOP = 1000;
  readonly assetClassArr = instrumentType.assetClassArr;
  readonly tclAssetMappingMap = instrumentType.tclAssetMappingMap;
  readonly _selectedTabIndexMap = new Map<string, number>();

  readonly generateKey = keys.generateKey;
  readonly generateKeyWithPipe = keys.generateKeyWithPipe;
  readonly getLocalizationKeySuffix = keys.getLocalizationKeySuffix;

  readonly formatNumber = numberText.formatNumber;
  readonly roundNumber = numberText.roundNumber;
  readonly formatNumberTrimDecimals = numberText.formatNumberTrimDecimals;
  readonly getNumberOfDecimalPlaces = numberText.getNumberOfDecimalPlaces;
  readonly formatPriceValue = numberText.formatPriceValue;
  readonly formatQtyValue = numberText.formatQtyValue;
  readonly formatPercentageValue = numberText.formatPercentageValue;
  readonly formatCorporateActionsData = numberText.formatCorporateActionsData;
  readonly formatToLongScaleNumber = longScale.formatToLongScaleNumber;
  readonly autoFormatToLongScaleNumber = longScale.autoFormatToLongScaleNumber;

  readonly formatDate = this.dateTexts.formatDate.bind(this.dateTexts);
  readonly getMomentDateFromDateString = this.dateTexts.getMomentDateFromDateString.bind(this.dateTexts);
  readonly formatJSDate = this.dateTexts.formatJSDate.bind(this.dateTexts);
  readonly getStringDate = this.dateTexts.getStringDate.bind(this.dateTexts);
  readonly convertMillisecondsToDate = this.dateTexts.convertMillisecondsToDate.bind(this.dateTexts);
  readonly getDateFromString = this.dateTexts.getDateFromString.bind(this.dateTexts);
  readonly getDaysDiffBetweenTwoDates = this.dateTexts.getDaysDiffBetweenTwoDates.bind(this.dateTexts);
  readonly getYearsAndMonthsDiffBetweenTwoDays = this.dateTexts.getYearsAndMonthsDiffBetweenTwoDays.bind(
    this.dateTexts,
  );
  readonly splitTimeToDays = this.dateTexts.splitTimeToDays.bind(this.dateTexts);

  readonly isNoneEmptyValue = values.isNoneEmptyValue;
  readonly isValidNumberInput = values.isValidNumberInput;
  readonly arabicNumbersToEnglish = values.arabicNumbersToEnglish;
  readonly sortByArrayelement = values.sortByArrayelement;
  readonly compareArrays = values.compareArrays;
  readonly getNearestValue = values.getNearestValue;
  readonly decodeAndFormatUrlOfString = values.decodeText;
  readonly getQueryParamValue = values.getQueryParamValue;
  readonly getMonthLakKey = values.getMonthLakKey;

  readonly getTypeBasedOnTCLLevel = instrumentType.getTypeBasedOnTCLLevel;
  readonly getTclDefinition = instrumentType.getTclDefinition;
  readonly isSpot = instrumentType.isSpot;
  readonly allowNavigation = instrumentType.canShowSymbol;

  readonly subMonthsFromDate = subMonthsFromDate;
  readonly encryptTextAESModeECB = encryptEcb;
  readonly getSideNavMenuItemList = getSideNavMenuItemList;

  constructor() {
    if (CommonHelperService.instance) return;
    CommonHelperService.instance = this;
    Object.assign(globalThis, { helper: this });
  }

  static getInstance(): CommonHelperService {
    if (!this.instance) throw new Error('CommonHelperService has not been created yet');
    return this.instance;
  }

  getWidgetConfig(id: ViewId): WidgetConfig | undefined {
    return this.viewConfigs.getWidgetConfig(id);
  }

  /** The view to open after the login. */
  getDefaultWidget(): ViewId {
    return this.viewConfigs.getDefaultWidget();
  }

  /** The part of an address that menu entries are compared with. */
  getWidgetUrl(address: string): string {
    return primaryPath(address);
  }

  /** The address that a way back leads to; the landscape chart lies beside the page and does not come back. */
  getPlainUrl(address: string, _fromLandscapeChart?: boolean): string {
    return this.getAbsoluteUrl(primaryPath(address));
  }

  /** The address of a view from the root of the application. */
  getAbsoluteUrl(url: string): string {
    return `/${url.replace(/^\/+/, '')}`;
  }

  /** The login may lead to this address. */
  doesRedirectAllowed(address: string): boolean {
    return isPrivateAddress(address, this.location.origin);
  }

  getCustomizationSpecificDesktopMenuItems(tabs: readonly RibbonTab[]): true {
    return this.viewConfigs.getCustomizationSpecificDesktopMenuItems(tabs);
  }

  isFeatureDisabledForCustomisation(feature: FeatureConfig): boolean {
    return isFeatureDisabled(feature, this.userState.customisation);
  }

  hashPassword(password: string): Promise<string> {
    return this.passwordHasher.hash(password);
  }

  /** The same: the browser never hashes on the page's thread. */
  hashPasswordWithWorker(password: string): Promise<string> {
    return this.passwordHasher.hash(password);
  }

  getChannelConnectionErrorMessage(channel: Channels): string {
    return this.userState.fromBackgroundReconnection
      ? `${this.texts.BACKGROUND_CONNECTION_ERROR}(0x00${channel})`
      : this.texts[connectionErrorKey(channel)];
  }

  /** Notes which version of the application the user has logged in with. */
  liveAppVersionDataSender(
    user: { readonly username?: string | null },
    device: ClientDeviceInfo,
    buildParams: BuildParams,
  ): void {
    const record = createAppVersionRecord(user, device, buildParams, {
      loginTime: this.clock.now(),
      institutionId: this.userState.institutionId,
      connectedEnv: this.configService.connectedEnv,
    });
    if (record.username && record.os) this.validateAppVersionRecord(record);
  }

  /** The log server gathers the versions in use. */
  validateAppVersionRecord(record: AppVersionRecord): void {
    this.loggerService.logInfo(`Application version in use: ${JSON.stringify(record)}`, CATEGORY);
  }

  /** The full address of a file that is deployed with the application. */
  getDeploymentUrl(path: string): string {
    return this.configService.getDeploymentUrl() + this.getAbsoluteUrl(path);
  }

  openURLInNewTab(address: string): void {
    this.pageActions.openInNewTab(address);
  }

  getBase64ImageFromURL(path: string): Promise<string> {
    return this.pageActions.readFile(path);
  }

  disableBrowserBackNavigation(): void {
    this.pageActions.holdBackNavigation();
  }

  /** The years for the copyright line. */
  getVersionYearRange(): string {
    const year = new Date(this.clock.now()).getFullYear();
    return year > FIRST_YEAR ? `${FIRST_YEAR} - ${year}` : String(FIRST_YEAR);
  }
}
