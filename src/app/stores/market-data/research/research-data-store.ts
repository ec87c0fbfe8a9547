import { Injectable, inject } from '@angular/core';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { TimeIntervals } from '@app/config/time-intervals';
import { CommonDataAnswer, PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';
import { ResearchData, ResearchPage } from './research-data';

/** What is looked for; the names are those of the back end. Categories or sub-categories, exchanges or symbols. */
export interface ResearchQuestion {
  /** "YYYYMMDDHHmmss" in UTC, as the end. */
  readonly SD: string;
  readonly ED: string;
  readonly CAT?: readonly string[];
  readonly SCAT?: readonly string[];
  readonly EXG?: readonly string[];
  /** Symbol keys. */
  readonly SYM?: readonly string[];
}

const { ResearchReports } = CommonDataRequestKind;

/** The research reports that the user has asked for: a list for each question, page by page. */
@Injectable({ providedIn: 'root' })
export class ResearchDataStore {
  private readonly priceService = inject(PriceService);
  /** Requests name their question by a number, since it may be long. */
  private readonly numbers = new Map<string, string>();
  readonly reports = new AskedOnce({
    key: (question: ResearchQuestion) => this.numberOf(question),
    create: () => new ResearchData(),
    ask: (question, token, pages: readonly ResearchPage[]) => {
      this.reports.find(question)?.await(pages.map(Number));
      for (const page of pages) this.request(question, token, Number(page));
    },
    keepMs: TimeIntervals.FiveMinutes,
  });

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(ResearchReports, answer => {
      this.processResearchReports(answer);
    });
  }

  /** Asks for the first page. `nextPage` of the list names the one that `reports.get(question, [page])` asks for then. */
  getResearchData(question: ResearchQuestion): ResearchData {
    return this.reports.get(question, ['0']);
  }

  /** An answer without reports names no page: there are none, or none behind those that are known. */
  processResearchReports({
    RESEARCH = [],
    NOR = 0,
    PGI = 0,
    STC,
    TKN,
  }: CommonDataAnswer<typeof ResearchReports>): void {
    const isEnd = STC === Number(PriceAnswerStatus.NoData);
    this.reports.take(TKN?.[0] ?? '', STC, data => {
      if (isEnd) data.end();
      else data.takePage(PGI, RESEARCH, NOR);
    });
  }

  private request(question: ResearchQuestion, token: string, pgi: number): void {
    const page = { provds: [], pgi, pgs: ResearchData.pageSize };
    this.priceService.ask(ResearchReports, { ...page, apm: { ...question }, token });
  }

  private numberOf(question: ResearchQuestion): string {
    const text = JSON.stringify(question);
    const number = this.numbers.get(text) ?? String(this.numbers.size + 1);
    this.numbers.set(text, number);
    return number;
  }
}
