import { DepthRow } from '@protocol/price/depth-frame';
import { addBox } from './boxes';
import { price, quantity, text } from './columns';
import { StartPage } from './page';
import { subscribe } from './subscription';

type Format = (value: unknown) => string;

const RANGES = [
  ['Day range', 'lowPrice', 'highPrice'],
  ['52 weeks', 'low52', 'high52'],
  ['Week', 'weeklyLow', 'weeklyHigh'],
] as const;
const FACTS: readonly (readonly [title: string, field: string, format: Format])[] = [
  ['Last', 'lastTradePrice', price],
  ['Change', 'change', price],
  ['% change', 'perChange', price],
  ['Open', 'openPrice', price],
  ['Previous close', 'previousClosePrice', price],
  ['High', 'highPrice', price],
  ['Low', 'lowPrice', price],
  ['VWAP', 'vwap', price],
  ['Trades', 'trades', quantity],
  ['Volume', 'volume', quantity],
  ['Turnover', 'turnover', quantity],
  ['Min', 'min', price],
  ['Max', 'max', price],
  ['Average volume', 'avgVolume30D', quantity],
  ['Dividend yield', 'dividendYield', text],
];
const LEVELS = 10;
const LARGEST_QUANTITY = 1000;

/** One symbol with its figures, its ranges and its book: changed places are written once a frame, and nothing else. */
class Sheet {
  readonly quote: Record<string, unknown> = {};
  book: readonly DepthRow[] = [];
  private readonly places: (() => void)[] = [];
  private frame = 0;

  constructor(host: HTMLElement) {
    for (const [title, low, high] of RANGES) this.addRange(addRow(host), title, low, high);
    for (const [title, field, format] of FACTS) {
      const row = addRow(host);
      addCell(row).textContent = title;
      this.addText(row, () => format(this.quote[field]));
    }
    for (let level = 0; level < LEVELS; level++) {
      const row = addRow(host);
      for (const side of [0, 1]) this.addLevel(row, () => this.book[side * LEVELS + level]);
    }
  }

  /** Draws with the next frame, however often it is called until then. */
  readonly draw = () => {
    this.frame ||= requestAnimationFrame(() => {
      this.frame = 0;
      for (const write of this.places) write();
    });
  };

  private addRange(row: HTMLElement, title: string, low: string, high: string): void {
    this.addText(row, () => price(this.quote[low]));
    addCell(row).textContent = title;
    this.addText(row, () => price(this.quote[high]));
    const numberOf = (field: string) => Number(this.quote[field] ?? 0);
    this.addBar(row, () => (numberOf('lastTradePrice') - numberOf(low)) / (numberOf(high) - numberOf(low) || 1));
  }

  private addLevel(row: HTMLElement, read: () => DepthRow | undefined): void {
    this.addText(row, () => quantity(read()?.depthSplit));
    this.addText(row, () => quantity(read()?.depthQtyRaw));
    this.addText(row, () => price(read()?.depthValueRaw));
    this.addBar(row, () => (read()?.depthQtyRaw ?? 0) / LARGEST_QUANTITY);
  }

  private addText(row: HTMLElement, read: () => string): void {
    const text = addCell(row).appendChild(document.createTextNode(''));
    this.follow(read, value => (text.data = value));
  }

  private addBar(row: HTMLElement, read: () => number): void {
    const bar = addCell(row);
    Object.assign(bar.style, { background: 'teal', transformOrigin: 'left' });
    this.follow(read, share => (bar.style.transform = `scaleX(${share})`));
  }

  private follow<Value>(read: () => Value, write: (value: Value) => void): void {
    let shown: Value | undefined;
    this.places.push(() => {
      const value = read();
      if (value !== shown) write((shown = value));
    });
  }
}

const addRow = (host: HTMLElement) => addBox(host, { display: 'flex' });
const addCell = (row: HTMLElement) => addBox(row, { flex: '1' });

export const startHandWrittenBook: StartPage = (host, feedAddress, symbolKeys) => {
  const sheet = new Sheet(host);
  subscribe(
    feedAddress,
    symbolKeys,
    quote => {
      Object.assign(sheet.quote, quote);
      sheet.draw();
    },
    rows => {
      sheet.book = rows;
      sheet.draw();
    },
  );
};
