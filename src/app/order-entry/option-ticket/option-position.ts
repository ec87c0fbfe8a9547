import { computed, inject } from '@angular/core';
import { HoldingType } from '@protocol/codes/accounts';
import { OptionStrategyType } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { generateKey } from '@app/core/formatting/keys';
import { freeQuantity } from '@app/stores/trading/holdings/sellable-quantity';
import { StrategyHoldings } from '@app/stores/trading/options/strategy-holdings.service';
import { StrategyPosition, strategyPosition } from '@app/stores/trading/holdings/strategy-position';
import { closingSideOf, getOptionOrderConfig } from '@app/stores/trading/options/strategy-terms';
import { sumOf, toNumber, valueAtPrice } from '@app/stores/trading/money/amounts';
import { OptionOrderValidationMode } from '@app/stores/trading/orders/option-order-entity';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { OptionDraft } from './option-draft';

const { CoveredCall, LongCall, LongPut, ShortPut } = OptionStrategyType;

/** Whoever has written a contract can't buy it as a new one. */
const writtenAs: Readonly<Partial<Record<OptionStrategyType, OptionStrategyType>>> = {
  [LongCall]: CoveredCall,
  [LongPut]: ShortPut,
};

/** For which portfolio the order is, and what that holds of its contracts and of the shares behind them. */
export class OptionPosition {
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly strategyHoldings = inject(StrategyHoldings);
  private readonly tradeHelperService = inject(TradeHelperService);

  readonly portfolios = computed(() => this.strategyHoldings.portfoliosFor(this.draft.order.exchangeCode));
  /** The chosen one; else the one that holds what is to be closed, or that pays in the money of the contract. */
  readonly account = computed(() => {
    const { order, contract } = this.draft;
    const numbers = this.portfolios().map(({ securityAccountNumber }) => securityAccountNumber);
    if (order.isAmendOrder || numbers.includes(order.securityAccountNumber)) return order.securityAccountNumber;
    const isClosing = !!order.selectedStrategy && order.side === closingSideOf(order.selectedStrategy);
    const holder = isClosing ? numbers.find(number => this.positionIn(number, order.selectedStrategy).held) : undefined;
    const byCurrency = this.tradeHelperService.getPortfolioFromSymbolCurrency(
      this.portfolios(),
      contract?.live().currency ?? '',
    );
    return holder ?? byCurrency?.securityAccountNumber ?? '';
  });
  readonly held = computed(() => this.positionIn(this.account(), this.draft.order.selectedStrategy).held);
  readonly sides = computed(() => {
    const { selectedStrategy: strategy, side, isAmendOrder } = this.draft.order;
    if (!strategy) return { sideList: [], defside: undefined };
    if (isAmendOrder && side) return { sideList: [side], defside: side };
    return getOptionOrderConfig(strategy, this.held() > 0, side);
  });
  /** Undefined: the one that was asked for isn't possible. */
  readonly side = computed(() => this.sides().defside);
  readonly isClosing = computed(() => {
    const { selectedStrategy: strategy } = this.draft.order;
    return !!strategy && this.side() === closingSideOf(strategy);
  });
  /** What can still be closed; what an amended order closes already counts as free. */
  readonly free = computed(() =>
    sumOf([this.positionIn(this.account(), this.draft.order.selectedStrategy).free, this.ownQuantity()]),
  );
  /** Shares that can cover calls. */
  readonly freeShares = computed(() => {
    const { exchangeCode = '', symbolCode = '' } = this.draft.underlying() ?? {};
    const key = generateKey(exchangeCode, symbolCode, HoldingType.Long);
    const holding = this.portfolioDataStore.getHoldingEntity(this.account(), key);
    const covering = valueAtPrice(this.ownQuantity(), 1, { unit: this.draft.contracts()[0]?.lotSize });
    return sumOf([freeQuantity(holding?.live()), covering]);
  });
  /** He has written the contract that he wants to buy. */
  readonly isWritten = computed(() => {
    const { selectedStrategy: strategy } = this.draft.order;
    const written = strategy && writtenAs[strategy];
    return !!written && this.side() === OrderSides.Buy && this.positionIn(this.account(), written).held > 0;
  });

  constructor(private readonly draft: OptionDraft) {}

  validationModeFor(shares: number): OptionOrderValidationMode {
    const { Default, SingleLegValidation, CoveredCallValidation } = OptionOrderValidationMode;
    if (this.isWritten()) return SingleLegValidation;
    const isCovered = this.draft.order.selectedStrategy === CoveredCall && this.side() === OrderSides.ShortSell;
    return isCovered && this.freeShares() < shares ? CoveredCallValidation : Default;
  }

  private positionIn(account: string, strategy: OptionStrategyType | undefined): StrategyPosition {
    if (!account || !strategy) return strategyPosition([]);
    const { heldId: ownId } = this.draft;
    const contracts = this.draft.contracts();
    return this.strategyHoldings.positionIn(account, { strategy, contracts, ownId });
  }

  /** Of an order that stands in the market, and is to be changed: what was filled of it still counts in its quantity. */
  private ownQuantity(): number {
    return toNumber(this.draft.amended?.orderQuantity);
  }
}
