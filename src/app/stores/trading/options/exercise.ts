import { OptionType } from '@protocol/codes/options';
import { HoldingEntity } from '../holdings/holding-entity';
import { freeQuantity } from '../holdings/sellable-quantity';
import { Conversion, sumOf, valueAtPrice } from '../money/amounts';

export interface ExercisedTerms {
  readonly optionType: OptionType | number;
  readonly strikePrice: number;
}

/** Neither waiting for their exercise already nor on sale. */
export function freeContracts(holding: HoldingEntity | undefined): number {
  return Math.trunc(freeQuantity(holding));
}

/** Whoever exercises a put delivers shares: how many contracts the free ones cover. */
export function coveredContracts(shares: HoldingEntity | undefined, lotSize: number): number {
  return Math.trunc(freeQuantity(shares) / Math.max(lotSize, 1));
}

/** The money that changes hands at the strike, and what the market takes or pays for the same shares. */
export interface ExerciseValue {
  readonly shares: number;
  readonly amount: number;
  /** Undefined without a price. */
  readonly marketAmount: number | undefined;
  /** By how much the market is better; 0 where it is not. */
  readonly loss: number;
}

export function exerciseValue(
  contracts: number,
  { optionType, strikePrice }: ExercisedTerms,
  sharePrice: number | undefined,
  conversion: Conversion,
): ExerciseValue {
  const amount = valueAtPrice(contracts, strikePrice, conversion);
  const marketAmount = sharePrice === undefined ? undefined : valueAtPrice(contracts, sharePrice, conversion);
  const gain = sumOf([marketAmount ?? amount, -amount]);
  const loss = Math.max(optionType === Number(OptionType.Call) ? -gain : gain, 0);
  return { shares: valueAtPrice(contracts, 1, { unit: conversion.unit ?? 1 }), amount, marketAmount, loss };
}
