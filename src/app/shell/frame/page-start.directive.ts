import {
  DestroyRef,
  Directive,
  ElementRef,
  Injector,
  afterNextRender,
  effect,
  inject,
  input,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { PageLanguage } from '@app/core/localization/page-language';
import { PageFocus } from './page-focus.service';

/** Gets the focus on the first page after the login and on every other one; their name also stands in the browser's title. */
@Directive({
  selector: '[appPageStart]',
  host: { tabindex: '-1', '[class.is-first]': 'isFirst()', '(blur)': 'isFirst.set(false)' },
})
export class PageStartDirective {
  /** The name of the page. */
  readonly appPageStart = input.required<string>();

  private readonly injector = inject(Injector);
  private readonly pageFocus = inject(PageFocus);
  /** The focus is here since the login: whoever sees the page needs no ring around it. */
  protected readonly isFirst = signal(false);
  private former: string | undefined;

  constructor() {
    const pageLanguage = inject(PageLanguage);
    this.pageFocus.beginAt(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    inject(DestroyRef).onDestroy(() => {
      this.pageFocus.beginAt(undefined);
      pageLanguage.namePage('');
    });
    effect(() => {
      pageLanguage.namePage(this.appPageStart());
    });
    const router = inject(Router);
    // It may be made after the first page has been reached.
    afterNextRender(() => {
      if (!router.currentNavigation()) this.follow();
    });
    router.events
      .pipe(
        filter(event => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        afterNextRender(
          () => {
            this.follow();
          },
          { injector: this.injector },
        );
      });
  }

  /** Widgets within a page have addresses too. */
  private follow(): void {
    const { former } = this;
    this.former = this.appPageStart();
    if (former === this.former) return;
    this.pageFocus.followPage();
    this.isFirst.set(former === undefined);
  }
}
