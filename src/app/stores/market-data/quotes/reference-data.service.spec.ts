import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { DataService } from '@app/core/connections/data.service';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from './exchange-data-store';
import { ReferenceDataService } from './reference-data.service';

describe('ReferenceDataService', () => {
  it('takes a symbol for unknown once nobody has answered on a line that stands, until somebody does', () => {
    vi.useFakeTimers();
    const sendToPrice = vi.fn();
    let isReady = false;
    TestBed.configureTestingModule({
      providers: [
        { provide: PriceService, useValue: { sendToPrice } },
        { provide: DataService, useValue: { isReady: () => isReady } },
      ],
    });
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', 'GONE']);
    const use = vi.fn();
    TestBed.inject(ReferenceDataService).whenLoaded(['GLF', 'GONE'], use);
    vi.advanceTimersByTime(60_000);
    expect([sendToPrice.mock.calls.length, stock.isUnknown]).toEqual([3, false]);

    isReady = true;
    TestBed.inject(AcceptedLogins).channels.next(Channels.PriceMeta);
    vi.advanceTimersByTime(29_999);
    expect([sendToPrice.mock.calls.length, stock.isUnknown]).toEqual([6, false]);
    vi.advanceTimersByTime(1);
    expect(stock.isUnknown).toBe(true);

    stock.setReferenceData({ decimalPlaces: 3 });
    expect([stock.isUnknown, use.mock.calls.length]).toEqual([false, 1]);
  });
});
