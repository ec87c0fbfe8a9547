import { DOCUMENT, Injectable, inject } from '@angular/core';
import { DomSanitizer, SafeResourceUrl } from '@angular/platform-browser';
import { Protocols } from '@protocol/codes/connections';
import { isObject } from '@protocol/json';
import { AppConfig } from '../configuration/app-config';
import { ConfigService } from '../configuration/config.service';
import { getConnectionUrl, hostList } from '../configuration/connection-address';
import { LoggerService } from '../logging/logger.service';
import { LOCATION } from '../platform/browser';

const EMPTY_FRAME = 'about:blank';
const WEB_ADDRESS = /^https?:\/\//i;

/** Decides what may be shown in a frame. Nothing else hands addresses past the sanitiser. */
@Injectable({ providedIn: 'root' })
export class FrameAddresses {
  private readonly configService = inject(ConfigService);
  private readonly document = inject(DOCUMENT);
  private readonly location = inject(LOCATION);
  private readonly loggerService = inject(LoggerService);
  private readonly sanitizer = inject(DomSanitizer);

  /**
   * The address if the frame may show it, else an empty page. Besides our own pages and those of the configuration that
   * is any secure address which one of our back ends has supplied.
   */
  trustedFrameUrl(address: string, fromBackEnd = false): SafeResourceUrl {
    const url = URL.parse(address, this.document.baseURI);
    const isTrusted = url !== null && this.isTrusted(url, fromBackEnd);
    if (!isTrusted) this.loggerService.logWarning('An address was not shown in a frame', 'FrameAddresses');
    return this.sanitizer.bypassSecurityTrustResourceUrl(isTrusted ? url.href : EMPTY_FRAME);
  }

  /** True for a document of a back end that only a tab of its own can show: the page loads from no host that its settings don't name. */
  needsTab(address: string | undefined): boolean {
    const url = address ? URL.parse(address, this.document.baseURI) : null;
    return url !== null && this.isTrusted(url, true) && !this.isTrusted(url, false);
  }

  private isTrusted({ protocol, origin, hostname }: URL, fromBackEnd: boolean): boolean {
    if (origin === this.location.origin) return true; // also what the application made itself, as "blob:"
    const isLocal = protocol === 'http:' && ['localhost', '127.0.0.1', '[::1]'].includes(hostname);
    if (protocol !== 'https:' && !isLocal) return false;
    return fromBackEnd || originsNamedIn(this.configService.configObj).has(origin);
  }
}

/** Also hosts, which stand there without a scheme. */
function originsNamedIn(configuration: AppConfig): ReadonlySet<string> {
  const hosts = Object.values(configuration.connectionConfig ?? {}).flatMap(hostList);
  const addresses = hosts.map(host => getConnectionUrl(host, true, Protocols.Http, ''));
  return originsIn([configuration, addresses]);
}

/** Every web address that the configuration names, wherever it stands. */
function originsIn(value: unknown, origins = new Set<string>()): ReadonlySet<string> {
  if (typeof value === 'string' && WEB_ADDRESS.test(value)) origins.add(URL.parse(value)?.origin ?? '');
  if (isObject(value)) for (const part of Object.values(value)) originsIn(part, origins);
  return origins;
}
