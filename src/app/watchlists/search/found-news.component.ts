import { Component, inject, input, linkedSignal } from '@angular/core';
import { NewsType } from '@app/constants/news';
import { VeltaSearchService } from '@app/core/price/search-services/velta-search.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { FoundHeadlines } from '@app/stores/market-data/news/found-headlines';
import { NewsAnnouncementEntity } from '@app/stores/market-data/news/news-announcement-entity';
import { Articles } from '@app/widget-framework/component-util/articles.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ContentDisplayBoxComponent } from '@app/widget-framework/small-screens/content-display-box.component';

/** The news that tell of what the customer has typed. */
@Component({
  selector: 'app-found-news',
  imports: [ContentDisplayBoxComponent, DataStateComponent],
  template: `
    @for (item of items(); track item.id) {
      @let shown = item.live();
      <button type="button" class="entry" (click)="articles.open(item, items())">
        <app-content-display-box
          [title]="shown.headline"
          [isNews]="true"
          [imageUrl]="shown.imgURL"
          [fullDescription]="shown.footer"
        />
      </button>
    }
    @if (!items().length || found.state() !== 'awaited') {
      <app-data-state
        [state]="found.state()"
        [isLine]="!!items().length"
        [message]="texts.NO_NEWS_FOUND"
        (retry)="found.askAgain()"
      />
    }
    @if (found.hasMore()) {
      <button type="button" class="btn more" (click)="found.loadNextPage()">{{ texts.LOAD_MORE }}</button>
    }
  `,
  styles: `
    .entry {
      display: block;
      width: 100%;
      padding: var(--sp-2) var(--sp-3);
      border-bottom: 1px solid var(--line-1);
      text-align: start;
    }
    .entry:hover {
      background: var(--hover);
    }
    .entry:focus-visible {
      box-shadow: var(--focus-ring-inset);
    }
    .more {
      display: flex;
      margin: var(--sp-3) auto;
    }
  `,
})
export class FoundNewsComponent {
  readonly text = input.required<string>();

  protected readonly articles = inject(Articles);
  protected readonly texts = injectTexts();
  private readonly searchService = inject(VeltaSearchService);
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
    computation: ({ items, isAwaited }, previous) => (isAwaited && !items.length ? (previous?.value ?? []) : items),
  });
}
