/*
 * Draws the pager for one state of a list at a time, clicks both buttons and compares what was
 * emitted. The buttons are only marked as disabled, so a click on a closed way does arrive and
 * must emit nothing.
 */
import { TestBed } from '@angular/core/testing';
import { LocalizationService } from '@app/core/localization/localization.service';
import { PagerComponent } from './pager.component';
import { Pagination, countedPages } from './pagination';

const language = { PREVIOUS: 'Previous', NEXT: 'Next', OF: 'of' };

describe('PagerComponent', () => {
  // Name, state, text shown and ways open. 45 records by 20 make 2.25, so 3 pages; 40 make exactly
  // 2; none still make 1. Without a count, only `hasMore` opens the way on.
  it.each<[string, Pagination, string, string[]]>([
    ['the first of three pages', countedPages(1, 20, 45), '1 of 3', ['next']],
    ['a page between', countedPages(2, 20, 45), '2 of 3', ['previous', 'next']],
    ['the last page, exactly filled', countedPages(2, 20, 40), '2 of 2', ['previous']],
    ['an empty list', countedPages(1, 20, 0), '1 of 1', []],
    ['a list that nobody counted', { currentPage: 1, pageSize: 20, hasMore: true }, '1', ['next']],
    ['the end of a list that nobody counted', { currentPage: 4, pageSize: 20 }, '4', ['previous']],
  ])('leads on from %s', async (_, pagination, place, ways) => {
    TestBed.configureTestingModule({ providers: [{ provide: LocalizationService, useValue: { language } }] });
    const fixture = TestBed.createComponent(PagerComponent);
    fixture.componentRef.setInput('pagination', pagination);
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;

    const taken: string[] = [];
    fixture.componentInstance.previous.subscribe(() => taken.push('previous'));
    fixture.componentInstance.next.subscribe(() => taken.push('next'));
    // The input stays the same between clicks, so both are judged on the same page.
    for (const button of element.querySelectorAll('button')) button.click();

    expect(element.textContent.trim()).toBe(place);
    expect(taken).toEqual(ways);
  });
});
