/*
 * Shows one news item or announcement with its full text and lets the reader step through the list
 * it came from. Nearly everything hangs on `content`: place, pages, text, date and direction are
 * computed from it, and the buttons for the previous and next item work by assigning it.
 * `defineSignalFields` sets up `content` and `contentList` in the constructor, so that plain reads
 * of them within a `computed` are tracked. The size of the letters is kept apart and stays from
 * one item to the next.
 */
import {
  Component,
  ElementRef,
  Input,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { safeAddress } from '@app/core/navigation/addresses';
import { PageActions } from '@app/core/platform/page-actions.service';
import { defineSignalFields } from '@app/core/platform/signal-fields';
import { ContentReference, NewsAnnceDataStore } from '@app/stores/market-data/news/news-annce-data-store';
import { NewsAnnouncementEntity } from '@app/stores/market-data/news/news-announcement-entity';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { countedPages } from '@app/widget-framework/shared-controls/pagination';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';

/** What the list knows of an item already, before its full text is there. */
type Content = ContentReference & Partial<NewsAnnouncementEntity>;

const SMALLEST_PX = 10;
const LARGEST_PX = 25;

/** The full text of a news item or an announcement, beside its list, in a window or on a page of a phone. */
@Component({
  selector: 'app-live-content-detail',
  imports: [DataStateComponent, IconButtonComponent, PagerComponent, WIDGET_FRAME],
  templateUrl: './live-content-details.component.html',
  styleUrl: './live-content-details.component.scss',
})
export class LiveContentDetails extends BaseWidgetComponent {
  /**
   * `declare` keeps the class from creating a field of its own here, which would get in the way of
   * the one that `defineSignalFields` sets up.
   */
  @Input() declare content: Content | undefined;
  /** The list from which it was opened, for the way to the items beside it. */
  @Input() declare contentList: readonly Content[];
  readonly hideTitle = input(false);

  declare readonly popupData: { readonly content?: Content; readonly contentList?: readonly Content[] } | undefined;

  private readonly dateTexts = inject(DateTexts);
  private readonly newsAnnceDataStore = inject(NewsAnnceDataStore);
  private readonly pageActions = inject(PageActions);
  private readonly article = viewChild<ElementRef<HTMLElement>>('article');

  /** What can't be opened safely is not offered. */
  protected readonly safeAddress = safeAddress;
  protected readonly currentFontSize = signal<number | undefined>(undefined);
  /**
   * Before the first press no size is known. It counts as 0 here and as 25 for the other button,
   * so both start enabled.
   */
  protected readonly disableFontIncrease = computed(() => (this.currentFontSize() ?? 0) >= LARGEST_PX);
  protected readonly disableFontDecrease = computed(() => (this.currentFontSize() ?? LARGEST_PX) <= SMALLEST_PX);
  /**
   * It is -1 when the item isn't in the list. The next step then leads to index 0, the first item,
   * while the previous one looks at -2, finds nothing and stays.
   */
  private readonly place = computed(() => this.contentList.findIndex(({ id }) => id === this.content?.id));
  /**
   * One item to a page, counted from 1: the second of two items has index 1 and gives page 2 of 2.
   */
  protected readonly pagination = computed(() => countedPages(this.place() + 1, 1, this.contentList.length));

  protected readonly isAnnouncement = computed(() => this.content?.type === 'ANNS');
  protected readonly state = computed(() => {
    const { content } = this;
    return content ? this.newsAnnceDataStore.details.stateOf(content) : 'none';
  });
  protected readonly contentDetail = computed(() => {
    const { content } = this;
    this.state(); // after a change of the language it is asked for anew
    return content && this.newsAnnceDataStore.details.getPatiently(content);
  });
  protected readonly date = computed(() => {
    const { dateTime, lastUpdated, date } = this.content ?? {};
    // The first one filled in wins, and an empty text is passed over like a missing one. With none
    // of them the result is empty rather than a lone "GMT".
    const text = [dateTime, lastUpdated, date].find(Boolean);
    return text ? `${this.dateTexts.formatDate(text, dateTimeFormats.defaultDateTimeFormat)} GMT` : '';
  });

  /** Of the text, which may be in another language than the page. */
  protected readonly language = computed(() => {
    // The language of the page serves only for items that don't name their own. Lower case is
    // needed because items say "AR" where `direction` compares with "ar".
    const languages = [this.content?.language, this.localizationService.activeLanguageCode];
    return languages.find(Boolean)?.toLowerCase();
  });
  protected readonly direction = computed(() => (this.language() === 'ar' ? 'rtl' : 'ltr'));
  /**
   * Goes back to true when another item is opened, so that a picture loaded for the last one
   * doesn't count for this one; `onLoad` makes it false.
   */
  protected readonly imageNotLoaded = linkedSignal({ source: () => this.content, computation: () => true });

  constructor() {
    super();
    // The computed fields above are lazy, so none of them has read `content` before it is defined
    // here. The empty list as a default lets `place` and `pagination` do without a check.
    defineSignalFields(this, { content: this.popupData?.content, contentList: this.popupData?.contentList ?? [] });
    effect(() => {
      // Reading `content` makes the effect run again for each item, so a new text starts at its
      // top and not where the last one was left. The element that scrolls is the parent of the
      // article.
      const body = this.content && this.article()?.nativeElement.parentElement;
      if (body) body.scrollTop = 0;
    });
  }

  protected override onInit(): void {
    if (!this.content) this.loggerService.logError('Source Item not loaded', 'LiveContentDetails');
  }

  protected loadContentDetails(): void {
    if (this.content) this.newsAnnceDataStore.details.get(this.content);
  }

  protected loadPreviousItem(): void {
    // From the first item this looks up index -1, which an array doesn't have, so the item stays.
    // `loadNextItem` does the same behind the last one.
    this.content = this.contentList[this.place() - 1] ?? this.content;
  }

  protected loadNextItem(): void {
    this.content = this.contentList[this.place() + 1] ?? this.content;
  }

  protected increaseFont(): void {
    this.changeFont(1);
  }

  protected decreaseFont(): void {
    this.changeFont(-1);
  }

  protected openLink(address: string): void {
    this.pageActions.openInNewTab(address);
  }

  protected onLoad(): void {
    this.imageNotLoaded.set(false);
  }

  private changeFont(step: number): void {
    const article = this.article()?.nativeElement;
    if (!article) return;
    // The rendered size is read only while none has been set; later steps go from the number kept
    // here. An article shown at 16px gets 17 with the first step up.
    const size = this.currentFontSize() ?? parseFloat(getComputedStyle(article).fontSize);
    // Holds the result between 10 and 25. A rendered size outside these limits is brought in by
    // the first press: 30 becomes 25 in either direction.
    this.currentFontSize.set(Math.min(Math.max(size + step, SMALLEST_PX), LARGEST_PX));
  }
}
