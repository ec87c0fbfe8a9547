/*
 * Draws cell renderers from parameters alone, without a grid, and reads their text, classes and
 * images. Tables cover what is shown for a given value, while single tests cover live rows, key
 * presses, repeated refreshes and image addresses. The last two groups deal with the check cell,
 * whose state lies in the row node, and with the date formatter when a value is no date.
 */
import { TestBed } from '@angular/core/testing';
import { IRowNode } from 'ag-grid-community';
import { UserState } from '@auth/user-state';
import { GridDisplayMode } from '@app/constants/grids';
import { StrikeComparison } from '@app/constants/option-chain';
import { PriceImages } from '@app/core/price/price-images.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { cellRenderers } from './cell-renderers';
import { GridValueFormatters } from './grid-value-formatters';
import { cellParams, drawCell, textOf } from './testing';
import { WatchlistCheckCellRenderer } from './watchlist-check-cell-renderer';

const row = { exchangeCode: 'GLF', symbolCode: '1010' };

describe('cell renderers', () => {
  const { change, companyLogo, exerciseStatus, milliseconds, orderSide, paymentPlan, riskClass, text, tick } =
    cellRenderers;

  it.each([
    ['a fall', change, { data: row, value: -1250.5 }, '−1,250.50', 'red-text'],
    ['no change', change, { data: row, value: 0 }, '0.00', ''],
    ['a risk class', riskClass, { value: 3 }, '3', 'store-watchlist-risk-number-3'],
    ['no risk class', riskClass, { value: 0 }, '', 'store-watchlist-risk-number-null'],
    ['a text that is none', text, { value: 'null' }, '--', ''],
    ['no text', text, {}, '', ''],
    ['an unknown state', exerciseStatus, { data: { status: '6' } }, '', ''],
    ['milliseconds without a time zone', milliseconds, { value: 5, dateFormat: 'YYYY' }, '', ''],
    ['a row that is still on its way', change, {}, '', ''],
    ['many shares', orderSide, { value: 'Buy', data: { filledQty: 2e9 }, decimalPlaces: 0 }, 'Buy2,000 M', ''],
  ] as const)('show %s', (_, renderer, params, shown, className) => {
    const cell = drawCell<object>(renderer, params);
    expect(textOf(cell)).toBe(shown);
    // An empty class name means that only the text is checked.
    if (className) expect((cell.nativeElement as HTMLElement).querySelector(`.${className}`)).not.toBeNull();
  });

  it('follow their symbol without a refresh of the grid', () => {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1010']);
    stock.setValues({ change: 1 });
    // The value stays at the 1 of the first drawing, while getValue reads the stock. A cell with a
    // live row has to take the latter.
    const cell = drawCell(change, { data: stock, value: 1, getValue: () => stock.change });
    stock.setValues({ change: -2 });
    // The cell gets neither a refresh nor new parameters, so the -2.00 has to come from the stock
    // itself.
    stock.wake();
    TestBed.tick();
    expect(textOf(cell)).toBe('−2.00');
  });

  it('write the change of the day in two lines', () => {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1020']);
    stock.setValues({ lastTradePrice: 118.6, change: -1.4, perChange: -1.17 });
    // The escapes are the true minus sign, not a hyphen, and the texts of the two lines follow
    // each other without a space.
    expect(textOf(drawCell(cellRenderers.changeLines, { data: stock }))).toBe('\u22121.40\u22121.17%');
  });

  it('press their button also when the keyboard stands on the cell', () => {
    const owner = { buttonClicked: vi.fn(), onRowAction: vi.fn() };
    const shared = { data: { label: 'Cancel' }, context: { componentParent: owner } };
    const action = { iconClass: 'bell', callBackFn: 'onRowAction' };
    for (const renderer of [cellRenderers.button, cellRenderers.action]) {
      // The key goes to the cell element of the grid and not to the button, which has a tabindex
      // of -1 and is passed over by Tab.
      const eGridCell = document.createElement('div');
      drawCell<object>(renderer, { ...shared, action, eGridCell });
      eGridCell.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    }
    expect(owner.buttonClicked).toHaveBeenCalledExactlyOnceWith(shared.data);
    // This action has no callBackParams, so the item itself is the first argument, before the row
    // and the key press that set it off.
    expect(owner.onRowAction).toHaveBeenCalledExactlyOnceWith(action, shared.data, expect.any(KeyboardEvent));
  });

  it('keep the arrow of the last move that was known', () => {
    const cell = drawCell(tick, { value: 1 });
    const path = () => (cell.nativeElement as HTMLElement).querySelector('path')?.getAttribute('d');
    const up = path();
    const instance = cell.componentInstance;
    // A 2 is no move that the cell knows, so the arrow drawn for 1 stays; the -1 further down does
    // change it.
    instance.refresh(cellParams({ value: 2 }));
    cell.detectChanges();
    expect(path()).toBe(up);
    instance.refresh(cellParams({ value: -1 }));
    cell.detectChanges();
    expect(path()).not.toBe(up);
  });

  it('show a payment plan again and again without touching its row', () => {
    // Frozen, so that a renderer that writes to its row throws here instead of spoiling the second
    // drawing unnoticed.
    const data = Object.freeze({ activatedDate: '20250301', nextPayDate: '20250401', amount: 1500, currency: 'KWD' });
    const first = textOf(drawCell(paymentPlan, { data }));
    expect(first).toContain('1,500.00 KWD');
    expect(textOf(drawCell(paymentPlan, { data }))).toBe(first);
  });

  it('tell no foreign host who the user is', async () => {
    // The user state is shared by the whole run, which is why the session is set back at the end.
    UserState.getInstance().metaSession = 'secret';
    const address = 'https://elsewhere.example/logo?id=1';
    const cell = drawCell(companyLogo, { value: address, baseUrlType: true });
    await cell.whenStable();
    cell.detectChanges();
    // Although baseUrlType asks for the address to be completed, a full address on another host
    // has to come out unchanged.
    expect((cell.nativeElement as HTMLElement).querySelector('img')?.src).toBe(address);
    expect(TestBed.inject(PriceImages).getImageAddress(address)).not.toContain('secret');
    UserState.getInstance().metaSession = '';
  });

  it.each([
    [StrikeComparison.None, 50, 'red-text'],
    [StrikeComparison.None, 51, 'green-text'],
    [StrikeComparison.Higher, 51, 'option-blue-background'],
    [StrikeComparison.Higher, 50, ''],
    [StrikeComparison.Lower, 49, 'option-blue-background'],
    [StrikeComparison.Lower, 50, ''],
  ])('mark a strike (side %d, strike %d)', (optionSide, strikePrice, expected) => {
    // The last price is 50 in each case. For None an equal strike is red, because 50 < 50 is
    // false; Higher and Lower need a real difference and leave an equal strike unmarked.
    const context = { componentParent: { baseObj: { lastTradedPrice: 50 } } };
    const data = { callObject: { strikePrice } };
    // The mode is needed: outside the option chain outerClass is empty before any price is
    // compared.
    const cell = drawCell(text, { mode: GridDisplayMode.OptionChain, optionSide, context, data });
    expect(cell.componentInstance.outerClass).toBe(expected);
  });
});

