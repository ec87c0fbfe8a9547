import { signal } from '@angular/core';
import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { SegmentRecord } from './segment-records';

type Records = readonly object[];

const none: Records = [];

/**
 * The records of each segment, found by any of their fields. Templates and computations that look something up are
 * redrawn when segments arrive.
 */
export class SegmentTables {
  private readonly segments = signal<ReadonlyMap<string, Records>>(new Map());
  /** By the records themselves, so that an index goes with them. */
  private readonly indexes = new WeakMap<object, Map<string, unknown>>();

  set(segment: string, records: Records): void {
    this.segments.update(segments => new Map(segments).set(segment, records));
  }

  clear(): void {
    this.segments.set(new Map());
  }

  has(segment: MasterDataSegment): boolean {
    return this.segments().has(segment);
  }

  get<Segment extends MasterDataSegment>(segment: Segment): readonly SegmentRecord<Segment>[] {
    return (this.segments().get(segment) ?? none) as readonly SegmentRecord<Segment>[];
  }

  /** The record whose field holds the code; numbers and their texts count as equal. */
  find<Segment extends MasterDataSegment>(
    segment: Segment,
    field: keyof SegmentRecord<Segment> & string,
    code: string | number,
  ): SegmentRecord<Segment> | undefined {
    return this.indexBy(segment, field).get(String(code));
  }

  /** The records by the text of one of their fields. */
  indexBy<Segment extends MasterDataSegment>(
    segment: Segment,
    field: keyof SegmentRecord<Segment> & string,
  ): ReadonlyMap<string, SegmentRecord<Segment>> {
    const records = this.get(segment);
    const indexes = this.indexes.get(records) ?? new Map<string, unknown>();
    this.indexes.set(records, indexes);
    if (!indexes.has(field)) indexes.set(field, new Map(records.map(record => [String(record[field]), record])));
    return indexes.get(field) as ReadonlyMap<string, SegmentRecord<Segment>>;
  }
}
