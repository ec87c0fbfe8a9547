/*
 * Drives the real date fields of the filter through DOM events and checks which days are shown and
 * which are sent with a search.
 */
import { TestBed } from '@angular/core/testing';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { dateProviders } from '@app/widget-framework/shared-controls/page-date-adapter';
import { OrdersFilterComponent } from './orders-filter.component';
import { firstTerms } from './search-terms';

describe('OrdersFilterComponent', () => {
  it('searches from the day that its field shows, also after one that is none', async () => {
    TestBed.configureTestingModule({ providers: dateProviders });
    new TradingDesk();
    const fixture = TestBed.createComponent(OrdersFilterComponent);
    // Months count from 0, so this is noon of 31 May 2026 in UTC.
    fixture.componentRef.setInput('terms', firstTerms(Date.UTC(2026, 4, 31, 12)));
    const searched: Date[] = [];
    fixture.componentInstance.searchOrdersEmitter.subscribe(({ fromDate }) => searched.push(fromDate));
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const [from, to] = page.querySelectorAll('input');
    if (!from || !to) throw new Error('There is no field');

    // The second text names a day that doesn't exist. The field has to return to the last valid
    // one, and the submit after it has to search from that day again, hence two equal entries
    // below.
    for (const text of ['20-05-2026', '31-02-2026']) {
      from.value = text;
      for (const type of ['input', 'change']) from.dispatchEvent(new Event(type));
      await fixture.whenStable();
      expect(from.value).toBe('20-05-2026');
      page.querySelector('form')?.dispatchEvent(new Event('submit'));
    }
    expect(searched).toEqual([new Date(2026, 4, 20), new Date(2026, 4, 20)]);

    // The 12th lies before the start on the 20th, so the end takes the start along and both fields
    // show the 12th. Nothing is submitted for this.
    to.value = '12-05-2026';
    for (const type of ['input', 'change']) to.dispatchEvent(new Event(type));
    await fixture.whenStable();
    expect([from.value, to.value]).toEqual(['12-05-2026', '12-05-2026']);
  });
});
