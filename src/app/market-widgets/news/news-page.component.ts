/*
 * Shows a list of news or announcements and, except on phones, the text of the chosen one beside
 * it. The route's data sets the mode and type of the list. A selection in the list comes back
 * through selectedChanged into `opened`, which in turn fills the second pane.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { NewsType } from '@app/constants/news';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NewsAnnouncementEntity } from '@app/stores/market-data/news/news-announcement-entity';
import { LiveContentDetails } from './live-content-details.component';
import { NewsAnnouncementsComponent } from './news-announcements.component';

/** Written by the route. */
interface PageData {
  readonly mode?: NewsType.News | NewsType.Ann;
  readonly type?: NewsType.MarketNews | NewsType.CompanyNews;
}

/**
 * The news of all markets or of one company, or the announcements of an exchange, as the route says; beside them the text
 * of the one that is open.
 */
@Component({
  selector: 'app-news-page',
  imports: [LiveContentDetails, NewsAnnouncementsComponent],
  template: `
    <app-news-announcements
      [mode]="mode()"
      [type]="type()"
      [isEmbededMode]="!isPhone"
      (selectedChanged)="opened.set($event)"
    />
    @if (!isPhone && opened(); as content) {
      <app-live-content-detail [content]="content" />
    }
  `,
  styles: `
    :host {
      display: flex;
      height: 100%;
      min-height: 0;
    }
    app-news-announcements {
      flex: 1 1 420px;
    }
    app-live-content-detail {
      flex: 2 1 480px;
      border-inline-start: 1px solid var(--line-2);
    }
  `,
})
export class NewsPageComponent {
  protected readonly isPhone = inject(DeviceInformationService).isMobileDevice;
  /**
   * Undefined until something is selected, and until then the template leaves the second pane out.
   */
  protected readonly opened = signal<NewsAnnouncementEntity | undefined>(undefined);
  private readonly route = inject(ActivatedRoute);
  /**
   * Without an initial value the signal may be undefined, hence the `?.` below. `route` has to be
   * declared first, since field initialisers run in order.
   */
  private readonly data = toSignal<PageData | undefined>(this.route.data);
  /**
   * A route that names only { type: CompanyNews } gets News here and keeps its own type below.
   */
  protected readonly mode = computed(() => this.data()?.mode ?? NewsType.News);
  protected readonly type = computed(() => this.data()?.type ?? NewsType.MarketNews);
}
