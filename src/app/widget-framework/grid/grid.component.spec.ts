import { Directionality } from '@angular/cdk/bidi';
import { Component, signal, viewChild } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ActiveSymbol, CentralizedConfigDataService } from '@app/core/navigation/centralized-config-data.service';
import { DataState } from '../data-state/data-state';
import { GridColumn } from './grid-column';
import { ContextMenuItem, GridOwner } from './grid-owner';
import { GridComponent } from './grid.component';
import { RequestRows } from './rows/infinite-rows';
import { GridSwipeType, RowSwipe, SwipeButton } from './rows/swipe-button';

interface Stock {
  readonly exgStock: string;
  readonly sector?: string;
  readonly symbol?: string;
  readonly former?: string;
  price: number;
}

@Component({
  imports: [GridComponent],
  template: `<app-grid
    height="400px"
    [columnDefs]="columns()"
    [rowData]="rows()"
    [getRowNodeId]="nameOf()"
    [getFormerRowId]="formerNameOf"
    [gridOptions]="options"
    [viewUpdateInterval]="10"
    [autoGroupColumnDef]="{ field: 'exgStock' }"
    [groupIncludeFooter]="true"
    [groupIncludeTotalFooter]="withTotal()"
    [state]="state()"
    [requestRows]="requestRows()"
    [cacheBlockSize]="10"
    [pagination]="!!requestRows()"
    [swipperButtonsConfigArray]="buttons()"
    (rowSwipped)="swipes.push($event)"
    (rowClicked)="clicks.push($event.data)"
    (retry)="state.set('awaited')"
  />`,
})
class ListComponent implements GridOwner {
  readonly grid = viewChild.required<GridComponent<Stock>>(GridComponent);
  readonly columns = signal<GridColumn<Stock>[]>([
    { field: 'exgStock', headerName: 'Symbol' },
    { field: 'price', headerName: 'Price', sort: 'desc', aggFunc: 'sum' },
  ]);
  readonly rows = signal<Stock[]>([]);
  readonly nameOf = signal<((stock: Stock) => string) | undefined>(undefined);
  readonly formerNameOf = ({ former }: Stock) => former;
  readonly withTotal = signal(false);
  readonly state = signal<DataState>('there');
  readonly requestRows = signal<RequestRows<Stock> | undefined>(undefined);
  readonly buttons = signal<SwipeButton[]>([]);
  readonly options = { context: { componentParent: this } };
  readonly swipes: RowSwipe<Stock>[] = [];
  readonly clicks: unknown[] = [];
  readonly sold: unknown[] = [];

  symbolOfCell(_row: Stock, column: string): ActiveSymbol | undefined {
    return column === 'price' ? { exchangeCode: 'OPRA', symbolCode: 'ACME 100 C' } : undefined;
  }

  contextMenu(): ContextMenuItem[] {
    return [{ lanKey: 'SELL', callBackFn: 'sell' }];
  }

  sell(_item: ContextMenuItem, stock: Stock): void {
    this.sold.push(stock.exgStock);
  }
}

