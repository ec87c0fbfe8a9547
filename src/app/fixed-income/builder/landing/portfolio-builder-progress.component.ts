/*
 * Shows the builder's steps as numbered buttons and lets the customer go back to a completed one.
 * The step that is shown comes from the `status` in the route's data, and the template compares it
 * with the id of each step: lower ids are completed and can be clicked, the equal one is current,
 * higher ones stay disabled. A click ends in BuilderSteps, which opens the step again.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { BuilderSteps, builderSteps } from '../builder-steps.service';

/** How far the customer has come; what he has completed opens again. */
@Component({
  selector: 'app-portfolio-builder-progress',
  imports: [IconComponent],
  template: `
    <ol [attr.aria-label]="texts.BUILDER_STEPS">
      @for (step of steps; track step.id) {
        @let isCompleted = status() > step.id;
        @let isCurrent = status() === step.id;
        <li [attr.aria-current]="isCurrent ? 'step' : null">
          <button
            type="button"
            [class.active]="isCompleted || isCurrent"
            [disabled]="!isCompleted"
            (click)="onHeaderClick(isCompleted, $index)"
          >
            <span class="circle"><app-icon [name]="icons[$index]" /></span>{{ texts[step.label] }}
          </button>
        </li>
      }
    </ol>
  `,
  styleUrl: './portfolio-builder-progress.component.scss',
})
export class PortfolioBuilderProgressComponent {
  private readonly builderSteps = inject(BuilderSteps);
  /**
   * The data of a route is there at once, so `requireSync` holds and the signal is never
   * undefined.
   */
  private readonly data = toSignal(inject(ActivatedRoute).data, { requireSync: true });
  protected readonly steps = builderSteps;
  /**
   * Matched to the steps by position, so another step needs another icon here.
   */
  protected readonly icons = ['uni-number-1', 'uni-number-2', 'uni-number-3'] as const;
  protected readonly texts = injectTexts();
  /**
   * Without a `status` this is NaN, every comparison with it is false, and all buttons are
   * disabled.
   */
  protected readonly status = computed(() => Number(this.data()['status']));

  protected onHeaderClick(isCompleted: boolean, position: number): void {
    const step = this.steps[position];
    if (isCompleted && step) this.builderSteps.openAgain(step.id);
  }
}
