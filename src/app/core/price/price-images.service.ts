import { Injectable, inject } from '@angular/core';
import { Channels, Protocols } from '@protocol/codes/connections';
import { ImageSize } from '@protocol/codes/market-data';
import { PriceAuthFields } from '@protocol/price/login';
import { UserState } from '@auth/user-state';
import { ConfigService } from '../configuration/config.service';
import { channelUrl, hostList } from '../configuration/connection-address';
import { LocalizationService } from '../localization/localization.service';

/** Completes the addresses of pictures that the price back end names. */
@Injectable({ providedIn: 'root' })
export class PriceImages {
  private readonly configService = inject(ConfigService);
  private readonly localizationService = inject(LocalizationService);
  private readonly userState = UserState.getInstance();

  /**
   * The address of the picture in a size. The price back end shows its pictures to sessions only, also where they have a
   * server of their own, and nobody else may learn the session's id: an address on any other host stays as it is, and
   * must be secure. Empty when there is none.
   */
  getImageAddress(address: string, size = ImageSize.Medium): string {
    const url = URL.parse(address);
    if (!url) return '';
    if (!this.isPriceServer(url)) return url.protocol === 'https:' ? address : '';
    const language = this.localizationService.activeLanguageCode;
    const session = `${PriceAuthFields.UserSession}=${this.userState.metaSession}`;
    return `${address}&LANG=${language}&${session}&SIZE=${size}`;
  }

  private isPriceServer({ origin }: URL): boolean {
    const { image, meta, price } = this.configService.configObj.connectionConfig ?? {};
    const hosts = [image, meta, price].flatMap(hostList);
    return hosts.some(host => URL.parse(channelUrl(host, Channels.PriceMeta, Protocols.Http))?.origin === origin);
  }
}
