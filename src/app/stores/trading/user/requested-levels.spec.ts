/*
 * Checks that access to TotalView is derived from the received feed levels without raising those
 * of the single exchanges.
 */
import { TestBed } from '@angular/core/testing';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { TOTAL_VIEW } from '@app/config/total-view';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';
import { RequestedLevels } from './requested-levels.service';

const { LevelOne, LevelTwo, Subscribe } = PriceSubscriptionLevels;

it('leaves the exchanges of TotalView the levels that the customer receives', () => {
  const received = { NSDQ: LevelTwo, NYSE: LevelOne, AMEX: LevelOne };
  // An exchange missing from this list would count as NO_LEVEL, whatever level its entity holds.
  UserState.getInstance().exchangeList = Object.keys(received);
  const exchanges = TestBed.inject(ExchangeDataStore);
  for (const [code, priceSubscriptionLevel] of Object.entries(received)) {
    exchanges.getOrAddExchange(code).setValues({ priceSubscriptionLevel });
  }
  const levels = TestBed.inject(RequestedLevels);
  // LevelTwo on NSDQ alone is enough for TotalView to be Subscribe, while NYSE and AMEX stay at
  // LevelOne.
  expect([TOTAL_VIEW, ...Object.keys(received)].map(exchange => levels.levelOf(exchange))).toEqual([
    Subscribe,
    LevelTwo,
    LevelOne,
    LevelOne,
  ]);
});
