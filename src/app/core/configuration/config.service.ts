import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, ReplaySubject, firstValueFrom } from 'rxjs';
import { Channels, Protocols } from '@protocol/codes/connections';
import { isObject } from '@protocol/json';
import { UserState } from '@auth/user-state';
import { TimeIntervals } from '@app/config/time-intervals';
import { CacheKeys } from '../cache/cache-keys';
import { CacheService } from '../cache/cache.service';
import { LoggerService } from '../logging/logger.service';
import { BUILD_ENVIRONMENT } from '../platform/build-environment';
import { LOCATION } from '../platform/browser';
import { JsonFiles } from '../platform/json-files';
import { signalFields } from '../platform/signal-fields';
import { AppConfig, ConfigPath, ConnectionKey, ValueAt } from './app-config';
import { ClientAddress, ClientAddressLookup } from './client-address-lookup';
import { configFields } from './config-fields';
import { channelUrl, hostList } from './connection-address';
import {
  ConnectionEntry,
  priceConnections,
  readFeedText,
  replaceConnections,
  tradeConnections,
} from './connection-list';
import { Environments } from './environments';
import { applyBackEndModes, applyConfiguration, applyInstitution, tradeModeOf } from './institution-parameters';
import { areVersionsCompatible, withConnectionSettings } from './merge-config';
import { missingSettings } from './missing-settings';
import { parseConfig, readConfig } from './read-config';

const CONFIG_FILE = 'app-config.json';
const CATEGORY = 'ConfigService';
/** This flavour keeps the list that it has whatever the server's copy says. */
const KEEPS_CONNECTIONS = 'Koj';

/** Chooses the copy of `app-config.json` that applies, and answers what it says. */
@Injectable({ providedIn: 'root' })
export class ConfigService extends signalFields(configFields) {
  /** Emits each configuration that has been chosen. */
  readonly config = new ReplaySubject<AppConfig>(1);
  /** True once the configuration has been brought in line with the server's copy. */
  readonly configSynced = new BehaviorSubject(false);

  private readonly environment = inject(BUILD_ENVIRONMENT);
  private readonly location = inject(LOCATION);
  private readonly jsonFiles = inject(JsonFiles);
  private readonly logger = inject(LoggerService);
  private readonly cacheService = inject(CacheService);
  private readonly clientAddressLookup = inject(ClientAddressLookup);
  private readonly userState = UserState.getInstance();
  private shippedConfig: AppConfig = {};

  /** Chooses the configuration at start; false when not even the shipped file can be read. */
  async loadConfig(): Promise<boolean> {
    await this.chooseEnvironment();
    if (!(await this.loadAppConfigFromFile())) return false;
    const shippedAlone = this.connectedEnv === Environments.Dev || !!this.configObj.buildParams?.loadInternalConfig;
    const config = shippedAlone
      ? this.configObj
      : await this.getUpdatedConfigContent((await this.readCachedConfig()) ?? this.configObj);
    this.announce(config);
    if (!shippedAlone) this.configSynced.next(true);
    return true;
  }

  /** What stands at a path of up to three keys, as soon as a configuration has been chosen. */
  async getConfigVal<const Path extends ConfigPath>(...path: Path): Promise<ValueAt<AppConfig, Path> | undefined> {
    await firstValueFrom(this.config);
    return valueAt(this.configObj, path) as ValueAt<AppConfig, Path> | undefined;
  }

  /** The same operation under its older name. */
  getStringConfigVal<const Path extends ConfigPath>(...path: Path): Promise<ValueAt<AppConfig, Path> | undefined> {
    return this.getConfigVal(...path);
  }

  /** A developer setting of this build. */
  getDevConfigVal(...path: string[]): unknown {
    return valueAt(this.environment.devConfig, path);
  }

  /** The full address of a back end, from the first host under the key; empty when there is none. */
  async getConnectionUrlString(
    channel: Channels,
    protocol: Protocols,
    section: 'connectionConfig',
    key: ConnectionKey,
  ): Promise<string> {
    const connectionConfig = await this.getConfigVal(section);
    return firstUrl(connectionConfig?.[key], channel, protocol);
  }

  /** Rebuilds the connections of the trade side. */
  async getConnectionConfig(configuration?: AppConfig): Promise<readonly ConnectionEntry[]> {
    if (!configuration) await firstValueFrom(this.config);
    const { connectionConfig = {} } = configuration ?? this.configObj;
    this.connections = tradeConnections(connectionConfig, this.userState);
    return this.connections;
  }

