import { Injectable, inject } from '@angular/core';
import { HoldingType } from '@protocol/codes/accounts';
import { isSuccess } from '@protocol/codes/connections';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { isHoldingRecord, recordsOf } from '@protocol/trade/record-guards';
import { HoldingRecord } from '@protocol/trade/records';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { SessionEndService } from '@app/core/events/session-end.service';
import { isRefusal } from '@app/core/trade/trade-response';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { isManaged } from '../user/portfolio-lists';
import { TradeUserDataStore } from '../user/trade-user-data-store';

/** Answers that tell what accounts hold. */
export type HoldingAnswerType =
  | typeof InquiryResponseTypes.Portfolio
  | typeof InquiryResponseTypes.FundPortfolio
  | typeof InquiryResponseTypes.InvestmentStrategiesPortfolio
  | typeof InquiryResponseTypes.FixedIncomePortfolio;

/** What an answer tells of some accounts. */
export interface HoldingList {
  /** Funds, strategies and bonds are asked for apart, and may share their accounts with each other. */
  readonly type: HoldingAnswerType;
  /** It names everything of its type that the accounts hold, not only what has changed. */
  readonly isFull: boolean;
  readonly accounts: readonly string[];
  readonly records: readonly HoldingRecord[];
}

/**
 * Sorts what the back end tells of holdings. Its answers mix the accounts: positions of managed portfolios come with the
 * others, too, and their changes only so.
 */
@Injectable({ providedIn: 'root' })
export class HoldingAnswers {
  private readonly responseHandler = inject(TradeStreamingResponseHandler);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  /** The back end says which positions are long and which short, so that there may be both in a symbol. */
  private hasTypes = false;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.hasTypes = false;
    });
  }

  /** Hands over every answer, and says whether it is one: what nobody has asked for is news. */
  register(take: (data: TradeRecord, type: HoldingAnswerType, isAsked: boolean) => void): void {
    for (const type of [
      InquiryResponseTypes.Portfolio,
      InquiryResponseTypes.FundPortfolio,
      InquiryResponseTypes.InvestmentStrategiesPortfolio,
      InquiryResponseTypes.FixedIncomePortfolio,
    ] as const) {
      const answers = { group: TradeMetaGroups.Inquiry, types: [type] };
      this.responseHandler.registerModelUpdater(answers, ({ header, data }) => {
        const isAsked = !!header.clientRequestId;
        // Where nothing is said about it, an answer tells all that was asked for, and news only what has changed.
        const untold = { isFullList: isAsked, ...(isSuccess(header.responseStatus) && { holdingList: [] }) };
        if (!isRefusal(header)) take({ ...untold, ...data }, type, isAsked);
      });
    }
  }

  /** The part about managed portfolios or about all others; nothing for a failed answer. */
  read(data: TradeRecord, type: HoldingAnswerType, managed: boolean): HoldingList | undefined {
    if (!Array.isArray(data['holdingList'])) return undefined;
    const isFull = Boolean(data['isFullList']);
    const told = recordsOf(data['holdingList'], isHoldingRecord);
    this.hasTypes ||= told.some(({ holdingType }) => !!holdingType);
    const mayHaveTurned = !isFull && !this.hasTypes && !managed; // nobody sells managed products short
    const records = told.map(completed).flatMap(record => (mayHaveTurned ? [turned(record), record] : [record]));
    const named = data['securityAccountList'];
    const accounts = Array.isArray(named) ? named.map(String) : this.askedAccounts(type);
    const categories = new Map(records.map(record => [record.securityAccountNumber, record]));
    const isWanted = (account: string) => this.isManagedAccount(account, categories.get(account), type) === managed;
    return {
      type,
      isFull,
      accounts: accounts.filter(isWanted),
      records: records.filter(({ securityAccountNumber }) => isWanted(securityAccountNumber)),
    };
  }

  private askedAccounts(type: HoldingAnswerType): readonly string[] {
    switch (type) {
      case InquiryResponseTypes.Portfolio:
        return this.tradeUserDataStore.getSecurityAccountList();
      case InquiryResponseTypes.FixedIncomePortfolio:
        return this.tradeUserDataStore.getFixedIncomeSecurityAccountList();
      default:
        return this.tradeUserDataStore.getInvestmentSecurityAccountList();
    }
  }

  /** An account that neither the customer's record nor the answer describes is of the kind that was asked for. */
  private isManagedAccount(account: string, record: HoldingRecord | undefined, type: HoldingAnswerType): boolean {
    const portfolio = this.tradeUserDataStore.userEntity.portfolioMap.get(account);
    const described = [portfolio, record].find(entry => entry?.accountCategory !== undefined);
    return described ? isManaged(described) : type !== InquiryResponseTypes.Portfolio;
  }
}

/** Of what a record leaves out there is none (any longer): who has called off a sale may sell again. */
const NONE: Partial<HoldingRecord> = {
  availableQtyForSell: undefined,
  qty: 0,
  buyPending: 0,
  sellPending: 0,
  sellPendingUnits: 0,
  daySellPending: 0,
  netDayHolding: 0,
  pledgedQty: 0,
  tPlusPendingHoldings: 0,
  tPlusOneNetHoldings: 0,
  tPlusOneSellPendings: 0,
  tPlusOnePendingHoldings: 0,
  totalCoveredCallHoldingQty: 0,
  pendingOptionExerciseContracts: 0,
};

/** Tickets look for positions by their type. */
function completed(record: HoldingRecord): HoldingRecord {
  const { qty = 0 } = record;
  const holdingType = [record.holdingType].find(Boolean) ?? (qty < 0 ? HoldingType.Short : HoldingType.Long);
  return { ...NONE, ...record, holdingType };
}

/** What the position was before it has turned from long to short, or back: nothing is left of that. */
function turned(record: HoldingRecord): HoldingRecord {
  const holdingType = record.holdingType === HoldingType.Short ? HoldingType.Long : HoldingType.Short;
  return { ...record, holdingType, qty: 0, investmentAmount: 0 };
}
