import { ResearchRecord } from '@protocol/price/research-records';
import { LiveEntity } from '@app/core/live/live-entity';
import { ResearchReportEntity } from './research-report-entity';

/** The number of a page; pages count from 0. */
export type ResearchPage = `${number}`;

/** The reports that answer a question, as far as their pages have come. */
export class ResearchData extends LiveEntity {
  static readonly pageSize = 10;

  /** How many there are on all pages. */
  numberOfRecords = 0;
  dataArray: readonly ResearchReportEntity[] = [];

  readonly #pages = new Map<number, readonly ResearchReportEntity[]>();
  /** The pages that are under way. */
  readonly #awaited = new Set<number>();

  /** Undefined when everything is there. */
  get nextPage(): ResearchPage | undefined {
    const { length } = this.dataArray;
    return length < this.numberOfRecords ? `${Math.ceil(length / ResearchData.pageSize)}` : undefined;
  }

  await(pages: readonly number[]): void {
    for (const page of pages) this.#awaited.add(page);
  }

  /** Not every answer tells which page it holds, and some call each one 0. */
  takePage(told: number, records: readonly ResearchRecord[], numberOfRecords: number): void {
    const [next = 0] = this.#awaited;
    const page = told || this.#awaited.has(0) ? told : next;
    this.#awaited.delete(page);
    const reports = records.map(record => new ResearchReportEntity(record));
    this.#pages.set(page, reports);
    const pages = [...this.#pages].sort(([one], [other]) => one - other);
    this.dataArray = pages.flatMap(([, entries]) => entries);
    this.numberOfRecords = numberOfRecords;
  }

  /** There are no more of them than those that have come. */
  end(): void {
    this.#awaited.clear();
    this.numberOfRecords = this.dataArray.length;
  }
}
