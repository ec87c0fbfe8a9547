import { Injectable, inject } from '@angular/core';
import { OptionType } from '@protocol/codes/options';
import { PortfolioRecord } from '@protocol/trade/records';
import { HeldStrategy, StrategyPosition, heldContracts, isOf, strategyPosition } from '../holdings/strategy-position';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { Strikes } from './strategy-legs';

/** Which portfolios trade contracts, and what they hold of a strategy. */
@Injectable({ providedIn: 'root' })
export class StrategyHoldings {
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);

  portfoliosFor(exchangeCode: string): readonly PortfolioRecord[] {
    const trading = this.tradeHelperService.getTradeEnabledPortfolioListForExchange(exchangeCode);
    return trading.filter(({ exchanges }) => (exchanges ?? '').split(',').includes(exchangeCode));
  }

  positionIn(account: string, strategy: HeldStrategy): StrategyPosition {
    const held = heldContracts(this.portfolioDataStore.getHoldingList(account), strategy);
    return strategyPosition(held.map(holding => holding?.live()));
  }

  /** Of a call and a put that are held together, whatever their id looks like. */
  strikesOf(account: string, strategyId: string): Strikes | undefined {
    const held = this.portfolioDataStore.getHoldingList(account).filter(isOf(strategyId));
    const strikeOf = (type: OptionType) => held.find(({ optionType }) => optionType === type)?.stockObject?.strikePrice;
    const [call, put] = [strikeOf(OptionType.Call), strikeOf(OptionType.Put)];
    return call && put ? { [OptionType.Call]: call, [OptionType.Put]: put } : undefined;
  }

  /** One of the portfolios could close it. */
  isHeld(strategy: HeldStrategy): boolean {
    const portfolios = this.portfoliosFor(strategy.contracts[0]?.exchangeCode ?? '');
    return portfolios.some(
      ({ securityAccountNumber: account }) => !!account && this.positionIn(account, strategy).held > 0,
    );
  }
}
