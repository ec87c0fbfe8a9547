import { PortfolioRecord } from '@protocol/trade/records';
import { Translations } from '@app/core/localization/translations';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { sumOf } from '@app/stores/trading/money/amounts';

/** Which face amounts of a bond can be traded. */
export interface NotionalTerms {
  readonly minInvest: number;
  readonly minIncrement: number;
}

/** The face amount itself where it is possible, else the nearest one that is. */
export function possibleNotional(notional: number, { minInvest, minIncrement }: NotionalTerms): number {
  if (notional < minInvest) return minInvest;
  if (!(minIncrement > 0)) return notional;
  const steps = Math.round(sumOf([notional, -minInvest]) / minIncrement);
  return sumOf([minInvest, steps * minIncrement]);
}

/** From which face amounts on bonds are traded in another way. */
export interface CutOffs {
  /** Up to this one the brokerage trades itself. */
  readonly fiFractionalCutOff?: number;
  /** From this one on its dealers do. */
  readonly fiPortfolioCutOff?: number;
}

export enum FixedIncomeExecutionMode {
  Internal = 'Internal',
  ExecBroker = 'ExecBroker',
  DealerTerminal = 'DealerTerminal',
}

const { Internal, ExecBroker, DealerTerminal } = FixedIncomeExecutionMode;

/** Undefined where the brokerage doesn't tell both limits that it takes to know. */
export function executionMode(notional: number, cutOffs: CutOffs): FixedIncomeExecutionMode | undefined {
  const { fiFractionalCutOff: low, fiPortfolioCutOff: high } = cutOffs;
  if (low !== undefined && notional <= low) return Internal;
  if (high !== undefined && notional >= high) return DealerTerminal;
  return low !== undefined && high !== undefined ? ExecBroker : undefined;
}

/** An order stays where it is traded: why it can't be amended to that face amount. */
export function bandProblem(first: number, next: number, cutOffs: CutOffs, texts: Translations): string | undefined {
  const mode = executionMode(first, cutOffs);
  if (!mode || mode === executionMode(next, cutOffs)) return undefined;
  const text = {
    [Internal]: texts.FI_AMEND_ORDER_VALIDATION_ERROR_1,
    [ExecBroker]: texts.FI_AMEND_ORDER_VALIDATION_ERROR_2,
    [DealerTerminal]: texts.FI_AMEND_ORDER_VALIDATION_ERROR_3,
  }[mode];
  return text
    .replace('|FRAC_CUTOFF|', formatQtyValue(cutOffs.fiFractionalCutOff))
    .replace('|PORTFOLIO_CUTOFF|', formatQtyValue(cutOffs.fiPortfolioCutOff));
}

/** Some markets have portfolios of their own for large amounts: those that are marked with 1. */
export function portfoliosFor<P extends Pick<PortfolioRecord, 'enabledOrderForCutoffValue'>>(
  portfolios: readonly P[],
  notional: number,
  cutOff: number | undefined,
): readonly P[] {
  if (cutOff === undefined) return portfolios;
  const wanted = notional >= cutOff ? 1 : 0;
  return portfolios.filter(({ enabledOrderForCutoffValue }) => enabledOrderForCutoffValue === wanted);
}
