import { Component, DestroyRef, ViewEncapsulation, inject } from '@angular/core';
import { Config, DriveStep, PopoverDOM, driver } from 'driver.js';
import { LocalizationService } from '@app/core/localization/localization.service';

/** One tour, shown over the dimmed page. The component brings its look, and leaves together with it. */
@Component({
  selector: 'app-guided-tour',
  template: '',
  styleUrl: './guided-tour.component.css',
  encapsulation: ViewEncapsulation.None,
})
export class GuidedTourComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly localizationService = inject(LocalizationService);

  /** Calls back when the user has seen the last step, or has had enough. */
  start(stepOptions: Config, steps: readonly DriveStep[], ended: () => void): void {
    const { BACK, CLOSE, TOUR_DONE, TOUR_NEXT } = this.localizationService.language;
    const tour = driver({
      popoverClass: 'tour',
      prevBtnText: BACK,
      nextBtnText: TOUR_NEXT,
      doneBtnText: TOUR_DONE,
      closeBtnLabel: CLOSE,
      showProgress: true,
      progressText: '{{current}} / {{total}}',
      skipMissingElement: true,
      overlayClickBehavior: 'none',
      stageRadius: 4,
      animate: !matchMedia('(prefers-reduced-motion: reduce)').matches,
      onPopoverRender: dress,
      ...stepOptions,
      steps: [...steps],
      onDestroyed: ended,
    });
    this.destroyRef.onDestroy(() => {
      tour.destroy();
    });
    tour.drive();
  }
}

function dress({ closeButton, nextButton, previousButton, progress }: PopoverDOM): void {
  closeButton.classList.add('icon-btn');
  previousButton.classList.add('btn', 'btn--small');
  nextButton.classList.add('btn', 'btn--small', 'btn--primary');
  progress.classList.add('num');
}
