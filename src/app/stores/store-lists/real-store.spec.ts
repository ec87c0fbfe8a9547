/*
 * Logs a client in and checks that the product list, the profiles, the comparison of the overview
 * and the user's holdings tell the same figures. The list is the yardstick: its values are put
 * under the field names of the other sources and compared batch by batch. The holdings come last,
 * by their return only.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { TradeRequests } from '@protocol/trade/requests';
import { symbolKey } from '@protocol/price/symbol-key';
import { StoreOverviewDataKind } from '@app/constants/investment-store';
import { useHeadlessClient } from '../../../testing/headless-client';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { StoreMasterDataStore } from './store-master-data-store';
import { StoreWatchListDataStore } from './store-watch-list-data-store';
import { StoreWatchListEntity } from './store-watch-list-entity';

/** Machines are shared. */
const PATIENCE_MS = 60_000;
/** The brokerage answers a hundred questions a second, and refuses the others. */
const AT_ONCE = 40;
const SECOND_MS = 1000;

describe('The products of the investment store', () => {
  const { client } = useHeadlessClient();

  it(
    'have the same return, risk, price and smallest investment wherever they stand',
    { timeout: 120_000 },
    async () => {
      await client.logIn('sara');
      const products = await listed();
      expect(products).toHaveLength(145);
      // With 145 products the batches start at 0, 40, 80 and 120, the last one holding 25.
      // Awaiting each batch holds back the questions of the next until this one agrees.
      for (let first = 0; first < products.length; first += AT_ONCE)
        await compare(products.slice(first, first + AT_ONCE));

      await TestBed.inject(TradeInquiries).ask(TradeRequests.WealthGrowthChartData);
      const held = TestBed.inject(WealthPortfolioDataStore).allRiskReturnData.flatMap(record => {
        const product = products.find(({ symbol }) => symbol === record.symbolCode);
        return product ? [[record.return, product.return1Y]] : [];
      });
      // Without this the loop below would pass even if no holding were found in the list.
      expect(held.length).toBeGreaterThan(3);
      for (const [own, told] of held) expect(own).toBe(told);
    },
  );
});

async function listed(): Promise<readonly StoreWatchListEntity[]> {
  const lists = TestBed.inject(StoreWatchListDataStore);
  // Listens before the request goes out, so that the answer can't slip by.
  const answer = firstValueFrom(lists.$dataLoadedObserver);
  lists.sendWatchlistRequest(200, 0, '0', '_return1Y', '', '0');
  return (await answer).stockEntitylist;
}

/** What was refused is asked for again. */
async function compare(products: readonly StoreWatchListEntity[]): Promise<void> {
  const profiles = TestBed.inject(StoreProfileDataStore);
  const overview = TestBed.inject(StoreMasterDataStore);
  // The list gives the return as a fraction, while percentageChange1Year is a percentage with two
  // decimals: 0.12346 becomes 12.35. A missing return turns into NaN, which matches no real
  // figure.
  const told = products.map(({ exchange, symbol, return1Y = NaN, riskClass, price, minInvest }) => ({
    exchangeCode: exchange,
    symbolCode: symbol,
    lastTradePrice: price,
    riskClass,
    minInvest,
    return: return1Y,
    percentageChange1Year: Number((return1Y * 100).toFixed(2)),
  }));
  // A failed expect throws, and waitFor then runs the whole block again a second later, until 60
  // seconds are over.
  await vi.waitFor(
    () => {
      const others = told.map(({ exchangeCode, symbolCode }) => {
        overview.requestOverviewData(StoreOverviewDataKind.SymbolData, symbolKey(exchangeCode, symbolCode));
        const profile = profiles.getOrAddItem([exchangeCode, symbolCode], ['REAL_TIME', 'RISK_OVERVIEW']);
        const compared = overview.masterData.comparison?.find(
          record => record.exchangeCode === exchangeCode && record.symbolCode === symbolCode,
        );
        // Where sources share a field, the later one wins. A product that is not in the comparison
        // yet adds nothing here.
        return { ...profile.headerData, ...profile.overview, ...compared };
      });
      expect(others).toMatchObject(told);
    },
    { timeout: PATIENCE_MS, interval: SECOND_MS },
  );
}
