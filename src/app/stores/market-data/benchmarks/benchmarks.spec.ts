import { TestBed } from '@angular/core/testing';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { symbolKey } from '@protocol/price/symbol-key';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceSurroundings } from '../testing';
import { Benchmarks } from './benchmarks.service';

const { CommonDataRequest, PortfolioReports } = PriceMessageTypes;

describe('Benchmarks', () => {
  it('keeps the returns of each index and period apart, whichever answer comes first', () => {
    const price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
    const { indices } = TestBed.inject(Benchmarks);
    const topics = ['1MO', '1YR'].map(period => ({ index: symbolKey('US', 'SPX5'), period }));
    const [month, year] = topics.map(topic => indices.get(topic));
    for (const [place, value] of [
      [1, 12],
      [0, 1],
    ] as const) {
      const token = price.requests[place]?.parameters.token ?? '';
      const answer = {
        MT: CommonDataRequest,
        TYP: CommonDataRequestKind.PerformanceRatios,
        TKN: [token],
        INDEX_PER_HIST: [{ date: 20_000, value }],
      };
      for (const handle of TestBed.inject(PriceAnswerHandlers).find(answer)) handle(answer);
    }
    expect([month?.days[0]?.value, year?.days[0]?.value]).toEqual([1, 12]);
    expect(topics.map(topic => indices.stateOf(topic))).toEqual(['there', 'there']);
  });

  it('asks for the days that the customer has chosen', () => {
    const price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
    const { indices } = TestBed.inject(Benchmarks);
    const own = indices.get({ index: symbolKey('US', 'SPX5'), period: ['20260301', '20260331'] });
    const [request] = price.requests;
    const apm = { SD: '20260301000000', ED: '20260331000000' };
    expect(request).toMatchObject({ type: PortfolioReports, parameters: { exgSym: ['US', 'SPX5'], apm } });
    const token = request?.parameters.token ?? '';
    const answer = { MT: PortfolioReports, TKN: [token], HIST: [{ date: 20_513, value: 2 }] };
    for (const handle of TestBed.inject(PriceAnswerHandlers).find(answer)) handle(answer);
    expect(own.days).toEqual([{ date: 20_513, value: 2 }]);
  });
});