  /** Takes the price hosts that the login named; without any, the configured ones stay. */
  getPriceConnectionConfig(feedText: string): readonly ConnectionEntry[] {
    const named = readFeedText(feedText);
    const { price, meta, ...others } = this.configObj.connectionConfig ?? {};
    const hosts = named.price.length ? named : { price: hostList(price), meta: hostList(meta) };
    const missing = (['price', 'meta'] as const).filter(key => !hosts[key].length);
    this.missingPriceHosts = missing.map(key => `connectionConfig.${key}`);
    this.tellMissing(this.missingPriceHosts);
    this.configObj = { ...this.configObj, connectionConfig: { ...others, ...hosts } };
    const entries = priceConnections(hosts);
    this.connections = replaceConnections(this.connections, entries);
    return entries;
  }

  /**
   * The target with the connection settings of the server's copy, put in force and kept on the device; false when they
   * lead to no trade connection: then everything stays as it was.
   */
  async updateConnectionSettingsConfig(serverCopy: AppConfig, target = this.configObj): Promise<AppConfig | false> {
    const updated = withConnectionSettings(target, serverCopy);
    const connections = this.connectionsAfter(updated);
    if (!connections.length) return false;
    this.connections = connections;
    applyBackEndModes(this.userState, updated.institutionParams);
    applyInstitution(this.userState, updated.institutionParams);
    await this.store(updated);
    return updated;
  }

  /** Returns to the connection settings of the shipped file. */
  async resetConnectionUrls(): Promise<boolean> {
    if (await this.loadAppConfigFromFile()) {
      applyBackEndModes(this.userState, this.configObj.institutionParams);
      if ((await this.getConnectionConfig(this.configObj)).length) return true;
    }
    throw new Error('CRITICAL: Loading app-config.json from file failed');
  }

  async loadAppConfigFromFile(): Promise<boolean> {
    const config = await this.readFile(CONFIG_FILE);
    if (!config) return false;
    this.shippedConfig = config;
    this.takeUp(config);
    return true;
  }

  /** The base brought in line with the server's copy; the base itself when there is no usable copy. */
  async getUpdatedConfigContent(base: AppConfig): Promise<AppConfig> {
    const serverCopy = await this.getServerAppConfigFileContent().catch(() => null);
    if (!serverCopy) return base;
    const compatible = areVersionsCompatible(base, serverCopy);
    const isProduction = this.connectedEnv === Environments.Prod;
    if (isProduction && compatible === null) return base;
    const updated =
      isProduction && compatible
        ? await this.takeWhole({ ...base, ...serverCopy })
        : await this.updateConnectionSettingsConfig(serverCopy, base);
    if (!updated) this.logger.logError('The configuration of the server has no trade connection', CATEGORY);
    return updated || base;
  }

  /** The copy that the institution publishes; null when it can't be read. */
  async getServerAppConfigFileContent(): Promise<AppConfig | null> {
    const prodUrl = this.shippedConfig.customisationConfigs?.baseUrl;
    if (!prodUrl) {
      this.logger.logError('appConfig.customisationConfigs.baseUrl Not Found', CATEGORY);
      throw new Error('appConfig.customisationConfigs.baseUrl Not Found.');
    }
    // A server that never answers must not keep the customer before an empty page.
    const patience = AbortSignal.timeout(TimeIntervals.FiveSeconds);
    return this.readFile(`${this.getDeploymentUrl({ prodUrl })}/${CONFIG_FILE}`, patience);
  }

  /** Fills the base addresses. */
  async loadUrls(): Promise<void> {
    const hosts = (await this.getConfigVal('connectionConfig')) ?? {};
    const http = (key: ConnectionKey, channel: Channels) => firstUrl(hosts[key], channel, Protocols.Http);
    this.tradeRestApiUrl = http('tradeApi', Channels.TradeRestApi);
    this.backOfficeUrl = http('bo', Channels.BackOfficeApi);
    this.imageUrl = http('image', Channels.ImageApi);
    this.staticMetaUrl = http('staticMeta', Channels.StaticMetaApi);
    this.profileServiceUrl = http('profileService', Channels.ProfileServiceApi);
    this.searchServicesUrl = http('searchServices', Channels.SearchServicesApi);
    this.priceAuthUrl = http('priceAuth', Channels.PriceAuthApi);
    this.advisoryUrl = http('rovoBE', Channels.RovoBE);
    this.lightstreamerUrl = http('lightStreamer', Channels.Default);
    this.redirectUrl = this.configObj.customisationConfigs?.redirectUrl ?? '';
  }

