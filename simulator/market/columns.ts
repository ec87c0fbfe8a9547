import { Bar } from './market';
import { Units } from './units';

/** Rows of numbers side by side in one growing array: a market keeps millions of them. Room is made for the first one. */
export class Columns {
  private values = new Float64Array(0);
  length = 0;

  constructor(
    private readonly width: number,
    private readonly capacity: number,
  ) {}

  /** Adds an empty row and gives its number. */
  append(): number {
    if (this.length * this.width === this.values.length) this.reserve(Math.max(this.capacity, this.length * 2));
    return this.length++;
  }

  /** Makes room at once for that many rows: growing takes longer than writing them. */
  reserve(rows: number): void {
    if (rows * this.width <= this.values.length) return;
    const larger = new Float64Array(rows * this.width);
    larger.set(this.values);
    this.values = larger;
  }

  get(row: number, column: number): number {
    return this.values[row * this.width + column] ?? 0;
  }

  set(row: number, column: number, value: number): void {
    this.values[row * this.width + column] = value;
  }

  clear(): void {
    this.length = 0;
  }
}

const TIME = 0;
const OPEN = 1;
const HIGH = 2;
const LOW = 3;
const CLOSE = 4;
const VOLUME = 5;

/** One bar in whole units. */
export interface UnitBar {
  readonly time: number;
  readonly open: number;
  readonly high: number;
  readonly low: number;
  readonly close: number;
  readonly volume: number;
}

/** Bars in whole units, oldest first. */
export class BarSeries {
  private readonly rows: Columns;

  /** `capacity` is a first guess; the series grows as needed. */
  constructor(capacity = 16) {
    this.rows = new Columns(6, capacity);
  }

  get length(): number {
    return this.rows.length;
  }

  reserve(bars: number): void {
    this.rows.reserve(bars);
  }

  push(bar: UnitBar): void {
    const row = this.rows.append();
    this.rows.set(row, TIME, bar.time);
    this.rows.set(row, OPEN, bar.open);
    this.rows.set(row, HIGH, bar.high);
    this.rows.set(row, LOW, bar.low);
    this.rows.set(row, CLOSE, bar.close);
    this.rows.set(row, VOLUME, bar.volume);
  }

  /** Takes a trade into the bar that starts at `time`; the newest one takes it when the clock was set back. */
  add(time: number, price: number, quantity: number): void {
    const last = this.rows.length - 1;
    if (last < 0 || this.rows.get(last, TIME) < time) {
      this.push({ time, open: price, high: price, low: price, close: price, volume: quantity });
      return;
    }
    if (price > this.rows.get(last, HIGH)) this.rows.set(last, HIGH, price);
    if (price < this.rows.get(last, LOW)) this.rows.set(last, LOW, price);
    this.rows.set(last, CLOSE, price);
    this.rows.set(last, VOLUME, this.rows.get(last, VOLUME) + quantity);
  }

  /** The same in longer bars, which begin at multiples of their length. */
  joined(sizeMs: number): BarSeries {
    const joined = new BarSeries();
    for (let row = 0; row < this.rows.length; row++) {
      const time = Math.floor(this.rows.get(row, TIME) / sizeMs) * sizeMs;
      for (const column of [OPEN, HIGH, LOW]) joined.add(time, this.rows.get(row, column), 0);
      joined.add(time, this.rows.get(row, CLOSE), this.rows.get(row, VOLUME));
    }
    return joined;
  }

  /** Writes every bar anew after a split of the shares. */
  adjust(price: (units: number) => number, volumeFactor: number): void {
    for (let row = 0; row < this.rows.length; row++) {
      for (const column of [OPEN, HIGH, LOW, CLOSE]) this.rows.set(row, column, price(this.rows.get(row, column)));
      this.rows.set(row, VOLUME, this.rows.get(row, VOLUME) * volumeFactor);
    }
  }

  /** Counts from the end when negative, like `Array.at`. */
  at(index: number): UnitBar | undefined {
    const row = index < 0 ? this.rows.length + index : index;
    if (row < 0 || row >= this.rows.length) return undefined;
    return {
      time: this.rows.get(row, TIME),
      open: this.rows.get(row, OPEN),
      high: this.rows.get(row, HIGH),
      low: this.rows.get(row, LOW),
      close: this.rows.get(row, CLOSE),
      volume: this.rows.get(row, VOLUME),
    };
  }

  toBars(units: Units): Bar[] {
    return lastBars(this, this.length).map(bar => toBar(bar, units));
  }
}

/** The newest bars, oldest first, as many as there are. */
export function lastBars(bars: BarSeries, count: number): UnitBar[] {
  const first = Math.max(0, bars.length - count);
  return Array.from({ length: bars.length - first }, (_, index) => bars.at(first + index)).filter(bar => !!bar);
}

export function toBar({ time, open, high, low, close, volume }: UnitBar, units: Units): Bar {
  return {
    time,
    open: units.price(open),
    high: units.price(high),
    low: units.price(low),
    close: units.price(close),
    volume: units.quantity(volume),
  };
}
