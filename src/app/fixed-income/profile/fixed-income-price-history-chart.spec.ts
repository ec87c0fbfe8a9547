import { TestBed } from '@angular/core/testing';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { CHART_LIBRARY } from '@app/widget-framework/charts/chart.component';
import { WidgetStage } from '../../../testing/widget-stage';
import { FixedIncomePriceHistoryChartComponent } from './fixed-income-price-history-chart.component';

describe('FixedIncomePriceHistoryChartComponent', () => {
  it('draws nothing of the former bond for one without a history', async () => {
    const stage = new WidgetStage(FixedIncomePriceHistoryChartComponent);
    TestBed.overrideProvider(CHART_LIBRARY, { useValue: () => Promise.reject(new Error('No canvas')) });
    stage.price.localization.language = { NO_DATA_AVAILABLE: 'Nothing to show' };
    const answer = (symbolCode: string, midYTMChartData: readonly object[]) => {
      stage.price.receive({
        MT: 99,
        TYP: CommonDataRequestKind.StoreFixedIncomeProfile,
        STC: PriceAnswerStatus.Good,
        PROFILE: { exchangeCode: 'BOND', symbolCode, tcl1: 4 },
        midYTMChartData,
      });
    };
    const isDrawn = () => !!(stage.fixture.nativeElement as HTMLElement).querySelector('app-chart');
    await stage.show(['BOND', 'B10']);
    answer('B10', [{ date: 29_000_000, value: 4.2 }]);
    await stage.fixture.whenStable();
    expect(isDrawn()).toBe(true);
    await stage.choose(['BOND', 'B11']);
    answer('B11', []);
    await stage.fixture.whenStable();
    expect(isDrawn()).toBe(false);
    expect(stage.text).toContain('Nothing to show');
  });
});
