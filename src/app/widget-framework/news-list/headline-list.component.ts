/*
 * Draws rows of headlines and, below them, the state of the search and a button for the next page.
 * State, paging and retry come from `found`, but the rows come from `items`, so the parent can
 * keep old rows while a new search runs. A click only emits the row through `chosen`; the parent
 * decides what is opened and hands it back as `opened`, which must be the same object as in
 * `items` to be marked.
 */
import { Component, computed, input, output } from '@angular/core';
import { FoundHeadlines } from '@app/stores/market-data/news/found-headlines';
import { NewsAnnouncementEntity } from '@app/stores/market-data/news/news-announcement-entity';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DataStateComponent } from '../data-state/data-state.component';
import { ContentDisplayBoxComponent } from '../small-screens/content-display-box.component';

/** Headlines one below the other, whose articles are opened by a click, and a button for more of them. */
@Component({
  selector: 'app-headline-list',
  imports: [ContentDisplayBoxComponent, DataStateComponent],
  template: `
    <ul>
      @for (item of items(); track item.id) {
        @let shown = item.live();
        @let isOpened = item === opened();
        <li>
          <button
            type="button"
            class="article-row"
            [class.active]="isOpened"
            [attr.aria-current]="isOpened || null"
            (click)="chosen.emit(item)"
          >
            <app-content-display-box
              [title]="isNews() ? shown.headline : shown.heading"
              [isNews]="isNews()"
              [imageUrl]="shown.imgURL"
              [fullDescription]="shown.footer"
            />
          </button>
        </li>
      }
    </ul>
    @if (!isRenewed()) {
      <app-data-state
        [state]="found().state()"
        [isLine]="!!items().length"
        [message]="emptyText()"
        (retry)="found().askAgain()"
      />
    }
    @if (found().hasMore()) {
      <button type="button" class="btn more" (click)="found().loadNextPage()">{{ texts.LOAD_MORE }}</button>
    }
  `,
  styleUrl: './headline-list.component.scss',
})
export class HeadlineListComponent {
  readonly found = input.required<FoundHeadlines>();
  /**
   * May differ from `found().items()`. With 20 old rows here and a new search that is awaited and
   * still empty, `isRenewed` is true and the state display is left out. Without any rows it is
   * shown, and not as a mere line.
   */
  readonly items = input.required<readonly NewsAnnouncementEntity[]>();
  /** Of announcements it is false. */
  readonly isNews = input(true);
  /** Its text stands beside the list. */
  readonly opened = input<NewsAnnouncementEntity>();
  readonly emptyText = input.required<string>();
  /**
   * Emitted at each click, also for the row that is opened already.
   */
  readonly chosen = output<NewsAnnouncementEntity>();

  protected readonly texts = injectTexts();
  /** Those of a former question stay in sight until there are new ones. */
  protected readonly isRenewed = computed(
    () => this.found().state() === 'awaited' && !this.found().items().length && this.items().length > 0,
  );
}
