import { DOCUMENT, Injectable, Injector, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { Preferences } from '@app/core/preferences/preferences';
import type { TutorialGuideService } from '@app/widget-framework/tour/tutorial-guide.service';
import { TourGuideService } from './tour-guide.service';

/** The tour of the one-stop trade page. It starts on request only, so it is loaded then. */
@Injectable({ providedIn: 'root' })
export class VeltaTourGuideService extends TourGuideService {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly texts = injectTexts();
  private tutorialGuideService: TutorialGuideService | undefined;

  readonly isMobileDevice = this.deviceInformationService.isMobileDevice;

  constructor() {
    super();
    this.listenForDeviceSizeChange();
  }

  initializeTourGuide(): Promise<boolean> {
    return Promise.resolve(false);
  }

  startTutorial(): void {
    void this.start();
  }

  private async start(): Promise<void> {
    const [{ TutorialGuideService }, { oneStopTradeTour }] = await Promise.all([
      import('@app/widget-framework/tour/tutorial-guide.service'),
      import('./one-stop-trade-tour'),
    ]);
    this.tutorialGuideService = this.injector.get(TutorialGuideService);
    const steps = oneStopTradeTour(this.texts);
    this.tutorialGuideService.startTutorial(Preferences.OneStopTradeTourGuide, {}, steps);
  }

  /** The steps would point at places that have moved; iOS reports new sizes while nothing moves. */
  private listenForDeviceSizeChange(): void {
    this.deviceInformationService.screenSizeObserver.pipe(takeUntilDestroyed()).subscribe(() => {
      if (!this.document.body.classList.contains('ios')) this.tutorialGuideService?.close();
    });
  }
}
