/*
 * Checks the paging of active alerts twice: through the component, whose requests are answered by
 * hand, and on AlertPages alone, which is fed with rows and a total but no page size.
 */
import { AlertTypeCode } from '@protocol/codes/alerts';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { AlertEntity } from '@app/stores/market-data/alerts/alert-entity';
import { WidgetStage } from '../../../../testing/widget-stage';
import { ActiveAlertsComponent } from './active-alerts.component';
import { AlertPages } from './alert-pages';

it('leaves a page whose last alert has gone', async () => {
  const stage = new WidgetStage(ActiveAlertsComponent);
  await stage.show(['NSDQ', 'ACME']);
  const requests = () => stage.price.requests.filter(({ kind }) => kind === CommonDataRequestKind.Alerts);
  /** As it comes: the oldest first. No more than two stand on a page. */
  const answer = async (symbols: readonly string[], totalElements: number) => {
    // The answer carries the token of the latest request, so it belongs to the page asked for
    // last.
    const TKN = requests().at(-1)?.parameters.token;
    // The index doubles as the time of creation: OLD gets 0 and NEW gets 1.
    const CONTENT = symbols.map((symbolCode, created) => {
      return {
        alertID: symbolCode,
        symbolCode,
        exchange: 'NSDQ',
        type: AlertTypeCode.StocksPrices,
        values: '{}',
        created,
      };
    });
    stage.price.receive({ MT: 99, TYP: 19, STC: 200, TKN, PAGE: { size: 2, totalElements }, CONTENT });
    await stage.fixture.whenStable();
  };
  await answer(['OLD', 'NEW'], 3);
  expect(stage.text).toContain('1 OF 2');
  (stage.fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('[aria-label=NEXT]')?.click();
  await answer([], 2);
  // Page 1 at first, page 2 after the click, and page 1 again without a click, because page 2 came
  // empty.
  expect(requests().map(({ parameters }) => parameters.pgi)).toEqual([1, 2, 1]);
});

it('leads to alerts that a back end keeps for the next page, also where it only counts them', () => {
  const pages = new AlertPages();
  const take = (rows: number) => {
    pages.take(new Array(rows).fill({ alertId: '1' }) as AlertEntity[], { totalElements: 60 });
    return pages.paginationData().noOfPages;
  };
  // 50 of 60 alerts show that a page holds 50.
  expect(take(50)).toBe(2);
  pages.goTo(2);
  // The ten alerts of page 2 must not pass for the page size, or 60 alerts would fill six pages.
  expect(take(10)).toBe(2);
});
