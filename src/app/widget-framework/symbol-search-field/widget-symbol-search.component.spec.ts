import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SearchType } from '@app/constants/market-screens';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { SearchResult, VeltaSearchService } from '@app/core/price/search-services/velta-search.service';
import { UserState } from '@auth/user-state';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { followSymbol } from '../widget/follow-symbol';
import { WidgetSymbolSearchComponent } from './widget-symbol-search.component';

@Component({
  imports: [WidgetSymbolSearchComponent],
  template: `
    <app-widget-symbol-search
      [stockObj]="stock()"
      widgetId="watchList"
      outletId="widget1"
      selectedWatchlist="mine"
      [exchangeList]="['KAD']"
      [allowedTclTypesList]="types"
      [invokeFromWatchlist]="isWatchlist()"
    />
  `,
})
class HostComponent extends BaseWidgetComponent {
  readonly types = [InstrumentTypeKey.Rights];
  readonly isWatchlist = signal(false);
  readonly stock = followSymbol();
}

describe('WidgetSymbolSearchComponent', () => {
  const results = new Subject<SearchResult>();
  const requestTCLSearchResults = vi.fn<VeltaSearchService['requestTCLSearchResults']>();
  let host: ComponentFixture<HostComponent>;

  beforeEach(async () => {
    vi.useFakeTimers();
    requestTCLSearchResults.mockClear();
    const search = { getSearchResultResponseStream: () => results, requestTCLSearchResults };
    TestBed.configureTestingModule({ providers: [{ provide: VeltaSearchService, useValue: search }] });
    host = TestBed.createComponent(HostComponent);
    await settle();
  });

  afterEach(() => vi.useRealTimers());

  async function settle(): Promise<void> {
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(400);
    TestBed.tick();
  }

  async function type(text: string): Promise<void> {
    const field = (host.nativeElement as HTMLElement).querySelector('input');
    field?.focus();
    Object.assign(field ?? {}, { value: text });
    field?.dispatchEvent(new Event('input'));
    await settle();
  }

  async function answer(query: string, symbolCode: string, token = requestTCLSearchResults.mock.lastCall?.[0].token) {
    results.next({
      MT: PriceMessageTypes.SymbolSearch,
      TKN: ['0', token ?? '', query],
      searchType: SearchType.SymbolSearch,
      SYMS: [{ exchangeCode: 'KAD', symbolCode }, { exchangeCode: 'KAD' }],
    });
    await settle();
  }

  const options = () => [...document.querySelectorAll<HTMLElement>('mat-option')];

  it('searches within the limits of its host, and takes only the answer to the present text', async () => {
    await type('av');
    await type('avr');
    expect(requestTCLSearchResults.mock.lastCall?.[1]).toMatchObject({
      query: 'AVR',
      exchangeList: ['KAD'],
      TCLS: ['3~20~0'],
      ignoreOthers: true,
    });
    await answer('AV', 'LATE', requestTCLSearchResults.mock.calls.at(-2)?.[0].token);
    await answer('AVR', 'OTHER', 'another field');
    expect(options()).toEqual([]);
    await answer('AVR', 'AVRB');
    expect(options()).toHaveLength(1);
    options()[0]?.click();
    await settle();
    expect(host.componentInstance.exgStock).toEqual(['KAD', 'AVRB']);
  });

  it('lets the next symbol be typed over the one that was just chosen', async () => {
    document.body.append(host.nativeElement as HTMLElement); // only there it can have the focus
    await type('avr');
    await answer('AVR', 'AVRB');
    options()[0]?.click();
    await settle();
    const field = (host.nativeElement as HTMLElement).querySelector('input');
    expect([field?.value, field?.selectionStart, field?.selectionEnd]).toEqual(['AVRB', 0, 4]);
  });

  it('finds codes that are typed in Arabic digits', async () => {
    await type('\u0661\u0660\u0661\u0660');
    expect(requestTCLSearchResults.mock.lastCall?.[1]).toMatchObject({ query: '1010' });
    await answer('1010', '1010');
    expect(options()).toHaveLength(1);
  });

  it('tells the widgets of the same colour in the workstation', async () => {
    const heard = vi.fn();
    TestBed.inject(NotificationService).listen(NotificationTypes.SymbolChange, heard, true);
    const place = { widgetId: 'oneStopTrade', outletId: 'widget4' };
    Object.assign(host.componentInstance, place);
    UserState.getInstance().enableFaceLift = true;
    await type('dvr');
    await answer('DVR', 'DVRS');
    options()[0]?.click();
    UserState.getInstance().enableFaceLift = false;
    expect(heard).toHaveBeenCalledWith({ exchangeCode: 'KAD', symbolCode: 'DVRS', ...place });
    expect(host.componentInstance.exgStock).toEqual(['KAD', 'DVRS']);
  });

  it('hands the symbol to the watchlist in which it stands', async () => {
    const heard = vi.fn();
    TestBed.inject(NotificationService).listen(NotificationTypes.SymbolChange, heard, true);
    host.componentInstance.isWatchlist.set(true);
    await type('tlm');
    await answer('TLM', 'TLMR');
    options()[0]?.click();
    expect(UserState.getInstance().defaultSymbol).toEqual({ exchangeCode: 'KAD', symbolCode: 'TLMR' });
    expect(heard).toHaveBeenCalledWith({ selectedWatchlist: 'mine', widgetId: 'watchList', outletId: 'widget1' });
  });
});
