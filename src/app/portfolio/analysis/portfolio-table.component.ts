/*
 * Draws a plain table from a stream of rows. The names in displayColumns choose the columns and
 * set their order, and the definitions in columns say how each is shown; both are joined into one
 * list over which the head and the body loop, so the two can't differ in order. The text of a cell
 * is made first, and its colour is then chosen from that text.
 */
import { AsyncPipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { Observable } from 'rxjs';
import { conditionalClasses, formatNumberFilter } from '@app/core/formatting/number-display';
import { NO_NUMBER } from '@app/core/formatting/number-text';

const DEFAULT_DECIMALS = 2;

export type TableRow = Readonly<Record<string, number | string | undefined>>;

export interface TableColumn {
  /** The field of the row that is shown. */
  readonly property: string;
  /**
   * Without it the head has an empty cell in this place, so that the other headers stay above
   * their columns.
   */
  readonly header?: string;
  /** It is a gain or a loss, with its sign and its colour. */
  readonly colorCellText?: boolean;
  /**
   * It counts only together with colorCellText: other values are shown as they are.
   */
  readonly customDecimalPlaces?: number;
  readonly toolTipProperty?: string;
  /** Classes of the cell. */
  readonly align?: string;
}

/** A few rows that need neither sorting nor scrolling. */
@Component({
  selector: 'app-table',
  imports: [AsyncPipe],
  template: `
    <table class="grid">
      @if (!hideNgHeader()) {
        <thead>
          <tr>
            @for (column of shown(); track column.property) {
              @if (column.header) {
                <th scope="col" [class]="column.align">{{ column.header }}</th>
              } @else {
                <td></td>
              }
            }
          </tr>
        </thead>
      }
      <tbody>
        @for (row of dataStream() | async; track $index) {
          <tr>
            @for (column of shown(); track column.property) {
              <td [class]="classesOf(row, column)" [title]="row[column.toolTipProperty ?? ''] ?? ''">
                {{ textOf(row, column) }}
              </td>
            }
          </tr>
        }
      </tbody>
    </table>
  `,
})
export class PortfolioTableComponent {
  /**
   * Until it first emits, the table has no rows.
   */
  readonly dataStream = input.required<Observable<readonly TableRow[]>>();
  readonly columns = input.required<readonly TableColumn[]>();
  /** The columns that are shown, in their order. */
  readonly displayColumns = input.required<readonly string[]>();
  readonly hideNgHeader = input(false);

  /**
   * A name without a definition is left out: 'b', 'x', 'a' with definitions for a and b gives b,
   * then a.
   */
  protected readonly shown = computed(() =>
    this.displayColumns().flatMap(name => this.columns().find(({ property }) => property === name) ?? []),
  );

  protected textOf(row: TableRow, { property, colorCellText, customDecimalPlaces }: TableColumn): string {
    const value = row[property];
    if (!colorCellText) return String(value ?? '');
    // A customDecimalPlaces of 0 is kept, since only a missing one gives way to the default.
    return formatNumberFilter(value, customDecimalPlaces ?? DEFAULT_DECIMALS, NO_NUMBER, true);
  }

  protected classesOf(row: TableRow, column: TableColumn): string {
    const { colorCellText, align = '' } = column;
    const text = this.textOf(row, column);
    const colour = colorCellText ? conditionalClasses(text, 'green-text', 'red-text', 'blue-text') : '';
    return `${align} ${colour}`.trim();
  }
}
