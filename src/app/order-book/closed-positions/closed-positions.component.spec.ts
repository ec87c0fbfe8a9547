import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { ExcelExportService } from '@app/core/spreadsheets/excel-export.service';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { dateProviders } from '@app/widget-framework/shared-controls/page-date-adapter';
import { UserState } from '@auth/user-state';
import { ClosedPositionExport } from './closed-position-export';
import { firstClosedPositionSearch } from './closed-position-search';
import { ClosedPositionsComponent } from './closed-positions.component';

describe('ClosedPositionsComponent', () => {
  let desk: TradingDesk;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: dateProviders });
    desk = new TradingDesk();
  });

  afterEach(() => {
    UserState.getInstance().clearInstance(true);
  });

  it.each([
    ['CVP.EGY', TradeRequests.EgyClosedPositions],
    ['CVP.EGY.QVD', TradeRequests.EgyClosedPositions],
    ['CVP', TradeRequests.ClosedPositions],
    ['DEMO.EGY', TradeRequests.ClosedPositions],
  ])('asks a brokerage of the kind %s its own question', async (customisation, request) => {
    UserState.getInstance().customisation = customisation;
    await desk.open(ClosedPositionsComponent);
    expect(desk.sent.map(({ type }) => type)).toEqual([request]);
  });

  it('names the currency in which a result was paid, and leaves out the same code of other exchanges', async () => {
    desk.list('1010');
    const fixture = await desk.open(ClosedPositionsComponent);
    const widget = fixture.componentInstance;
    widget.onSymbolSearchSuccess({ exchangeCode: 'GLF', symbolCode: '1010' });
    widget.getClosedTradersList(firstClosedPositionSearch(0));
    const [first, second] = desk.requests(TradeRequests.ClosedPositions);
    const closedPositionList = [
      { exchange: 'GLF', symbol: '1010', qty: 1 },
      { exchange: 'NSDQ', symbol: '1010', qty: 2 },
    ];
    desk.answer(second, { closedPositionList });
    desk.answer(first, { closedPositionList: [] });
    await fixture.whenStable();
    expect(widget.closedTradersList()).toMatchObject([{ exchange: 'GLF', currency: 'KWD' }]);
  });
});

describe('ClosedPositionExport', () => {
  it('writes known fields under their titles, the others as they are', async () => {
    const exportExcel = vi.fn();
    TestBed.configureTestingModule({ providers: [{ provide: ExcelExportService, useValue: { exportExcel } }] });
    new TradingDesk().list('1010', { shortDesc: 'Gulf Bank' });
    const amounts = { orderPrice: 250.5, netOrdVal: 1000, avgCost: 1, netAverageCost: 2, realProfOrLoss: -3.456 };
    const position = { transactionDateTime: '20260521101112', exchange: 'GLF', symbol: '1010', qty: 4, ...amounts };
    await TestBed.inject(ClosedPositionExport).exportToExcel([{ ...position, realProfOrLossPerc: 5, qmdOrderNo: '7' }]);
    const row = {
      'Closing Date': '21-05-2026',
      Exchange: 'GLF',
      Symbol: '1010',
      Quantity: 4,
      'Closing Price/ Share': '250.50',
      'Net Closing Value': '1,000.00',
      'Weighted Av Cost / Share': '1.00',
      'W.A. Cost': '2.00',
      'Realized P/L': '-3.46',
      '% Realized P/L': '5.00',
      qmdOrderNo: '7',
      Description: 'Gulf Bank',
    };
    expect(exportExcel).toHaveBeenCalledWith([row], 'closed-positions');
  });
});
