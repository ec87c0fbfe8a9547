import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { IInnerHeaderAngularComp } from 'ag-grid-angular';
import { IHeaderParams } from 'ag-grid-community';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { GridColumn, describedColumn } from '../grid-column';
import { GridContext } from '../grid-owner';
import { GridHeaderSearchComponent } from './grid-header-search.component';

/**
 * The text of a column header, with the button of the column's menu, its search field, and the sort arrow when the
 * back end sorts. The control around it sorts the rows that are here.
 */
@Component({
  selector: 'app-column-header',
  imports: [GridHeaderSearchComponent, IconComponent],
  template: `
    <span class="title">
      <span class="ag-header-cell-text">{{ title() }}</span>
      @if (serverOrder(); as order) {
        <app-icon [name]="order === 'ASC' ? 'fa-arrow-up icon--small' : 'fa-arrow-down icon--small'" />
      }
    </span>
    @if (hasMenu()) {
      <button
        class="menu-button"
        type="button"
        tabindex="-1"
        [attr.aria-label]="texts.COLUMN_MENU"
        [attr.aria-description]="title()"
        (click)="openMenu($event)"
      >
        <app-icon name="chevron-down icon--small" />
      </button>
    }
    @if (hasSearch() && params(); as params) {
      @defer (on immediate) {
        <app-grid-header-search [column]="params.column" [context]="params.context" />
      }
    }
  `,
  styleUrl: './column-header.component.scss',
})
export class ColumnHeaderComponent implements IInnerHeaderAngularComp {
  protected readonly texts = injectTexts();
  private readonly destroyRef = inject(DestroyRef);

  protected readonly params = signal<IHeaderParams<unknown, GridContext> | undefined>(undefined);
  protected readonly title = computed(() => this.params()?.displayName ?? '');
  protected readonly hasMenu = computed(() => {
    const params = this.params();
    return !!params?.context.baseGridComponent?.hasColumnMenu(params.column);
  });
  /** Few lists have a search, and it brings the calendar with it. */
  protected readonly hasSearch = computed(() => !!this.described()?.searchField);
  /** "ASC" or "DES" on the column by which the back end has sorted. */
  protected readonly serverOrder = computed(() => {
    const owner = this.owner();
    return owner?.isServerSideSortingEnabled && owner.sortColumn === this.field() ? owner.sortOrder : undefined;
  });

  agInit(params: IHeaderParams<unknown, GridContext>): void {
    this.take(params);
    const listening = new AbortController();
    this.destroyRef.onDestroy(() => {
      listening.abort();
    });
    const { eGridHeader } = params;
    const { signal } = listening;
    eGridHeader.addEventListener(
      'click',
      () => {
        this.sortOnServer();
      },
      { signal },
    );
    eGridHeader.addEventListener(
      'keydown',
      event => {
        this.onKey(event);
      },
      { signal },
    );
    eGridHeader.addEventListener(
      'contextmenu',
      event => {
        this.openMenu(event);
      },
      { signal },
    );
  }

  refresh(params: IHeaderParams<unknown, GridContext>): boolean {
    this.take(params);
    return true;
  }

  protected openMenu(event: Event): void {
    const params = this.params();
    event.stopPropagation();
    if (!params || !this.hasMenu()) return;
    event.preventDefault();
    params.context.baseGridComponent?.openColumnMenu(params.column, params.eGridHeader);
  }

  /** Screen readers say the name of the column before each of its cells: without one the menu would be part of it. */
  private take(params: IHeaderParams<unknown, GridContext>): void {
    this.params.set(params);
    params.eGridHeader.setAttribute('aria-label', params.displayName);
  }

  private onKey(event: KeyboardEvent): void {
    if (event.target !== this.params()?.eGridHeader) return;
    if (event.key === 'ArrowDown' && event.altKey) this.openMenu(event);
    else if (event.key === 'Enter') this.sortOnServer();
  }

  /** The other way round on the column that is sorted already. */
  private sortOnServer(): void {
    const owner = this.owner();
    if (!owner?.isServerSideSortingEnabled || this.described()?.sortable === false) return;
    owner.sortRows?.(this.field(), this.serverOrder() === 'ASC' ? 'DES' : 'ASC');
  }

  private described(): GridColumn | undefined {
    const column = this.params()?.column;
    return column && describedColumn(column);
  }

  private owner(): GridContext['componentParent'] {
    return this.params()?.context.componentParent;
  }

  private field(): string {
    const column = this.params()?.column;
    return column?.getColDef().field ?? column?.getColId() ?? '';
  }
}
