/*
 * Keeps the state behind a paged table of orders: a signal with the current pagination and a fixed
 * list of three orders. A step from the template replaces the whole pagination value. The orders
 * do not depend on the page, so turning it leaves the list as it is.
 */
import { Component, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { PAGE_SIZES, countedPages } from '@app/widget-framework/shared-controls/pagination';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-page-section',
  imports: [FIELD, IconButtonComponent, IconComponent, MatButton, PagerComponent, SayPipe, SelectFieldComponent],
  templateUrl: './page-section.component.html',
})
export class PageSectionComponent {
  protected readonly pagination = signal(countedPages(1, PAGE_SIZES[0], 45));
  protected readonly orders = [
    { id: 480217, pair: 'st-filled', en: 'Filled', ar: 'منفذ', symbol: 'AVRB', quantity: '500', price: '42.30' },
    { id: 480102, pair: 'st-rejected', en: 'Rejected', ar: 'مرفوض', symbol: 'ORNT', quantity: '900', price: '41.90' },
    {
      id: 479431,
      pair: 'st-cancelled',
      en: 'Cancelled',
      ar: 'ملغى',
      symbol: 'SNDC',
      quantity: '2,500',
      price: '26.50',
    },
  ];

  /**
   * Takes the current page out of the signal and counts the pages afresh, so a step of 1 on page 1
   * asks for page 2 and -1 goes back. The page size and the 45 repeat the arguments of the initial
   * value, so both places must change together.
   */
  protected turn(step: number): void {
    this.pagination.update(({ currentPage }) => countedPages(currentPage + step, PAGE_SIZES[0], 45));
  }
}
