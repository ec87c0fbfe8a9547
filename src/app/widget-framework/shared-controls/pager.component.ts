import { Component, computed, input, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconButtonComponent } from './icon-button.component';
import { Pagination } from './pagination';

/**
 * Leads through a list that comes in pages; what the list counts stands inside:
 * `<app-pager [pagination]="paginationData" (previous)="loadPreviousPage()" (next)="loadNextPage()">45 orders</app-pager>`.
 */
@Component({
  selector: 'app-pager',
  imports: [IconButtonComponent],
  template: `
    <span class="grow muted"><ng-content /></span>
    <button
      appIconButton="uni-angle-left"
      [aria-label]="texts.PREVIOUS"
      [attr.aria-disabled]="isFirst()"
      (click)="isFirst() || previous.emit()"
    ></button>
    <span aria-live="polite">{{ place() }}</span>
    <button
      appIconButton="uni-angle-right"
      [aria-label]="texts.NEXT"
      [attr.aria-disabled]="isLast()"
      (click)="isLast() || next.emit()"
    ></button>
  `,
  host: { class: 'pager' },
})
export class PagerComponent {
  readonly pagination = input.required<Pagination>();
  readonly previous = output();
  readonly next = output();

  protected readonly texts = injectTexts();

  // A button that were disabled on the last page would lose the focus of whoever pages by keyboard.
  protected readonly isFirst = computed(() => this.pagination().currentPage <= 1);
  protected readonly isLast = computed(() => {
    const { currentPage, noOfPages, hasMore } = this.pagination();
    return noOfPages === undefined ? !hasMore : currentPage >= noOfPages;
  });
  protected readonly place = computed(() => {
    const { currentPage, noOfPages } = this.pagination();
    return noOfPages === undefined ? `${currentPage}` : `${currentPage} ${this.texts.OF} ${noOfPages}`;
  });
}
