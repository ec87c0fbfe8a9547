import { Injectable, inject } from '@angular/core';
import { OptionStrategyType, hasTwoLegs, strategyId, strategyTerms } from '@protocol/codes/options';
import { OrderSides, isSale } from '@protocol/codes/orders';
import { ActiveSymbol } from '@app/core/navigation/centralized-config-data.service';
import { FoundContract, findContract } from '@app/stores/market-data/options/find-contract';
import { OptionExpiryData } from '@app/stores/market-data/options/option-chain';
import { OptionChainRowEntity } from '@app/stores/market-data/quotes/option-chain-row-entity';
import { OptionTicketOrder } from '@app/stores/trading/options/option-ticket-data';
import { contractsIn } from '@app/stores/trading/options/strategy-legs';
import { StrategyHoldings } from '@app/stores/trading/options/strategy-holdings.service';
import { closingSideOf, openingSide } from '@app/stores/trading/options/strategy-terms';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { ChosenRow } from './contract-menu';

/** What a ticket opens with. */
export interface ChosenOption {
  readonly contract: FoundContract;
  readonly optionOrder: OptionTicketOrder;
}

/** Where calls and puts stand side by side, the side that was clicked decides; the strikes between them belong to neither. */
export function strategyOfCell(chosen: OptionStrategyType, column: string): OptionStrategyType | undefined {
  if (hasTwoLegs(chosen) || strategyTerms[chosen].isWritten) return chosen;
  if (column === 'callObject.strikePrice') return undefined;
  return column.startsWith('callObject') ? OptionStrategyType.LongCall : OptionStrategyType.LongPut;
}

/** The keys of the frame order the strategy, not the share behind it. */
export function activeSymbolOf({ row, strategy }: ChosenRow): ActiveSymbol | undefined {
  const [contract] = contractsIn(row, strategy);
  if (!contract) return undefined;
  const { exchangeCode, symbolCode } = contract;
  const ordered = { exchangeCode, symbolCode, optionStrategy: strategy, strategyId: idOf(row, strategy) };
  return { exchangeCode, symbolCode, row: new OptionOrderEntity(ordered) };
}

/** Of contracts that are ordered together: it names their strikes. */
function idOf(row: OptionChainRowEntity, strategy: OptionStrategyType): string | undefined {
  const codes = contractsIn(row, strategy).map(({ symbolCode }) => symbolCode);
  return hasTwoLegs(strategy) ? strategyId(strategy, row.baseObject.symbolCode, codes) : undefined;
}

/** Makes an order of what was pressed in a table. */
@Injectable({ providedIn: 'root' })
export class ChosenOptions {
  private readonly strategyHoldings = inject(StrategyHoldings);

  orderOf(expiry: OptionExpiryData | undefined, chosen: ChosenRow): ChosenOption | undefined {
    const { row, strategy } = chosen;
    const [first] = contractsIn(row, strategy);
    const contract = expiry && first && findContract(expiry, first);
    const place = { selectedStrategy: strategy, strategyId: idOf(row, strategy) };
    const optionOrder = { ...place, orderSide: this.sideOf(chosen) };
    return contract && { contract, optionOrder };
  }

  /** Who presses the price at which what he holds is closed wants to close it; all else opens more. */
  private sideOf({ row, strategy, column }: ChosenRow): OrderSides {
    const closingSide = closingSideOf(strategy);
    const isClosingPrice = column.endsWith(isSale(closingSide) ? '.bestBidPrice' : '.bestAskPrice');
    const held = { strategy, contracts: contractsIn(row, strategy) };
    return isClosingPrice && this.strategyHoldings.isHeld(held) ? closingSide : openingSide(strategy);
  }
}
