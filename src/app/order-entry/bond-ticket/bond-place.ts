import { computed, effect, inject, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { isPurchase } from '@protocol/codes/orders';
import { TradeRequests } from '@protocol/trade/requests';
import { injectTradeLine } from '@app/core/connections/inject-trade-line';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { sumOf } from '@app/stores/trading/money/amounts';
import { AmendedOrders } from '@app/stores/trading/tickets/amended-orders.service';
import { OrderDraft } from '@app/stores/trading/tickets/order-draft';
import { OrderQuestion } from '@app/stores/trading/tickets/order-question';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { BondPosition, WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { CutOffs, portfoliosFor } from './bond-order';

/** For which portfolio a bond is bought, and which of its numbered positions a sale reduces. */
export class BondPlace {
  private readonly amendedOrders = inject(AmendedOrders);
  private readonly hasLine = injectTradeLine();
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);
  private readonly holdingsChanged = toSignal(this.wealthPortfolioDataStore.$wealthDataStoreUpdateNotify, {
    equal: () => false,
  });

  /** From which face amounts on orders are traded in another way; empty until the brokerage has told. */
  readonly cutOffs = signal<CutOffs>({});
  private readonly question = new OrderQuestion(TradeRequests.FixedIncomeCutoffValue, data => {
    this.cutOffs.set(data);
  });

  readonly isUnified = computed(() => this.priceHelperService.isUnifiedFIExchange(this.draft.order.exchangeCode));
  /** Only changed purchases and markets that tell portfolios apart depend on the limits. */
  private readonly isLimited = computed(() => {
    const { isAmendOrder, side } = this.draft.order;
    return !this.isUnified() || (isAmendOrder && isPurchase(side));
  });
  /** A page that was loaded anew learns it later. */
  private readonly isin = computed(() => this.draft.stock.live().isin);
  private readonly ownPortfolios = computed(() =>
    this.tradeHelperService.getTradeEnabledFixedIncomePortfolioListForExchange(this.draft.order.exchangeCode),
  );
  readonly hasAccount = computed(() => this.ownPortfolios().length > 0);
  /** Those that take the face amount. */
  readonly portfolios = computed(() =>
    this.isUnified()
      ? this.ownPortfolios()
      : portfoliosFor(this.ownPortfolios(), this.notional(), this.cutOffs().fiPortfolioCutOff),
  );
  readonly account = computed(() => {
    const numbers = this.portfolios().map(({ securityAccountNumber }) => securityAccountNumber);
    const { isAmendOrder, securityAccountNumber: chosen, side } = this.draft.order;
    if (isAmendOrder || numbers.includes(chosen)) return chosen;
    const byCurrency = this.tradeHelperService.getPortfolioFromSymbolCurrency(this.portfolios(), this.draft.currency);
    const holder = isPurchase(side) ? undefined : numbers.find(number => this.positionsIn(number).length);
    return holder ?? byCurrency?.securityAccountNumber ?? '';
  });

  /** What can be sold there. An order on a position is for that one alone. */
  readonly positions = computed(() => {
    if (!this.isUnified()) return [];
    const { isAmendOrder, positionId } = this.draft.order;
    const held = this.positionsIn(this.account());
    return isAmendOrder ? held.filter(position => position.positionId === positionId) : held;
  });
  readonly position = computed(() => {
    const positions = this.positions();
    const { positionId: chosen } = this.draft.order;
    // Once it is gone, nobody has asked to sell another one.
    if (chosen) return positions.find(({ positionId }) => positionId === chosen);
    return positions.find(({ free }) => free > 0) ?? positions[0];
  });
  /** What an amended sale sells itself is free for it, and what it has sold meanwhile belongs to its face amount. */
  readonly sellable = computed(() => {
    const { free = 0, positions = 0 } = this.position() ?? {};
    if (!this.draft.order.isAmendOrder) return free;
    const sold = this.amendedOrders.filledOf(this.draft.order);
    return sumOf([Math.min(sumOf([free, this.amended(), -sold]), positions), sold]);
  });

  /** `notional`: the face amount that is ordered; `amended`: that of the order as it stands in the market. */
  constructor(
    private readonly draft: OrderDraft,
    private readonly notional: () => number,
    private readonly amended: () => number,
  ) {
    effect(() => {
      const [{ exchangeCode }, { institutionNumber }, isin] = [this.draft.order, this.userEntity, this.isin()];
      if (!this.hasLine() || !this.isLimited() || !isKnownText(isin)) return;
      untracked(() => void this.question.ask(institutionNumber, exchangeCode, isin));
    });
  }

  private positionsIn(account: string): readonly BondPosition[] {
    this.holdingsChanged();
    return this.wealthPortfolioDataStore.getPositionList(this.isin(), account) ?? [];
  }
}
