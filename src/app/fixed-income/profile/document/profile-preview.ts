import { DOCUMENT, ElementRef, Signal, effect, inject, signal } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LoggerService } from '@app/core/logging/logger.service';
import { CLOCK, FRAMES } from '@app/core/platform/browser';
import { PdfDocuments } from '@app/widget-framework/small-screens/pdf-documents.service';
import { makeProfileDocument } from './profile-document';

const NAME = 'Fixed Income Profile';
const LOGO = 'assets/images/client-logo-light.svg';
const GROUP_LOGO = 'assets/images/kvr-logo-icon-dark.svg';

/** In pixels, as the styles of the profile have it. */
const PAPER_WIDTH = 800;
const PAGE_EDGES = 40;

/** The document of a profile: it is made once the preview stands there, so that saving it needs no wait. */
export class ProfilePreview {
  private readonly clock = inject(CLOCK);
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly frames = inject(FRAMES);
  private readonly loggerService = inject(LoggerService);
  private readonly pdfDocuments = inject(PdfDocuments);
  private readonly texts = injectTexts();

  /** Paper is wider than a phone: there it is shown smaller. */
  readonly zoom = Math.min(1, (inject(DOCUMENT).documentElement.clientWidth - PAGE_EDGES) / PAPER_WIDTH);
  private readonly profilePdf = signal<Blob | undefined>(undefined);
  readonly state = signal<'awaited' | 'there' | 'failed'>('awaited');

  /** `screen` is there once the bond is, and only in a preview. */
  constructor(private readonly screen: Signal<ElementRef<HTMLElement> | undefined>) {
    effect(() => {
      if (this.screen()) void this.make();
    });
  }

  async make(): Promise<void> {
    const screen = this.screen()?.nativeElement;
    if (!screen) return;
    this.state.set('awaited');
    try {
      const [logo = '', groupLogo = ''] = await this.getImageUrls();
      await this.whenDrawn(screen);
      const frame = { title: this.texts.FIXED_INCOME_PROFILE, footer: this.texts.POWERED_BY, logo, groupLogo };
      this.profilePdf.set(await makeProfileDocument(screen, frame));
      this.state.set('there');
    } catch (error) {
      this.loggerService.logError('The document of a profile was not made', 'ProfilePreview', error);
      this.state.set('failed');
    }
  }

  /** False when there is none, or when it could not be saved. */
  async saveProfile(): Promise<boolean> {
    const document = this.profilePdf();
    return !!document && (await this.pdfDocuments.keep(NAME, document));
  }

  private getImageUrls(): Promise<readonly string[]> {
    return Promise.all([LOGO, GROUP_LOGO].map(path => this.commonHelperService.getBase64ImageFromURL(path)));
  }

  /** Charts draw a moment after the page; what is still awaited after some seconds is left out. */
  private async whenDrawn(screen: HTMLElement): Promise<void> {
    const end = this.clock.now() + TimeIntervals.TenSeconds;
    const isDrawn = () =>
      !screen.querySelector('[aria-busy=true]') &&
      [...screen.querySelectorAll('app-chart')].every(chart => chart.querySelector('canvas'));
    do await this.nextFrame();
    while (!isDrawn() && this.clock.now() < end);
    await this.nextFrame();
  }

  private nextFrame(): Promise<void> {
    return new Promise(resolve => {
      this.frames.next(resolve);
    });
  }
}
