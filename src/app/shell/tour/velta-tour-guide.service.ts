import { DOCUMENT, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { Preferences } from '@app/core/preferences/preferences';
import { TourGuideService, TutorialGuideService } from './tour-guide.service';

/** The tour of the one-stop trade page. It starts on request only. */
@Injectable({ providedIn: 'root' })
export class VeltaTourGuideService extends TourGuideService {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly document = inject(DOCUMENT);
  private readonly tutorialGuideService = inject(TutorialGuideService, { optional: true });

  readonly isMobileDevice = this.deviceInformationService.isMobileDevice;

  constructor() {
    super();
    this.listenForDeviceSizeChange();
  }

  initializeTourGuide(): Promise<boolean> {
    return Promise.resolve(false);
  }

  startTutorial(): void {
    this.tutorialGuideService?.startTutorial(Preferences.OneStopTradeTourGuide);
  }

  /** The steps would point at places that have moved; iOS reports new sizes while nothing moves. */
  private listenForDeviceSizeChange(): void {
    this.deviceInformationService.screenSizeObserver.pipe(takeUntilDestroyed()).subscribe(() => {
      if (!this.document.body.classList.contains('ios')) this.tutorialGuideService?.close();
    });
  }
}
