/** A rule of one exchange, of several (comma list) or of all ("*"). */
export interface TradingRuleRecord {
  readonly exchange: string;
  readonly ruleId: string;
  /** Missing for an empty one. */
  readonly condition?: string;
}

export interface ExchangeConfigRecord {
  readonly exchange: string;
  readonly configInfoList?: readonly ExchangeRuleRecord[];
  readonly tradeSessionInfoList?: readonly TradeSessionRecord[];
  readonly allowedSessions?: string;
  readonly flagToolTip?: readonly FlagToolTipRecord[];
  readonly enableOvernightSession?: number;
  readonly enableKVRManagedGTCGTD?: number;
}

/** `fieldType` is a key of `TradingRuleTypes`. */
export interface ExchangeRuleRecord {
  readonly fieldType: string;
  readonly value: string;
}

export interface TradeSessionRecord {
  readonly session: string;
  readonly description?: string;
}

export interface FlagToolTipRecord {
  readonly flagId: string;
  readonly responseText?: string;
}

export interface BankRecord {
  readonly bankName?: string;
  readonly bankCode: string;
  readonly bankAccountList?: readonly BankAccountRecord[];
  readonly bankAccount?: readonly BankAccountRecord[];
}

export interface BankAccountRecord {
  readonly bankAccNum: string;
  readonly currency?: string;
}

export interface CodeRecord {
  readonly code: string;
  readonly description?: string;
}
