/*
 * Runs the comparison chart inside a small page and plays the server: it feeds in profiles and
 * performance answers, and reads back the questions, the drawn lines and the legend. Answers are
 * tied to questions by token, so a test can answer late or out of order. The search dialog is
 * replaced by a stub that hands over its callback.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { SymbolSearch, TakeSymbol } from '@app/widget-framework/component-util/symbol-search.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { noteCharts } from '../../../testing/drawn-chart';
import { WidgetStage } from '../../../testing/widget-stage';
import { UsPeersComparisonChartComponent } from './us-peers-comparison-chart.component';

const ACME: SymbolPair = ['NSDQ', 'ACME'];
const OTHER: SymbolPair = ['NSDQ', 'OTHER'];

/**
 * Extends the widget base so that the chart has a widget around it whose symbol it can follow.
 */
@Component({ imports: [UsPeersComparisonChartComponent], template: '<app-us-peers-comparison />' })
class PageComponent extends BaseWidgetComponent {}

interface Drawn {
  readonly series: readonly { readonly name: string; readonly color: string }[];
}

describe('UsPeersComparisonChartComponent', () => {
  let stage: WidgetStage<PageComponent>;
  let add: TakeSymbol | undefined;
  const chart = noteCharts<Drawn>();

  beforeEach(() => {
    stage = new WidgetStage(PageComponent);
    // Opens nothing and keeps the callback, so a test picks a symbol by calling add. The override
    // must come before the first component is created, as TestBed refuses it afterwards.
    const openDialog = (_mode: unknown, _filters: unknown, take: TakeSymbol) => (add = take);
    TestBed.overrideProvider(SymbolSearch, { useValue: { openDialog } });
  });

  const element = () => stage.fixture.nativeElement as HTMLElement;
  // Holds all performance questions since the start of the test, in order; their places, from 0,
  // are what answer() takes.
  const questions = () => stage.price.requests.filter(({ kind }) => kind === CommonDataRequestKind.PeerPerfomance);
  const asked = () => questions().at(-1)?.parameters.apm?.['PERFORMANCE_SYM'];

  // Plays the arrival of a profile for the symbol, with the given codes as its peers on NSDQ.
  async function tellPeers([exchange, symbol]: SymbolPair, ...codes: readonly string[]): Promise<void> {
    const PEERS = codes.map(symbolCode => ({ exchangeCode: 'NSDQ', symbolCode, name: symbolCode }));
    stage.price.receive({ MT: 99, TYP: 14, STC: 200, TKN: `${exchange}~${symbol}`, PEERS });
    await stage.fixture.whenStable();
  }

  // Uses the token of the chosen question. Each code gets the same two points; a code left out is
  // one without prices.
  async function answer(question: number, ...codes: readonly string[]): Promise<void> {
    const PERFORMANCE = Object.fromEntries(codes.map(code => [`NSDQ|${code}`, ['20000|1', '20001|2.5']]));
    const TKN = questions()[question]?.parameters.token;
    stage.price.receive({ MT: 99, TYP: 18, STC: 200, TKN, PERFORMANCE });
    await stage.fixture.whenStable();
  }

  /** Names with their colours, as the lines and as the legend have them. */
  const lines = () => chart.setOption.mock.lastCall?.[0].series.map(({ name }) => name.replace(/[\u2068\u2069]/g, ''));
  const legend = () =>
    [...element().querySelectorAll('.legend-container-lable')].map(entry => [
      entry.querySelector('span')?.textContent,
      entry.querySelector('i')?.style.background,
    ]);

  it('takes away the line and the colour of the one that is removed, and of no other', async () => {
    await stage.show(ACME);
    await tellPeers(ACME, 'P1', 'P2', 'P3', 'P4');
    expect(asked()).toEqual(['NSDQ~ACME', 'NSDQ~P1', 'NSDQ~P2', 'NSDQ~P3', 'NSDQ~P4']);
    // Answers in another order than was asked, to show that lines follow the list and not the
    // answer.
    await answer(0, 'P4', 'P3', 'ACME', 'P2', 'P1');
    const before = legend();
    await vi.waitFor(() => expect(lines()).toEqual(['ACME', 'P1', 'P2', 'P3', 'P4']));
    // Entry 2 is P2, after ACME and P1.
    element().querySelectorAll<HTMLElement>('.legend-container-lable')[2]?.querySelector('button')?.click();
    await stage.fixture.whenStable();
    expect(lines()).toEqual(['ACME', 'P1', 'P3', 'P4']);
    expect(legend()).toEqual(before.filter(([name]) => name !== 'P2'));
    // Those that remain are all answered, so the first question is still the only one.
    expect(questions()).toHaveLength(1);
  });

  it('adds what has prices, and takes no answer to a question about another company', async () => {
    await stage.show(ACME);
    await tellPeers(ACME, 'P1');
    await stage.choose(OTHER);
    await tellPeers(OTHER, 'P2');
    // Question 0 was about ACME, and the page has moved on to OTHER, so the legend must stay
    // empty.
    await answer(0, 'ACME', 'P1');
    expect(legend()).toEqual([]);
    await answer(1, 'OTHER', 'P2');
    expect(legend().map(([name]) => name)).toEqual(['OTHER', 'P2']);
    // X and Y each cause a question, numbers 2 and 3. P2 is in the list already and causes none.
    for (const code of ['X', 'P2', 'Y']) {
      element().querySelector<HTMLElement>('.legend-container .btn')?.click();
      add?.({ exchangeCode: 'NSDQ', symbolCode: code });
      await stage.fixture.whenStable();
    }
    expect(asked()).toEqual(['NSDQ~OTHER', 'NSDQ~P2', 'NSDQ~X', 'NSDQ~Y']);
    // Y is missing from this answer and is dropped; X has points and stays.
    await answer(3, 'OTHER', 'P2', 'X');
    expect(legend().map(([name]) => name)).toEqual(['OTHER', 'P2', 'X']);
  });
});
