/*
 * Runs the chain state against simulated market data with two expiries of one strike each. It
 * checks that expiry and strategy outlive a closed tab, and that the clicked price column together
 * with a holding decides the side of the order. Each state lives in an injector of its own, while
 * the stores and what was left are shared through the test bed.
 */
import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { OptionStrategyType } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { StrategyHoldings } from '@app/stores/trading/options/strategy-holdings.service';
import { chainFields } from './chain-columns';
import { ChosenOptions } from './chosen-option';
import { OptionChainState } from './option-chain-state';

const { LongCall, LongStraddle, ShortPut } = OptionStrategyType;
const { Buy, BuyToCover, Sell, ShortSell } = OrderSides;
/**
 * In ascending order, since the state takes the first entry as its default.
 */
const EXPIRIES = ['20300215', '20300315'];

describe('The chain of a symbol', () => {
  let injector: EnvironmentInjector;

  beforeEach(() => {
    const price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
    const { OptionChain } = ExchangeFeature;
    const helper = TestBed.inject(PriceHelperService);
    // Every exchange has option chains here and no other feature; without this one the state would
    // report none and ask for nothing.
    vi.spyOn(helper, 'isFeatureEnabledForExchange').mockImplementation((_, feature) => feature === OptionChain);
    // Makes the question that the data below answers: the effect of a first state asks for the
    // chain while it is still awaited.
    open();
    const DATES = EXPIRIES.map(optionDate => ({ optionDate, term: 'M' }));
    const ROWS = EXPIRIES.map((optionDate, place) => {
      // The place of the expiry picks the letter: the first gets B for the call and N for the put,
      // the second C and O.
      const [call, put] = ['BC', 'NO'].map(letters => ({
        exchangeCode: 'OPRA',
        symbolCode: `ACME\\30${letters[place]}15\\100`,
      }));
      return { optionDate, term: 'M', rootSymbol: 'ACME', strikePrice: 100, call, put };
    });
    price.receive({ MT: 47, TKN: 'NSDQ~ACME', STC: 200, DATES, ROWS });
  });

  /** As a tab does that the customer comes back to. */
  function open(hasStrategies = true): OptionChainState {
    // A child injector can be destroyed alone, which ends the effects of one state and leaves the
    // shared services with their contents.
    injector = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['NSDQ', 'ACME']);
    // The state names no underlying until the kind of the symbol is known, so the reference data
    // must be there first.
    stock.setReferenceData({ assetClass: 0 });
    const followed = Object.assign(signal(stock), { isKnown: signal(true) });
    const state = runInInjectionContext(injector, () => new OptionChainState(followed, chainFields, hasStrategies));
    // Effects run only on a tick; before it the chain is not asked for and nothing is stored.
    TestBed.tick();
    return state;
  }

  it('stands on the expiry and the strategy that were chosen when the customer comes back', () => {
    const chain = open();
    expect(chain.selectedDateObj()?.optionDate).toBe(EXPIRIES[0]);
    const later = chain.expiries()[1];
    if (later) chain.onDateSelect(later);
    chain.selectedStrategy.set(LongStraddle);
    // Lets the effect store the new expiry and strategy before the state is destroyed; without it
    // the next one would find the old choice.
    TestBed.tick();
    injector.destroy();
    // Both states find the later expiry, but only the first may take up the straddle. The second
    // has no choice of strategy and falls back to the long call.
    const shown = [open(), open(false)].map(state => [state.selectedDateObj()?.optionDate, state.selectedStrategy()]);
    expect(shown).toEqual([
      [EXPIRIES[1], LongStraddle],
      [EXPIRIES[1], LongCall], // there is no choice by which he could leave the strategy
    ]);
  });

  // The same bid of a call sells when the call is held and buys when it is not. For a written put
  // the ask buys to cover, and the bid writes more.
  it.each([
    ['the bid of a call that is held', LongCall, 'callObject.bestBidPrice', true, Sell],
    ['the ask of a call that is held', LongCall, 'callObject.bestAskPrice', true, Buy],
    ['the bid of any other call', LongCall, 'callObject.bestBidPrice', false, Buy],
    ['the ask of a put that was written', ShortPut, 'putObject.bestAskPrice', true, BuyToCover],
    ['the bid of a put that was written', ShortPut, 'putObject.bestBidPrice', true, ShortSell],
  ])('makes of %s an order that closes or opens', (_, strategy, column, isHeld, orderSide) => {
    vi.spyOn(TestBed.inject(StrategyHoldings), 'isHeld').mockReturnValue(isHeld);
    const chain = open();
    const [row] = chain.tables()[0]?.rowData ?? [];
    // If the row or the order is missing, option is undefined and the match below fails, so no
    // case passes for want of data.
    const option = row && TestBed.inject(ChosenOptions).orderOf(chain.selectedExpiry(), { row, strategy, column });
    expect(option?.optionOrder).toMatchObject({ selectedStrategy: strategy, orderSide });
  });
});
