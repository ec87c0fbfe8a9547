import { Component, DOCUMENT, DestroyRef, ViewEncapsulation, inject } from '@angular/core';
import { Config, DriveStep, PopoverDOM, driver } from 'driver.js';
import { escapeMarkup } from '@app/core/formatting/highlighted-text';
import { injectTexts } from '@app/core/localization/inject-texts';

/** One tour, shown over the dimmed page. The component brings its look, and leaves together with it. */
@Component({
  selector: 'app-guided-tour',
  template: '',
  styleUrl: './guided-tour.component.css',
  encapsulation: ViewEncapsulation.None,
})
export class GuidedTourComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly document = inject(DOCUMENT);
  protected readonly texts = injectTexts();

  /**
   * Steps whose place is not on the screen are left out; false when none is left. Calls back when the user has seen the
   * last step, or has had enough.
   */
  start(stepOptions: Config, steps: readonly DriveStep[], ended: () => void): boolean {
    const [first, ...others] = steps.filter(step => this.isShown(step)).map(asText);
    if (!first) return false;
    const { BACK, CLOSE, TOUR_DONE, TOUR_NEXT } = this.texts;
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
      overlayColor: 'var(--scrim)',
      overlayOpacity: 1,
      stageRadius: 4,
      animate: !matchMedia('(prefers-reduced-motion: reduce)').matches,
      onPopoverRender: dress,
      ...stepOptions,
      steps: [{ ...first, popover: { showButtons: ['next', 'close'], ...first.popover } }, ...others],
      onDestroyed: ended,
    });
    this.destroyRef.onDestroy(() => {
      tour.destroy();
    });
    tour.drive();
    return true;
  }

  private isShown({ element }: DriveStep): boolean {
    return typeof element !== 'string' || !!this.document.querySelector(element);
  }
}

/** The library takes the texts of a step as markup. */
function asText({ popover, ...step }: DriveStep): DriveStep {
  const { title = '', description = '' } = popover ?? {};
  return { ...step, popover: { ...popover, title: escapeMarkup(title), description: escapeMarkup(description) } };
}

function dress({ closeButton, nextButton, previousButton, progress }: PopoverDOM): void {
  closeButton.classList.add('icon-btn');
  previousButton.classList.add('btn', 'btn--small');
  nextButton.classList.add('btn', 'btn--small', 'btn--primary');
  progress.classList.add('num');
}
