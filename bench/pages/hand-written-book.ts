import { DepthRow } from '@protocol/price/depth-frame';
import { addBox } from './boxes';
import { price, quantity, text } from './columns';
import { Places } from './places';
import { StartPage } from './page';
import { subscribe } from './subscription';

type Format = (value: unknown) => string;
type Style = Partial<CSSStyleDeclaration>;

const millions: Format = value => (typeof value === 'number' ? `${price(value / 1_000_000)} M` : '');
const RANGES = [
  ['Day range', 'lowPrice', 'highPrice'],
  ['52-week range', 'low52', 'high52'],
  ['Week range', 'weeklyLow', 'weeklyHigh'],
] as const;
const FACTS: readonly (readonly [title: string, field: string, format: Format])[] = [
  ['Open', 'openPrice', price],
  ['Previous', 'previousClosePrice', price],
  ['High', 'highPrice', price],
  ['Low', 'lowPrice', price],
  ['VWAP', 'vwap', price],
  ['Trades', 'trades', quantity],
  ['Volume', 'volume', millions],
  ['Turnover', 'turnover', millions],
  ['Lower limit', 'min', price],
  ['Upper limit', 'max', price],
  ['Avg volume', 'avgVolume30D', millions],
  ['Yield', 'dividendYield', text],
];
const LEVELS = 10;
const LARGEST_QUANTITY = 1000;
const SIDES = [
  { title: 'Bid', colour: '--ch-bid', grows: 'right', direction: 'row' },
  { title: 'Ask', colour: '--ch-ask', grows: 'left', direction: 'row-reverse' },
] as const;
const REST_MS = 300;

const faint: Style = { color: 'var(--text-3)' };
const small: Style = { ...faint, fontSize: 'var(--fs-small)' };
const atEnd: Style = { textAlign: 'right' };
const strong: Style = { ...atEnd, fontWeight: 'var(--fw-figure)' };
const large: Style = { fontSize: 'var(--fs-x-large)', fontWeight: 'var(--fw-figure)' };
const addRow = (host: HTMLElement, style: Style = {}) => addBox(host, { display: 'flex', height: '22px', ...style });
const addCell = (row: HTMLElement, style: Style = {}) => addBox(row, { flex: '1', height: '20px', ...style });
const addTitle = (row: HTMLElement, title: string, style: Style) => (addCell(row, style).textContent = title);
const addLine = (host: HTMLElement, style: Style) => addBox(host, { position: 'absolute', inset: '0', ...style });

/** The same figures, ranges and bars as on the application's page, and the same flash; only what changed is written. */
class Sheet {
  readonly quote: Record<string, unknown> = {};
  book: readonly DepthRow[] = [];
  private readonly places = new Places();
  private rest: ReturnType<typeof setTimeout> | undefined;

  constructor(host: HTMLElement) {
    const [quote, book] = [0, 1].map(() => addBox(host, { width: '500px', height: '500px', padding: '10px 12px' }));
    Object.assign(host.style, { display: 'flex', margin: '0' });
    if (quote) this.addQuote(quote);
    if (book) this.addBook(book);
  }

  readonly draw = () => {
    this.places.draw();
  };

  private addQuote(host: HTMLElement): void {
    this.addText(addRow(host), () => text(this.quote['symbolCode']));
    this.addLast(addRow(host, { height: '30px' }));
    for (const [title, low, high] of RANGES) this.addRange(host, title, low, high);
    let row = host;
    for (const [index, [title, field, format]] of FACTS.entries()) {
      if (index % 2 === 0) row = addRow(host, { gap: '8px' });
      addTitle(row, title, faint);
      this.addText(row, () => format(this.quote[field]), atEnd);
    }
  }

  private addLast(row: HTMLElement): void {
    const last = addCell(row, { flex: '0 0 80px', height: '26px', ...large });
    const figure = last.appendChild(document.createTextNode(''));
    this.places.follow(
      () => this.numberOf('lastTradePrice'),
      (value, former) => {
        figure.data = price(value);
        if (former) this.flash(last, value > former ? 'up' : 'down');
      },
    );
    const change = this.addText(row, () => `${price(this.quote['change'])}  ${price(this.quote['perChange'])}%`);
    this.places.follow(
      () => Math.sign(this.numberOf('change')),
      sign => (change.style.color = `var(--${['down', 'unchanged', 'up'][sign + 1] ?? ''})`),
    );
  }

