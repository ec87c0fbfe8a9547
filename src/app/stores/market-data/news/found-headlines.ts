import { computed, inject, signal } from '@angular/core';
import { NewsType } from '@app/constants/news';
import { startOfDay } from '@app/core/formatting/date-difference';
import { CLOCK } from '@app/core/platform/browser';
import { AnswerState } from '../asked-once';
import { PriceMasterDataStore } from '../master-data/price-master-data-store';
import { ContentDescriptions } from './content-descriptions.service';
import { NewsAnnceDataStore } from './news-annce-data-store';
import { NewsAnnouncementEntity } from './news-announcement-entity';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { isKnownText } from '../quotes/unset-values';
import { NewsChoice, NewsPlace, newsQuestion } from './news-question';

/** The headlines of a place that suit a choice, page after page. To be made where injection is possible. */
export class FoundHeadlines {
  private readonly clock = inject(CLOCK);
  private readonly contentDescriptions = inject(ContentDescriptions);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly headlines = inject(NewsAnnceDataStore).headlines;
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);

  /** The list may stand on the page longer than that. */
  private readonly today = signal(this.startOfToday());
  private readonly question = computed(() => {
    const place = this.place();
    const sources = this.priceMasterDataStore.getNewsSources().map(({ id }) => id);
    const surroundings = { now: this.today(), sources, provider: place ? this.providerOf(place) : '' };
    return place && newsQuestion(place, this.choice(), surroundings);
  });
  readonly state = computed((): AnswerState => {
    const question = this.question();
    return question ? this.headlines.stateOf(question) : 'awaited';
  });
  private readonly list = computed(() => {
    const question = this.question();
    this.state(); // after a change of the language there is a new list
    return question && this.headlines.getPatiently(question, ['0']);
  });
  readonly items = computed((): readonly NewsAnnouncementEntity[] => {
    this.state(); // each page comes with a change of it
    return [...(this.list()?.items ?? [])];
  });
  readonly hasMore = computed(() => this.state() === 'there' && !!this.list()?.nextPage);

  constructor(
    private readonly place: () => NewsPlace | undefined,
    private readonly choice: () => NewsChoice,
  ) {}

  loadNextPage(): void {
    const [question, page] = [this.question(), this.list()?.nextPage];
    if (question && page && this.hasMore()) this.headlines.get(question, [page]);
  }

  askAgain(): void {
    const question = this.question();
    if (question) this.headlines.get(question);
  }

  /** For lists that stand on the page for long: they have the latest headlines, and each its age. */
  renew(): void {
    this.today.set(this.startOfToday());
    const question = this.question();
    if (question) this.headlines.getPatiently(question);
    for (const item of this.items()) this.contentDescriptions.renewAge(item);
  }

  private startOfToday(): number {
    return startOfDay(new Date(this.clock.now())).getTime();
  }

  private providerOf(place: NewsPlace): string {
    const exchangeCode =
      place.type === NewsType.CompanyNews ? place.symbol[0] : 'exchangeCode' in place ? place.exchangeCode : '';
    const ofExchange = this.exchangeDataStore.getExchange(exchangeCode)?.newsProvider;
    return isKnownText(ofExchange) ? ofExchange : (this.priceMasterDataStore.getNewsProviders()[0]?.provider ?? '');
  }
}
