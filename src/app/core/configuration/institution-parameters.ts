/*
 * Carries the institution's settings from the configuration into the session state.
 * `applyConfiguration` runs the two narrower steps and then fills the rest; the narrower ones also
 * serve when only the connection settings change. Missing parameters are written too, mostly as
 * false or empty, so a second run leaves nothing behind from an earlier configuration. Demo mode
 * is read from the session state and not set here, so it must be right beforehand.
 */
import { UserState } from '@auth/user-state';
import { AppConfig, InstitutionParams } from './app-config';
import { TradeMode } from './connection-list';

/** The REST form of the trade side has no demo addresses: there it is configured, but not in force. */
export function tradeModeOf(params: InstitutionParams | undefined, { isDemoMode }: TradeMode): TradeMode {
  // With the parameter on and demo mode on, the result is REST off and demo on, which makes
  // `tradeConnections` pick the demo host.
  return { tradeRestApiEnabled: !!params?.tradeRestApiEnabled && !isDemoMode, isDemoMode };
}

export function applyBackEndModes(userState: UserState, params: InstitutionParams = {}): void {
  userState.tradeRestApiEnabled = tradeModeOf(params, userState).tradeRestApiEnabled;
  // Tells "configured but held back by demo mode" from "not configured", which both leave the flag
  // above false.
  userState.tradeRestApiForceDisabled = !!params.tradeRestApiEnabled && userState.isDemoMode;
  userState.priceRestApiEnabled = !!params.priceRestApiEnabled;
  userState.newProfileServiceEnabled = !!params.newProfileServiceEnabled;
}

export function applyInstitution(userState: UserState, params: InstitutionParams = {}): void {
  userState.institutionId = params.institutionId ?? '';
  userState.institutionCode = params.institutionCode ?? '';
  userState.masterAccount = params.masterAccount ?? '';
}

/** Fills everything of the session state that comes from the configuration. */
export function applyConfiguration(userState: UserState, config: AppConfig): void {
  const params = config.institutionParams ?? {};
  applyBackEndModes(userState, params);
  applyInstitution(userState, params);
  userState.customisation = config.buildParams?.customisation ?? '';
  userState.buildFlavour = config.buildParams?.buildFlavour ?? '';
  userState.baseUrl = config.customisationConfigs?.baseUrl ?? '';
  userState.isKVR = !!params.isKVR;
  userState.isQel = !!params.isQel;
  userState.isSpecialKVRProduct = !!params.isSpecialKVRProduct;
  userState.loadLanguageFromServer = !!params.loadLanguageFromServer;
  userState.blockDuplicationOrders = !!params.blockDuplicationOrders;
  // Only a missing value becomes 3000; a configured 0 stays 0.
  userState.uniqueOrderSkippingTimeout = params.uniqueOrderSkippingTimeout ?? 3000;
  userState.usExchanges = params.usExchanges ?? [];
  userState.fixedIncomeExchangeList = params.fixedIncomeExchangeList ?? [];
  userState.preDefinedWatchListSymbols = params.preDefinedWatchListSymbols ?? '';
  userState.portfolioParams = params.portfolioParams;
}