  /** Hands the institution's parameters to the session state; runs again when the user switches to demo and back. */
  async loadInstitutionParams(): Promise<void> {
    await firstValueFrom(this.config);
    applyConfiguration(this.userState, this.configObj);
  }

  /** The client's public address, as the back office sees it; null when it doesn't say so in time. */
  async loadClientIP(): Promise<ClientAddress | null> {
    const backOffice = await this.getConnectionUrlString(
      Channels.BackOfficeApi,
      Protocols.Http,
      'connectionConfig',
      'bo',
    );
    const giveUpMs = this.configObj.institutionParams?.loadIpTimeout;
    return backOffice ? this.clientAddressLookup.look(`${backOffice}/ipcheck`, giveUpMs) : null;
  }

  /**
   * Where the application is deployed, or the given production base seen from there; without a slash at its end. A
   * phone app brings its own pages along, so its deployment is the configured base.
   */
  getDeploymentUrl({ prodUrl }: { readonly prodUrl?: string } = {}): string {
    const isServed = this.location.protocol.startsWith('http');
    const configured = this.shippedConfig.customisationConfigs?.baseUrl ?? '';
    const base = prodUrl ?? (isServed ? this.location.origin : configured);
    return (isServed ? new URL(base, this.location.origin).href : base).replace(/\/+$/, '');
  }

  private async chooseEnvironment(): Promise<void> {
    this.connectedEnv = this.environment.connectingEnv as Environments;
    if (!this.environment.production) return;
    const request = { token: CacheKeys.connectedEnvironment };
    const stored = await this.cacheService.find<string>(request);
    this.connectedEnv = Object.values(Environments).find(name => name === stored) ?? this.connectedEnv;
  }

  private async readCachedConfig(): Promise<AppConfig | null> {
    const request = { token: CacheKeys.configurationObj };
    const text = await this.cacheService.find<string>(request);
    const config = parseConfig(text);
    return config?.buildParams?.compatibleAppVersion === this.environment.appVersion ? config : null;
  }

  private async readFile(address: string, signal?: AbortSignal): Promise<AppConfig | null> {
    const content = await this.jsonFiles.read(address, signal).catch(() => null);
    const config = readConfig(content, (path, fault) => {
      if (fault === 'unknown') this.logger.logWarning(`${CONFIG_FILE}: ${path} is unknown`, CATEGORY);
      else this.logger.logError(`${CONFIG_FILE}: ${path} is of the wrong kind and left out`, CATEGORY);
    });
    if (!config) this.logger.logError('Failed loading app-config.json. Reloading the application', CATEGORY);
    return config;
  }

  private async takeWhole(merged: AppConfig): Promise<AppConfig | false> {
    if (!this.connectionsAfter(merged).length) return false;
    await this.store(merged);
    return merged;
  }

  private connectionsAfter(config: AppConfig): readonly ConnectionEntry[] {
    const { connections: current } = this;
    if (config.buildParams?.buildFlavour === KEEPS_CONNECTIONS && current.length) return current;
    const mode = tradeModeOf(config.institutionParams, this.userState);
    const connections = tradeConnections(config.connectionConfig ?? {}, mode);
    return connections.some(({ channel, urls }) => channel === Channels.Trade && urls.length) ? connections : [];
  }

  private async store(config: AppConfig): Promise<void> {
    await this.cacheService.put({ token: CacheKeys.configurationObj, data: JSON.stringify(config) });
  }

  private announce(config: AppConfig): void {
    this.takeUp(config);
    this.logger.loggerURL = config.logManager?.url ?? '';
    this.logger.serverLogEnabled = !!config.logManager?.featureEnabled;
    this.tellMissing(missingSettings(config));
    this.config.next(config);
  }

  private tellMissing(paths: readonly string[]): void {
    for (const path of paths) this.logger.logError(`${CONFIG_FILE}: ${path} is needed and missing`, CATEGORY);
  }

  private takeUp(config: AppConfig): void {
    this.configObj = config;
    this.ignoreLanSet = new Set(config.ignoreLanguages ?? []);
  }
}

function firstUrl(hosts: string | readonly string[] | undefined, channel: Channels, protocol: Protocols): string {
  const [host] = hostList(hosts);
  return host === undefined ? '' : channelUrl(host, channel, protocol);
}

function valueAt(record: object, path: readonly (string | undefined)[]): unknown {
  let value: unknown = record;
  for (const key of path) {
    if (key === undefined) return value;
    value = isObject(value) ? value[key] : undefined;
  }
  return value;
}
