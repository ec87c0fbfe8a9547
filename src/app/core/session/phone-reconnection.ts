import { Subscription, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserState } from '@auth/user-state';
import { Channels } from '@protocol/codes/connections';
import { DataService } from '../connections/data.service';
import { LoggerService } from '../logging/logger.service';

const CATEGORY = 'AuthService';
const MOST_CHECKS = 3;
const PRICE_CHANNELS = [Channels.Price, Channels.PriceMeta] as const;

/** What a phone app does when it is in front again. */
export interface ReconnectionSteps {
  /** Resumes the trade session; false when there is no handler for it. */
  resumeTrade(): boolean;
  authenticate(channels: readonly Channels[]): void;
  /** Logs in anew on every channel. */
  reconnect(): void;
}

/** Takes up the connections again after the phone app was in the background, and checks that all of them are back. */
export class PhoneReconnection {
  /** Checks that have failed so far. */
  reconnectAttempts = 0;

  private readonly userState = UserState.getInstance();
  private nextCheck = Subscription.EMPTY;

  constructor(
    private readonly dataService: DataService,
    private readonly loggerService: LoggerService,
    private readonly steps: ReconnectionSteps,
  ) {}

  /** The socket form. */
  resume(): void {
    this.userState.fromBackgroundReconnection = true;
    if (this.steps.resumeTrade()) {
      this.dataService.unsubscribeWsConnections(PRICE_CHANNELS);
      this.steps.authenticate(PRICE_CHANNELS);
    } else {
      this.dataService.unsubscribeWsConnections([Channels.Trade, ...PRICE_CHANNELS], true);
      this.steps.reconnect();
    }
    this.checkAfter(TimeIntervals.FiveSeconds, 'optimized reconnection');
  }

  /** The REST form: its session lives in tokens, so every socket is opened anew. */
  resumeRest(): void {
    this.userState.fromBackgroundReconnection = true;
    this.dataService.unsubscribeWsConnections([Channels.Trade, ...PRICE_CHANNELS]);
    this.steps.resumeTrade();
    this.steps.authenticate(PRICE_CHANNELS);
    this.checkAfter(TimeIntervals.FiveSeconds, 'rest api reconnection');
  }

  stop(): void {
    this.nextCheck.unsubscribe();
    this.reconnectAttempts = 0;
  }

  private checkAfter(delayMs: number, kind: 'optimized reconnection' | 'rest api reconnection'): void {
    this.nextCheck.unsubscribe();
    this.nextCheck = timer(delayMs).subscribe(() => {
      this.log(`Checking connection status after ${kind}`);
      if (this.isConnected()) {
        this.log(`All connections connected using ${kind}`);
        this.finish(false);
      } else if (++this.reconnectAttempts < MOST_CHECKS) {
        this.log('Atleast one connection is not connected yet. Checking again in 3 Seconds.');
        this.checkAfter(TimeIntervals.ThreeSeconds, kind);
      } else {
        this.startAnew();
      }
    });
  }

  private isConnected(): boolean {
    return this.userState.tradeRestApiEnabled
      ? this.dataService.checkAllConnectionsConnectedState(false, true)
      : this.dataService.checkAllConnectionsConnectedState();
  }

  private startAnew(): void {
    this.finish(true);
    if (!this.userState.tradeRestApiEnabled) {
      this.dataService.unsubscribeWsConnections([Channels.Trade, ...PRICE_CHANNELS], true);
    }
    this.steps.reconnect();
  }

  private finish(isNativeReconnection: boolean): void {
    this.reconnectAttempts = 0;
    this.userState.isNativeReconnection = isNativeReconnection;
    this.userState.fromBackgroundReconnection = isNativeReconnection;
    this.userState.appBackgroundedTime = 0;
  }

  private log(message: string): void {
    this.loggerService.logInfo(message, CATEGORY);
  }
}
