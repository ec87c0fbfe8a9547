/** What the institution sets for all of its customers. */
export interface InstitutionalData {
  readonly currency?: string;
  readonly assetClassList?: readonly InstitutionAssetClass[];
  /** Shown where the store sells nothing at the moment. */
  readonly storeDisableError?: string;
  /** Telephone number of the dealing room. */
  readonly DDPhoneNo?: string;
  readonly disclaimerEnable?: number;
  /** 1 allows to sell short and to buy to cover. */
  readonly enableShortSell?: number;
  /** Milliseconds. */
  readonly emailVerifyTimeout?: number;
  /** Milliseconds. */
  readonly mobileVerifyTimeout?: number;
  readonly shariaIconTooltip?: string;
  readonly corporateActionsDisclaimerText?: string;
  readonly treasuryTermsCondition?: string;
  readonly restrictCurrConventionOvernightMargin?: number;
  readonly restrictCurrConventionDayMargin?: number;
  readonly knetMobileValidation?: number;
  readonly exchangeFixedBlockDisclaimer?: string;
  readonly exchangeFixedBlockLimits?: readonly FixedBlockLimitRecord[];
  readonly fractionalConfirmationMessage?: string;
}

/** `visibility` above 0: the institution offers such products. */
export interface InstitutionAssetClass {
  readonly tcl1?: number;
  readonly tcl2?: number;
  readonly tcl3?: number;
  readonly assetClass?: number;
  readonly visibility?: number;
}

export interface FixedBlockLimitRecord {
  readonly exchange: string;
  readonly fixedBlockLimit: number;
}

/** A treasury bill on offer. */
export interface TreasurySymbolRecord {
  readonly exchange: string;
  readonly symbol: string;
  readonly maturity?: number;
  readonly annualInterest?: number;
  readonly faceValue?: number;
  readonly minAmount?: number;
  readonly increment?: number;
}
