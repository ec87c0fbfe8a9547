/*
 * Lists the headlines that match the text handed in by the parent, and opens the chosen one
 * together with the list around it. The text reaches FoundHeadlines through functions, and what
 * that finds passes through a linked signal that bridges the gap between two answers.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { NewsType } from '@app/constants/news';
import { VeltaSearchService } from '@app/core/price/search-services/velta-search.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { FoundHeadlines } from '@app/stores/market-data/news/found-headlines';
import { NewsAnnouncementEntity } from '@app/stores/market-data/news/news-announcement-entity';
import { Articles } from '@app/widget-framework/component-util/articles.service';
import { HeadlineListComponent } from '@app/widget-framework/news-list/headline-list.component';

/** The news that tell of what the customer has typed. */
@Component({
  selector: 'app-found-news',
  imports: [HeadlineListComponent],
  template: `
    <app-headline-list
      [found]="found"
      [items]="items()"
      [emptyText]="texts.NO_NEWS_FOUND"
      (chosen)="articles.open($event, items())"
    />
  `,
})
export class FoundNewsComponent {
  readonly text = input.required<string>();

  protected readonly articles = inject(Articles);
  protected readonly texts = injectTexts();
  private readonly searchService = inject(VeltaSearchService);
  /**
   * Both arguments are functions because a required input can't be read while the component is
   * still being built.
   */
  protected readonly found = new FoundHeadlines(
    () => ({ type: NewsType.MarketNews }),
    () => ({ text: this.text(), language: this.searchService.languageOf(this.text()) }),
  );
  /** Those of the text before stay until there are new ones. */
  protected readonly items = linkedSignal<
    { readonly items: readonly NewsAnnouncementEntity[]; readonly isAwaited: boolean },
    readonly NewsAnnouncementEntity[]
  >({
    source: () => ({ items: this.found.items(), isAwaited: this.found.state() === 'awaited' }),
    // Only an empty list that is still awaited is replaced by the former one. Once the answer is
    // there, an empty list gets through and the text for no news can show.
    computation: ({ items, isAwaited }, previous) => (isAwaited && !items.length ? (previous?.value ?? []) : items),
  });
}
