/*
 * Loads one sector under each of two classifications, shows the criteria for a symbol of the
 * exchange GLF, and expects only the GICSL1 sector behind the entry for all.
 */
import { UserState } from '@auth/user-state';
import { WidgetStage } from '../../../testing/widget-stage';
import { ScreenerCriteriaComponent } from './screener-criteria.component';

it('offers the sectors by which the back end looks, not those of the exchange', async () => {
  const stage = new WidgetStage(ScreenerCriteriaComponent);
  stage.price.loadSegments({
    GICSL1: [{ code: '40', shortDesc: 'Financials' }],
    SECT: [{ exchangeCode: 'GLF', id: 7, description: 'Banks' }],
  });
  UserState.getInstance().nonVirtualExchangeList = ['GLF'];
  await stage.show(['GLF', '1010']);
  // The member is protected, hence the cast by way of unknown.
  const { sectors } = stage.fixture.componentInstance as unknown as { sectors: () => unknown };
  expect(sectors()).toEqual([
    { value: '*', viewValue: 'ALL_SECTORS' },
    { value: '40', viewValue: 'Financials' },
  ]);
});