describe('WatchlistCheckCellRenderer', () => {
  it('keeps the mark with the row, not with the cell', () => {
    // Stands in for the selection that a grid keeps with its row; cells reach it only through the
    // node.
    let isMarked = false;
    const node = {
      isSelected: () => isMarked,
      setSelected: (selected: boolean) => (isMarked = selected),
      addEventListener: () => undefined,
      removeEventListener: () => undefined,
    } as unknown as IRowNode;
    const create = () => {
      const cell = new WatchlistCheckCellRenderer();
      cell.init(cellParams({ node }));
      return cell;
    };
    const first = create();
    first.toggleChecked();
    // The first cell is gone before the second is made, so the mark can only have come from the
    // node.
    first.destroy();
    expect(create().getGui().querySelector('.wl-checked')).not.toBeNull();
  });
});

describe('GridValueFormatters', () => {
  beforeEach(() => {
    // The service is not kept, only created; the formatter is called on its class and is handed
    // none.
    TestBed.inject(CommonHelperService);
  });

  it.each([null, undefined, '', 'null', 'soon'])('shows %o as no date', value => {
    expect(GridValueFormatters.dateCellFormatter(cellParams({ value }))).toBe('-- --');
    // A row that is a total stays blank where others show dashes for a date they lack.
    const total = cellParams({ value, data: { isHoldingTotalEntry: true } });
    expect(GridValueFormatters.dateCellFormatter(total)).toBe('');
  });
});
