import { Injectable, inject } from '@angular/core';
import { Channels, Protocols } from '@protocol/codes/connections';
import { ConfigService } from '@app/core/configuration/config.service';

/** Hands a route the address of the trade back end. */
@Injectable({ providedIn: 'root' })
export class TradeConnectionResolver {
  private readonly configService = inject(ConfigService);

  resolve(): Promise<string> {
    return this.configService.getConnectionUrlString(Channels.Trade, Protocols.Http, 'connectionConfig', 'trade');
  }
}
