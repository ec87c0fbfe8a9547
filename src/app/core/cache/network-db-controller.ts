import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { Channels } from '@protocol/codes/connections';
import { LoggerService } from '../logging/logger.service';
import { CLOCK } from '../platform/browser';
import { CacheEntry, CacheRequest } from './cache-request';
import { DbController } from './db-controller';

/** A request to a back end, ready to be sent. */
export interface NetworkRequest {
  readonly channel: Channels;
  readonly data: string;
}

export type SendToWs = (request: NetworkRequest, isAuthentication: boolean) => void;

/** Serves requests by the policy of their category: from the device, from the back end, or from it at a limited rate. */
@Injectable({ providedIn: 'root' })
export class NetworkDbController {
  /** Stored answers that are given in place of the network's. */
  readonly cacheResponseStream = new Subject<unknown>();

  private readonly clock = inject(CLOCK);
  private readonly loggerService = inject(LoggerService);
  private readonly dbController = inject(DbController);
  private readonly lastForwarded = new Map<string, number>();
  private sendToWs: SendToWs | undefined;

  /** The connection manager, which stands above the cache, says how requests leave. */
  connect(sendToWs: SendToWs): void {
    this.sendToWs = sendToWs;
  }

  async get(request: CacheRequest): Promise<CacheEntry | null> {
    switch (request.cachePolicy) {
      case 'NetworkOnly':
        this.forward(request);
        return null;
      case 'RateLimitedOnly':
        if (this.mayForward(request)) this.forward(request);
        return null;
      case 'CacheOrNetwork':
        return this.getFromCacheOrNetwork(request);
    }
  }

  private async getFromCacheOrNetwork(request: CacheRequest): Promise<CacheEntry | null> {
    try {
      const entry = await this.dbController.get(request);
      if (entry) this.cacheResponseStream.next(entry.value);
      else this.forward(request);
      return entry;
    } catch (error) {
      this.forward(request);
      throw error;
    }
  }

  private mayForward(request: CacheRequest): boolean {
    const text = (request.data as NetworkRequest).data;
    const now = this.clock.now();
    const last = this.lastForwarded.get(text);
    if (last !== undefined && now - last <= TimeIntervals.OneSecond) return false;
    this.lastForwarded.set(text, now);
    return true;
  }

  private forward(request: CacheRequest): void {
    const message = `Cache request forwarded to data service for token: ${request.token}`;
    this.loggerService.logDebug(message, 'NetworkDbController');
    this.sendToWs?.(request.data as NetworkRequest, false);
  }
}
