import { Injectable, inject, signal } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { CashTransferDeclarationType } from '@protocol/codes/cash';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { CustomInquiryResponseTypes, FinanceResponseTypes } from '@protocol/trade/response-types';
import { SessionEndService } from '@app/core/events/session-end.service';
import { TradeResponse } from '@app/core/trade/trade-response';
import { BaseTradeDataStore } from '../base-trade-data-store';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';

/** What the institution asks of transfers between cash accounts. */
export interface CashTransferConfig {
  readonly purposeOfTransfer?: readonly string[];
  readonly clientApprovalRequired?: number;
  readonly declarationType?: CashTransferDeclarationType;
  readonly otpRequiredStatus?: number;
  /** Address of the terms and conditions. */
  readonly tcUrl?: string;
}

/** Keeps what the back end answers to requests for moving cash. */
@Injectable({ providedIn: 'root' })
export class TradeRequestDataStore extends BaseTradeDataStore {
  private readonly cashTransferConfig = signal<CashTransferConfig>({});
  private readonly dataLoaded = new Subject<TradeResponse>();

  constructor() {
    super();
    const handler = inject(TradeStreamingResponseHandler);
    const transfers = { group: TradeMetaGroups.Finance, types: [FinanceResponseTypes.CashTransfer] };
    handler.registerModelUpdater(transfers, response => {
      this.dataLoaded.next(response);
    });
    const configurations = {
      group: TradeMetaGroups.CustomInquiry,
      types: [CustomInquiryResponseTypes.InstitutionConfigurations],
    };
    handler.registerModelUpdater(configurations, response => {
      this.updateCashTransferConfig(response.data);
    });
    inject(SessionEndService).onEnd(() => {
      this.resetDataStores(true);
    });
  }

  /** Empty until the answer has arrived. */
  get cashTransferConfigObj(): CashTransferConfig {
    return this.cashTransferConfig();
  }

  /** The answer to each transfer, also to one that could not be sent. */
  getDataLoadedObserver(): Observable<TradeResponse> {
    return this.dataLoaded;
  }

  override resetDataStores(hard?: boolean): void {
    if (hard) this.cashTransferConfig.set({});
  }

  /** A failed answer holds nothing. */
  private updateCashTransferConfig(data: TradeRecord): void {
    if (Object.keys(data).length) this.cashTransferConfig.set(data);
  }
}