  private flash(last: HTMLElement, direction: string): void {
    clearTimeout(this.rest);
    last.className = `moved-${direction}`;
    this.rest = setTimeout(() => (last.className = `settled-${direction}`), REST_MS);
  }

  private addRange(host: HTMLElement, title: string, low: string, high: string): void {
    const row = addRow(host);
    this.addText(row, () => price(this.quote[low]), small);
    addTitle(row, title, { ...small, textAlign: 'center' });
    this.addText(row, () => price(this.quote[high]), { ...small, ...atEnd });
    const bar = addBox(host, { position: 'relative', height: '9px', marginBottom: '4px' });
    addLine(bar, { inset: '3px 0', height: '3px', background: 'var(--line-2)' });
    const way = addLine(bar, { inset: '3px 0', height: '3px', transformOrigin: 'left' });
    const mark = addLine(bar, { height: '9px', borderLeft: '2px solid var(--text-1)' });
    const shareOf = (field: string) =>
      (this.numberOf(field) - this.numberOf(low)) / (this.numberOf(high) - this.numberOf(low) || 1);
    this.places.follow(
      () => shareOf('lastTradePrice'),
      last => {
        const open = shareOf('openPrice');
        way.style.transform = `translateX(${100 * Math.min(open, last)}%) scaleX(${Math.abs(last - open)})`;
        way.style.background = last < open ? 'var(--down)' : 'var(--up)';
        mark.style.transform = `translateX(${100 * last}%)`;
      },
    );
  }

  private addBook(host: HTMLElement): void {
    const sides = addBox(host, { display: 'flex', height: '270px' });
    for (const [side, { title, direction, ...look }] of SIDES.entries()) {
      const table = addBox(sides, { flex: '1', height: '100%' });
      const style: Style = { flexDirection: direction, gap: '8px' };
      const head = addRow(table, style);
      for (const name of ['#', 'Quantity', title]) addTitle(head, name, { ...small, ...atEnd });
      for (let level = 0; level < LEVELS; level++) {
        this.addLevel(addRow(table, { ...style, position: 'relative' }), look, () => this.book[side * LEVELS + level]);
      }
      this.addText(addRow(table), () => quantity(this.totalOf(side)), { ...strong, textAlign: 'center' });
    }
    const balance = addBox(host, { position: 'relative', height: '3px', background: 'var(--ch-ask)' });
    const bids = addLine(balance, { height: '3px', background: 'var(--ch-bid)', transformOrigin: 'left' });
    this.places.follow(
      () => this.totalOf(0) / (this.totalOf(0) + this.totalOf(1) || 1),
      share => (bids.style.transform = `scaleX(${share})`),
    );
  }

  private addLevel(
    row: HTMLElement,
    { colour, grows }: { readonly colour: string; readonly grows: string },
    read: () => DepthRow | undefined,
  ): void {
    const background = `color-mix(in srgb, var(${colour}) 22%, transparent)`;
    const bar = addLine(row, { height: '20px', background, transformOrigin: grows });
    this.places.follow(
      () => (read()?.depthQtyRaw ?? 0) / LARGEST_QUANTITY,
      share => (bar.style.transform = `scaleX(${share})`),
    );
    this.addText(row, () => quantity(read()?.depthSplit), { ...faint, ...atEnd });
    this.addText(row, () => quantity(read()?.depthQtyRaw), atEnd);
    this.addText(row, () => price(read()?.depthValueRaw), strong);
  }

  private addText(row: HTMLElement, read: () => string, style: Style = {}): HTMLElement {
    const cell = addCell(row, style);
    const figure = cell.appendChild(document.createTextNode(''));
    this.places.follow(read, value => (figure.data = value));
    return cell;
  }

  private numberOf(field: string): number {
    return Number(this.quote[field] ?? 0);
  }

  private totalOf(side: number): number {
    return this.book.reduce((sum, { depthType, depthQtyRaw }) => (depthType === side ? sum + depthQtyRaw : sum), 0);
  }
}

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
