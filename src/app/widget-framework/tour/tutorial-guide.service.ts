import { ComponentRef, EnvironmentInjector, Injectable, createComponent, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import type { Config, DriveStep } from 'driver.js';
import { LoggerService } from '@app/core/logging/logger.service';
import { primaryPath } from '@app/core/navigation/addresses';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { UserState } from '@auth/user-state';
import type { GuidedTourComponent } from './guided-tour.component';

/** Introduces a screen to a new user, one explanation after the other. Nobody is shown the same tour twice. */
@Injectable({ providedIn: 'root' })
export class TutorialGuideService {
  private readonly injector = inject(EnvironmentInjector);
  private readonly loggerService = inject(LoggerService);
  private readonly preferencesService = inject(PreferenceService);
  private readonly router = inject(Router);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userState = UserState.getInstance();

  /** The preference of the tour that is shown, or about to be. */
  private current: string | undefined;
  private tour: ComponentRef<GuidedTourComponent> | undefined;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.close();
    });
    // The next page may take a while to load
    this.router.events.pipe(takeUntilDestroyed()).subscribe(event => {
      if (event instanceof NavigationStart && this.isElsewhere(event.url)) this.close();
    });
  }

  /** `key` is the preference that remembers that the tour was shown. */
  startTutorial(key: string, stepOptions: Config, steps: readonly DriveStep[]): void {
    if (!this.userState.isKVR && !this.tradeHelperService.isAgreementSigned()) return;
    if (this.current || this.isLeaving() || this.preferencesService.getPrefAsBool(key)) return;
    this.current = key;
    void this.show(key, stepOptions, steps);
  }

  /** Ends the tour with this preference, or whichever is shown. */
  close(key = this.current): void {
    if (key !== this.current) return;
    const { tour } = this;
    this.tour = undefined;
    this.current = undefined;
    tour?.destroy();
  }

  private isLeaving(): boolean {
    const navigation = this.router.currentNavigation();
    return !!navigation && this.isElsewhere(this.router.serializeUrl(navigation.finalUrl ?? navigation.extractedUrl));
  }

  private isElsewhere(address: string): boolean {
    return primaryPath(address) !== primaryPath(this.router.url);
  }

  private async show(key: string, stepOptions: Config, steps: readonly DriveStep[]): Promise<void> {
    try {
      const { GuidedTourComponent } = await import('./guided-tour.component');
      if (this.current !== key) return; // closed before it began
      this.tour = createComponent(GuidedTourComponent, { environmentInjector: this.injector });
      const close = () => {
        this.close();
      };
      if (!this.tour.instance.start(stepOptions, steps, close)) {
        close();
        return;
      }
      this.preferencesService.setBoolPref(key, true);
      this.preferencesService.savePreferences(true);
    } catch (error) {
      this.loggerService.logWarning('The tour could not be shown', 'TutorialGuideService', error);
      this.close();
    }
  }
}
