/*
 * Renders a real grid whose owner sorts and searches on the server, drives the headers by DOM
 * events and checks what the owner was asked. The host component plays that owner and records sort
 * and search questions in one list, so a test compares arguments and order at once. The search
 * fields are loaded late, so the setup waits for them before a test begins.
 */
import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { InputFieldType } from '@app/constants/grids';
import { GridColumn } from '../grid-column';
import { GridOwner } from '../grid-owner';
import { GridComponent } from '../grid.component';
import './grid-header-search.component'; // loaded late by the header, which would take its time on a busy machine

@Component({
  imports: [GridComponent],
  template: `<app-grid [columnDefs]="columns" [rowData]="[]" [gridOptions]="{ context: { componentParent: this } }" />`,
})
class ServerListComponent implements GridOwner {
  readonly isServerSideSortingEnabled = true;
  /**
   * Behind the sortOrder getter, so the computed order in the header follows when a test changes
   * it.
   */
  readonly order = signal('ASC');
  readonly asked: unknown[] = [];
  readonly columns: GridColumn[] = [
    { field: 'name', headerName: 'Name', searchField: InputFieldType.TextBox },
    {
      field: 'sector',
      headerName: 'Sector',
      searchField: InputFieldType.Autocomplete,
      searchEntries: [{ label: 'Banks' }, { label: 'Energy' }],
    },
  ];
  readonly sortColumn = 'name';

  get sortOrder(): string {
    return this.order();
  }

  sortRows(...question: unknown[]): void {
    this.asked.push(question);
  }

  searchColumn(...question: unknown[]): void {
    this.asked.push(question);
  }
}

describe('ColumnHeaderComponent', () => {
  let fixture: ComponentFixture<ServerListComponent>;
  let list: ServerListComponent;
  // Throws while the cell is missing, which makes waitFor in the setup try again until the grid
  // has drawn its headers.
  const header = (index: number) => {
    const element = (fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('.ag-header-cell')[index];
    if (!element) throw new Error('The header is not there yet');
    return element;
  };

  beforeEach(async () => {
    fixture = TestBed.createComponent(ServerListComponent);
    list = fixture.componentInstance;
    const hasFields = () => {
      expect(header(1).querySelector('input')).not.toBeNull();
    };
    await vi.waitFor(hasFields, 20_000); // they are loaded late
  });

  function type(index: number, text: string): HTMLInputElement {
    const input = header(index).querySelector('input');
    if (!input) throw new Error('The header has no field');
    input.value = text;
    // Setting the value from a script fires no input event, so one is sent by hand.
    input.dispatchEvent(new Event('input', { bubbles: true }));
    return input;
  }

  it('asks the owner to sort, the other way round where it is sorted', () => {
    // Name is sorted ASC, so its click asks for DES; Sector is not the sorted column and starts
    // with ASC. The owner only records, so the order stays ASC until the test sets DES, and then
    // Name asks for ASC.
    header(0).click();
    header(1).click();
    list.order.set('DES');
    header(0).click();
    expect(list.asked).toEqual([
      ['name', 'DES'],
      ['sector', 'ASC'],
      ['name', 'ASC'],
    ]);
  });

  it('searches for a typed text on Enter, and for nothing when it is cleared', async () => {
    expect(header(0).querySelector('.clear')).toBeNull();
    const input = type(0, 'av');
    await fixture.whenStable();
    expect(list.asked).toEqual([]);
    input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    header(0).querySelector<HTMLElement>('.clear')?.click();
    // A click that got past the search field to the header would add a sort question here.
    expect(list.asked).toEqual([
      ['name', 'av'],
      ['name', ''],
    ]);
  });

  it('offers the entries that match what is typed', async () => {
    header(1).querySelector('input')?.dispatchEvent(new Event('focusin'));
    type(1, 'en');
    // "en" is in "Energy" but not in "Banks". The options are sought in the whole document because
    // Material draws them in an overlay outside the header.
    await vi.waitFor(() => {
      expect([...document.querySelectorAll('mat-option')].map(({ textContent }) => textContent.trim())).toEqual([
        'Energy',
      ]);
    });
    document.querySelector<HTMLElement>('mat-option')?.click();
    expect(list.asked).toEqual([['sector', 'Energy']]);
  });
});
