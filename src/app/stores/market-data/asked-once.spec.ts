import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { LiveEntity } from '@app/core/live/live-entity';
import { SessionEndService } from '@app/core/events/session-end.service';
import { AskedOnce } from './asked-once';
import { SupportAndResistanceDataStore } from './charts/support-and-resistance-data-store';
import { ContractSpecificationDataStore } from './contracts/contract-specification-data-store';
import { ExchangeDataStore } from './quotes/exchange-data-store';
import { SignalDataStore } from './signals/signal-data-store';
import { PriceSurroundings } from './testing';

class Page extends LiveEntity {
  text = '';
}

describe('AskedOnce', () => {
  let price: PriceSurroundings;
  let asked: string[];
  let pages: AskedOnce<string, { text: string }, 'facts' | 'prices'>;

  beforeEach(() => {
    price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
    asked = [];
    pages = TestBed.runInInjectionContext(
      () =>
        new AskedOnce({
          key: (name: string) => name,
          create: () => ({ text: '' }),
          ask: (name, _key, parts: readonly ('facts' | 'prices')[]) => {
            asked.push([name, ...parts].join(' '));
          },
        }),
    );
  });

  it('asks for each part once, and after a failure for all of them', () => {
    const page = pages.get('A', ['prices']);
    pages.get('A', ['facts', 'prices']);
    pages.take('A', -1, () => undefined);
    expect([pages.get('A'), asked]).toEqual([page, ['A prices', 'A facts', 'A prices facts']]);
  });

  it.each([
    { status: undefined, state: 'there', text: 'new' },
    { status: 200, state: 'there', text: 'new' },
    { status: 1, state: 'there', text: 'new' },
    { status: -119, state: 'none', text: 'new' },
    { status: -1, state: 'failed', text: '' },
    { status: 500, state: 'failed', text: '' },
  ])('tells those who watch that an answer with the status $status is $state', ({ status, state, text }) => {
    const watched = computed(() => pages.stateOf('A'));
    expect(watched()).toBe('awaited');
    const page = pages.get('A');
    pages.take('A', status, entity => (entity.text = 'new'));
    expect([watched(), page.text]).toEqual([state, text]);
  });

  it('shows the answer together with its state', () => {
    const livePages = TestBed.runInInjectionContext(
      () => new AskedOnce({ key: (name: string) => name, create: () => new Page(), ask: () => undefined }),
    );
    const page = livePages.get('A');
    const shown = computed(() => [livePages.stateOf('A'), page.live().text]);
    expect(shown()).toEqual(['awaited', '']);
    livePages.take('A', 200, entity => (entity.text = 'new'));
    expect(shown()).toEqual(['there', 'new']);
  });

  it('can be asked while a template is drawn', () => {
    const text = computed(() => pages.get('A').text);
    expect([text(), asked]).toEqual(['', ['A']]);
  });

  it('asks again for what a lost line has swallowed, and for what has failed', () => {
    for (const name of ['A', 'B', 'C']) pages.get(name);
    pages.take('B', 200, () => undefined);
    pages.take('C', -1, () => undefined);
    const { channels } = TestBed.inject(AcceptedLogins);
    channels.next(Channels.Trade);
    expect(asked).toEqual(['A', 'B', 'C']);
    channels.next(Channels.PriceMeta);
    expect(asked).toEqual(['A', 'B', 'C', 'A', 'C']);
  });

  it('asks again when it is wanted after a long silence', () => {
    pages.get('A');
    price.clock.time += 8_999;
    pages.get('A');
    expect(asked).toEqual(['A']);
    price.clock.time += 1;
    pages.get('A');
    pages.get('A');
    expect(asked).toEqual(['A', 'A']);
  });

  it('asks again for what has grown old, and keeps it until the answer', () => {
    const news = TestBed.runInInjectionContext(
      () => new AskedOnce({ key: String, create: () => [], ask: () => asked.push('news'), keepMs: 60_000 }),
    );
    const list = news.get('A');
    news.take('A', 200, () => undefined);
    price.clock.time += 59_999;
    news.get('A');
    expect(asked).toEqual(['news']);
    price.clock.time += 1;
    expect([news.get('A'), news.stateOf('A')]).toEqual([list, 'awaited']);
    expect(asked).toEqual(['news', 'news']);
  });

  it('renews what is there without taking it away, also when that fails', () => {
    pages.get('A');
    pages.take('A', 200, entity => (entity.text = 'old'));
    price.clock.time += 60_000;
    pages.renew('A', 60_000);
    pages.renew('A', 60_000);
    pages.take('A', -1, () => undefined);
    expect([asked, pages.stateOf('A'), pages.get('A').text]).toEqual([['A', 'A'], 'there', 'old']);
    pages.take('A', 200, entity => (entity.text = 'new'));
    expect(pages.get('A').text).toBe('new');
  });

  it('leaves a back end that fails alone for some seconds when it is asked all the time', () => {
    const page = pages.getPatiently('A');
    pages.take('A', -1, () => undefined);
    price.clock.time += 9_999;
    expect([pages.getPatiently('A'), asked]).toEqual([page, ['A']]);
    price.clock.time += 1;
    pages.getPatiently('A');
    expect(asked).toEqual(['A', 'A']);
  });

  it('has nothing of the last user for those who go on watching', async () => {
    const watched = computed(() => pages.stateOf('A'));
    const page = pages.get('A');
    pages.take('A', 200, () => undefined);
    expect(watched()).toBe('there');
    await TestBed.inject(SessionEndService).endSession();
    expect([watched(), pages.find('A')]).toEqual(['awaited', undefined]);
    expect(pages.get('A')).not.toBe(page);
  });
});

describe('a failed answer', () => {
  let price: PriceSurroundings;

  beforeEach(() => {
    price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
  });

  it('about the terms of a contract is asked for again', () => {
    const store = TestBed.inject(ContractSpecificationDataStore);
    const gold = TestBed.inject(ExchangeDataStore).getOrAddStock(['STCFD', 'XAU']);
    store.getOrAddContractSpecification(gold);
    price.receive({ MT: 99, TYP: 11, TKN: 'cfd_contract_specification', STC: -1 });
    store.getOrAddContractSpecification(gold);
    expect(price.requests).toHaveLength(2);
  });

  it('about support and resistance is asked for again', () => {
    const store = TestBed.inject(SupportAndResistanceDataStore);
    const get = () => store.getSupportAndResistanceData('NSDQ', 'ACME', true, undefined, '1DY');
    get();
    price.receive({ MT: 99, TYP: 11, TKN: price.requests[0]?.parameters.token ?? '', STC: -1 });
    get();
    expect(price.requests).toHaveLength(2);
  });

  it('about signals is asked for again, and fills the entity that screens hold', () => {
    const store = TestBed.inject(SignalDataStore);
    const stock = store.getOrAddStock(['NSDQ', 'ACME']);
    price.receive({ MT: 99, TYP: 2, TKN: 'NSDQ~ACME', STC: -1 });
    expect(store.getOrAddStock(['NSDQ', 'ACME'])).toBe(stock);
    expect(price.requests).toHaveLength(2);
  });
});