describe('GridComponent', () => {
  let fixture: ComponentFixture<ListComponent>;
  let list: ListComponent;

  const page = () => fixture.nativeElement as HTMLElement;
  const rowElements = () =>
    [...page().querySelectorAll<HTMLElement>('.ag-row')].sort(
      (one, other) => Number(one.getAttribute('row-index')) - Number(other.getAttribute('row-index')),
    );
  const shownRows = () =>
    rowElements().map(row => [...row.querySelectorAll('.ag-cell')].map(cell => cell.textContent.trim()).join(' '));
  const shows = (...rows: string[]) =>
    vi.waitFor(() => {
      expect(shownRows()).toEqual(rows);
    });

  async function show(...rows: Stock[]): Promise<void> {
    list.rows.set(rows);
    await fixture.whenStable();
  }

  beforeEach(async () => {
    const translations = {
      SELL: 'Sell',
      TOTAL: 'Total',
      NO_DATA_AVAILABLE: 'Nothing',
      TRY_AGAIN: 'Try again',
      PIN_LEFT: 'Left',
      RESET_COLUMNS: 'Reset',
    };
    TestBed.inject(LocalizationService).setTranslationsObject('en', { TRANSLATIONS: { EN: translations } }, 'EN', true);
    TestBed.inject(LocalizationService).activeLanguageCode = 'EN';
    fixture = TestBed.createComponent(ListComponent);
    list = fixture.componentInstance;
    await fixture.whenStable();
  });

  it('sorts rows anew when they change in place', async () => {
    const [a, b] = [
      { exgStock: 'a', price: 1 },
      { exgStock: 'b', price: 2 },
    ];
    await show(a, b);
    await shows('b 2', 'a 1');
    a.price = 3;
    list.grid().refreshGrid('a');
    await shows('a 3', 'b 2');
  });

  it('has its rows in the page as they are read, and the focus where it was', async () => {
    document.body.append(page());
    const [a, b, c] = [1, 2, 3].map(price => ({ exgStock: 'abc'.charAt(price - 1), price }));
    if (!a || !b || !c) return;
    const inPage = () => [...page().querySelectorAll('.ag-row')].map(row => row.textContent.trim().charAt(0)).join('');
    await show(a, b);
    await shows('b 2', 'a 1');
    list.grid().api?.setFocusedCell(1, 'exgStock');
    await show(a, b, c);
    await vi.waitFor(() => {
      expect(inPage()).toBe('cba');
    });
    expect(document.activeElement?.textContent.trim()).toBe('a');
    list.grid().setSortModel([{ colId: 'price', sort: 'asc' }]);
    await vi.waitFor(() => {
      expect(inPage()).toBe('abc');
    });
    page().remove();
  });

  it('tells under the pointer what a column says of the cell as it is by then', async () => {
    const a: Stock = { exgStock: 'a', price: 1 };
    list.columns.set([
      { field: 'exgStock', tooltipField: 'sector' },
      { field: 'price', tooltipValueGetter: ({ data }) => data && `${data.price} in all` },
    ]);
    await show(a);
    await shows('a 1');
    const titles = () =>
      [...page().querySelectorAll<HTMLElement>('.ag-row .ag-cell')].map(cell => {
        cell.dispatchEvent(new MouseEvent('mouseover', { bubbles: true }));
        return cell.title;
      });
    const tells = (...texts: string[]) =>
      vi.waitFor(() => {
        expect(titles()).toEqual(texts);
      });
    await tells('', '1 in all');
    list.rows.set([{ ...a, sector: 'Banks' }]);
    await tells('Banks', '1 in all');
  });

  it('has no row on a tablet that is too low for a finger', () => {
    const grid = list.grid();
    grid.rowHeight = 26;
    expect(grid.ownRowHeight).toBe(26);
    const device = vi.spyOn(TestBed.inject(DeviceInformationService), 'isTabletDevice', 'get').mockReturnValue(true);
    expect(grid.ownRowHeight).toBe(40);
    device.mockRestore();
  });

  it('keeps the keyboard on its row while the list is sorted anew around it', async () => {
    document.body.append(page());
    const [a, b] = [
      { exgStock: 'a', price: 1 },
      { exgStock: 'b', price: 2 },
    ];
    await show(a, b);
    await shows('b 2', 'a 1');
    list.grid().api?.setFocusedCell(1, 'exgStock');
    a.price = 3;
    list.grid().refreshGrid('a');
    await shows('a 3', 'b 2');
    expect(list.grid().api?.getFocusedCell()?.rowIndex).toBe(0);
    expect(document.activeElement?.textContent.trim()).toBe('a');
  });

  it('keeps the keyboard on its row while others come and go, and in the list when that row goes', async () => {
    document.body.append(page());
    const [a, b, c] = [1, 2, 3].map(price => ({ exgStock: 'abc'.charAt(price - 1), price }));
    const focused = () => document.activeElement?.textContent.trim();
    if (!a || !b || !c) return;
    await show(a, b);
    await shows('b 2', 'a 1');
    list.grid().api?.setFocusedCell(0, 'exgStock');
    await show(a, b, c);
    await shows('c 3', 'b 2', 'a 1');
    expect(list.grid().api?.getFocusedCell()?.rowIndex).toBe(1);
    expect(focused()).toBe('b');
    list.grid().updateRows([c], true);
    await shows('b 2', 'a 1');
    expect(focused()).toBe('b');
    await show(a);
    await shows('a 1');
    expect(focused()).toBe('a');
    page().remove();
  });

  it('keeps every row of a name, also when new ones take their place', async () => {
    list.nameOf.set(({ exgStock }) => exgStock);
    for (const first of [5, 7]) {
      await show({ exgStock: 'a', price: first }, { exgStock: 'b', price: 4 }, { exgStock: 'a', price: 3 });
      await shows(`a ${first}`, 'b 4', 'a 3');
    }
  });

  it('stays with the row to which the focus comes back, whatever has moved meanwhile', async () => {
    document.body.append(page());
    const [a, b, c, d] = [1, 2, 3, 4].map(price => ({ exgStock: 'abcd'.charAt(price - 1), price }));
    if (!a || !b || !c || !d) return;
    await show(a, b);
    await shows('b 2', 'a 1');
    list.grid().api?.setFocusedCell(1, 'exgStock');
    const cell = document.activeElement as HTMLElement;
    cell.blur(); // a window has it
    await show(a, b, c);
    await shows('c 3', 'b 2', 'a 1');
    cell.focus();
    await show(a, b, c, d);
    await shows('d 4', 'c 3', 'b 2', 'a 1');
    expect(document.activeElement?.textContent.trim()).toBe('a');
    page().remove();
  });

  it('leads on to the row that has taken the place of his, wherever that stands', async () => {
    document.body.append(page());
    list.nameOf.set(({ exgStock }) => exgStock);
    const [a, b, c, d] = [1, 2, 3, 4].map(price => ({ exgStock: 'abcd'.charAt(price - 1), price, symbol: 'GLF~1010' }));
    if (!a || !b || !c || !d) return;
    await show(a, b, c);
    await shows('c 3', 'b 2', 'a 1');
    page()
      .querySelector('[row-id=b] .ag-cell')
      ?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
    list.grid().api?.setFocusedCell(1, 'exgStock');
    await show(a, c, { ...d, former: 'b' });
    await shows('d 4', 'c 3', 'a 1');
    expect(document.activeElement?.textContent.trim()).toBe('d');
    page().remove();
  });

  it('leads there also when the row came while a window had the focus, and follows the keys from there', async () => {
    document.body.append(page());
    list.nameOf.set(({ exgStock }) => exgStock);
    const [a, b, c, d] = [1, 2, 3, 4].map(price => {
      const exgStock = 'abcd'.charAt(price - 1);
      return { exgStock, price, symbol: exgStock === 'd' ? 'GLF~b' : `GLF~${exgStock}` };
    });
    if (!a || !b || !c || !d) return;
    const window = document.body.appendChild(document.createElement('div'));
    window.className = 'cdk-overlay-container';
    const field = window.appendChild(document.createElement('input'));
    const marked = () => [...page().querySelectorAll('.has-cursor')].map(row => row.getAttribute('row-id'));
    const keys = TestBed.inject(CentralizedConfigDataService);
    await show(a, b, c);
    await shows('c 3', 'b 2', 'a 1');
    page()
      .querySelector('[row-id=b] .ag-cell')
      ?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
    list.grid().api?.setFocusedCell(1, 'exgStock');
    field.focus();
    await show(a, c, { ...d, former: 'b' });
    await shows('d 4', 'c 3', 'a 1');
    expect(marked()).toEqual(['d']);

    page().querySelector<HTMLElement>('[row-id=c] .ag-cell')?.focus(); // what stands where his row has been
    expect(document.activeElement?.textContent.trim()).toBe('d');
    list.grid().api?.setFocusedCell(2, 'exgStock');
    expect(marked()).toEqual(['a']);
    expect(keys.symbolOfKeys).toMatchObject({ exchangeCode: 'GLF', symbolCode: 'a' });
    list.grid().api?.setFocusedCell(2, 'price');
    expect(keys.symbolOfKeys).toMatchObject({ exchangeCode: 'OPRA', symbolCode: 'ACME 100 C' });
    window.remove();
    page().remove();
  });

  it('goes to the ends of the row by Home and End, with Control to those of the list', async () => {
    document.body.append(page());
    await show(...[3, 2, 1].map(price => ({ exgStock: 'abc'.charAt(3 - price), price })));
    await shows('a 3', 'b 2', 'c 1');
    list.grid().api?.setFocusedCell(1, 'exgStock');
    const after = (key: string, ctrlKey = false) => {
      const event = new KeyboardEvent('keydown', { key, ctrlKey, bubbles: true, cancelable: true });
      document.activeElement?.dispatchEvent(event);
      return document.activeElement?.textContent.trim();
    };
    expect([after('End'), after('Home'), after('End', true), after('Home', true)]).toEqual(['2', 'b', '1', 'a']);
    page().remove();
  });

  it('moves a row by Alt and an arrow, where rows can be put in order', async () => {
    document.body.append(page());
    list.columns.set([{ field: 'exgStock', rowDrag: true }]);
    await show(...['a', 'b', 'c'].map(exgStock => ({ exgStock, price: 1 })));
    await shows('a', 'b', 'c');
    list.grid().api?.setFocusedCell(0, 'exgStock');
    const press = (key: string) =>
      document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, altKey: true, bubbles: true }));
    press('ArrowDown');
    await shows('b', 'a', 'c');
    expect(list.grid().focusedElement?.textContent.trim()).toBe('a');
    press('ArrowUp');
    await shows('a', 'b', 'c');
    page().remove();
  });

  it('keeps rows, columns and their order in a control for another direction', async () => {
    await show({ exgStock: 'a', price: 1 });
    await shows('a 1');
    list.grid().api?.moveColumns(['price'], 0);
    TestBed.inject(Directionality).valueSignal.set('rtl');
    await fixture.whenStable();
    await vi.waitFor(() => {
      expect(page().querySelector('.ag-rtl')).not.toBeNull();
      expect(
        list
          .grid()
          .api?.getAllDisplayedColumns()
          .map(column => column.getColId()),
      ).toEqual(['price', 'exgStock']);
      expect(shownRows()).toHaveLength(1);
    });
  });

  it('begins with what is held at the start, for screen readers too, in both directions', async () => {
    document.body.append(page());
    list.columns.update(([name = {}, price = {}]) => [{ ...name, pinned: true }, price]);
    await show({ exgStock: 'a', price: 1 });
    const cells = (row: string) =>
      [...page().querySelectorAll(`${row} [aria-colindex]`)].map(cell => [cell.ariaColIndex, cell.textContent.trim()]);
    for (const direction of ['ltr', 'rtl'] as const) {
      TestBed.inject(Directionality).valueSignal.set(direction);
      await vi.waitFor(() => {
        expect(page().querySelector(`.ag-${direction}`)).not.toBeNull();
        expect(cells('.ag-row')[0]).toEqual(['1', 'a']);
        expect(cells('.ag-header-row')[0]).toEqual(['1', 'Symbol']);
      });
    }
    list.grid().api?.setFocusedCell(0, 'exgStock');
    expect(list.grid().focusedElement?.textContent.trim()).toBe('a');
    page().remove();
  });

  it('puts groups before their members and totals after them, and folds them', async () => {
    list.columns.update(([, price = {}]) => [{ field: 'sector', rowGroup: true }, price]);
    list.withTotal.set(true);
    await show(
      { exgStock: 'a', price: 1, sector: 'Banks' },
      { exgStock: 'b', price: 5, sector: 'Energy' },
      { exgStock: 'c', price: 2, sector: 'Banks' },
      { exgStock: 'd', price: 4, sector: 'Energy' },
      { exgStock: 'e', price: 7, sector: 'Retail' },
    );
    const energy = ['Energy 9', 'b 5', 'd 4', 'Total Energy 9'];
    await shows(...energy, 'e 7', 'Banks 3', 'c 2', 'a 1', 'Total Banks 3', 'Total 19');

    page().querySelector<HTMLElement>('.group-head')?.click();
    await shows('Energy 9', 'e 7', 'Banks 3', 'c 2', 'a 1', 'Total Banks 3', 'Total 19');
    expect(rowElements()[0]?.ariaExpanded).toBe('false');
  });

  it("offers the owner's menu for a cell, and calls him with the row", async () => {
    await show({ exgStock: 'a', price: 1 });
    await shows('a 1');
    page()
      .querySelector('.ag-cell')
      ?.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true }));
    const entry = await vi.waitFor(() => {
      const found = document.querySelector<HTMLElement>('[role=menuitem]');
      expect(found?.textContent).toContain('Sell');
      return found;
    });
    entry?.click();
    expect(list.sold).toEqual(['a']);
  });

  it('pins a column and finds the way back by its menu', async () => {
    await show({ exgStock: 'a', price: 1 });
    await shows('a 1');
    const choose = async (text: string) => {
      page().querySelector<HTMLElement>('[col-id=price] .menu-button')?.click();
      const entry = await vi.waitFor(() => {
        const found = [...document.querySelectorAll<HTMLElement>('[role^=menuitem]')];
        expect(found.map(({ textContent }) => textContent.trim())).toContain(text);
        return found.find(({ textContent }) => textContent.trim() === text);
      });
      entry?.click();
      await fixture.whenStable();
    };
    const pinned = () => list.grid().api?.getColumn('price')?.getPinned();
    await choose('Left');
    expect(pinned()).toBe('left');
    await choose('Reset');
    expect(pinned()).toBeNull();
  });

  it('shows that rows are on their way, and keeps those that it has', async () => {
    list.state.set('awaited');
    await vi.waitFor(() => {
      expect(page().querySelector('.ghosts')).not.toBeNull();
    });
    await show({ exgStock: 'a', price: 1 });
    await shows('a 1');
    await vi.waitFor(() => {
      expect(page().querySelector('.progress-line')).not.toBeNull();
    });
  });

  it('presses the button of the row that stands there now', async () => {
    list.buttons.set([{ buttonKey: 'S', swipeType: GridSwipeType.RightSwipe, buttonText: 'S' }]);
    const [a, b, c] = [9, 5, 1].map((price, index) => ({ exgStock: 'abc'.charAt(index), price }));
    if (!a || !b || !c) return;
    await show(a, b, c);
    await shows('a 9', 'b 5', 'c 1');
    await vi.waitFor(() => {
      expect(page().querySelectorAll('.swipe-btn')).toHaveLength(3);
    });
    c.price = 10;
    list.grid().refreshGrid('c');
    await shows('c 10', 'a 9', 'b 5');
    rowElements()[0]?.querySelector<HTMLElement>('.swipe-btn')?.click();
    expect(list.swipes.map(({ rowNode, clickedButton }) => [rowNode?.data, clickedButton])).toEqual([[c, 'S']]);
  });

  it('goes on asking for blocks when some have failed', async () => {
    const asked: number[] = [];
    list.requestRows.set(start => {
      asked.push(start);
      if (asked.length < 3) return Promise.reject(new Error('busy'));
      return Promise.resolve({ data: [{ exgStock: 'a', price: 1 }], lastRow: 1 });
    });
    await fixture.whenStable();
    for (let failures = 1; failures < 3; failures++) {
      await vi.waitFor(() => {
        expect(asked).toHaveLength(failures);
      });
      list.grid().tryAgain();
    }
    await shows('a 1');
  });

  it('does by Enter what a click does', async () => {
    const stock = { exgStock: 'a', price: 1 };
    await show(stock);
    await shows('a 1');
    page()
      .querySelector('.ag-cell')
      ?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    await vi.waitFor(() => {
      expect(list.clicks).toEqual([stock]);
    });
  });

  it('says that there is nothing, or what went wrong', async () => {
    await vi.waitFor(() => {
      expect(page().textContent).toContain('Nothing');
    });
    list.state.set({ kind: 'refused', reason: 'No connection' });
    await fixture.whenStable();
    expect(page().textContent).toContain('No connection');
    page().querySelector<HTMLElement>('.state button')?.click();
    expect(list.state()).toBe('awaited');
  });

  it('never says that there is nothing where it begins with rows', async () => {
    const other = TestBed.createComponent(ListComponent);
    other.componentInstance.rows.set([{ exgStock: 'a', price: 1 }]);
    const element = other.nativeElement as HTMLElement;
    const said: string[] = [];
    const changes = new MutationObserver(() => said.push(element.textContent));
    changes.observe(element, { childList: true, subtree: true, characterData: true });
    await vi.waitFor(() => {
      expect(element.querySelector('.ag-row')?.textContent).toContain('a');
    });
    changes.disconnect();
    expect(said.filter(text => text.includes('Nothing'))).toEqual([]);
  });

  it('keeps the rows that it has when new ones fail to come', async () => {
    await show({ exgStock: 'a', price: 1 });
    await shows('a 1');
    list.state.set({ kind: 'refused', reason: 'No connection' });
    await vi.waitFor(() => {
      expect(page().querySelector('.beside-rows')?.textContent).toContain('No connection');
    });
    expect(shownRows()).toEqual(['a 1']);
  });
});
