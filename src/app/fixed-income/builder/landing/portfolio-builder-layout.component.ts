import { Component, ElementRef, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { filter, startWith } from 'rxjs';
import { Layers } from '@app/core/navigation/layers.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { retryWithLine } from '@app/widget-framework/data-state/retry-with-line';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { AdvisoryCustomer } from '../advisory-customer.service';
import { builderPages } from '../builder-pages';
import { BuilderSteps, builderSteps } from '../builder-steps.service';
import { PortfolioBuilderTermsGuard } from './portfolio-builder-terms.guard';

/** The steps of the builder above the page that is shown, once the advisory back end knows the customer. */
@Component({
  selector: 'app-portfolio-builder-layout',
  imports: [DataStateComponent, RouterOutlet],
  template: `
    @if (customer.number()) {
      <router-outlet name="progress" />
      <div #content class="content" role="region" tabindex="-1" [attr.aria-label]="stepName()">
        <router-outlet name="content" />
      </div>
    } @else {
      <app-data-state [state]="customer.state()" (retry)="customer.tryAgain()" />
    }
  `,
  styleUrl: './portfolio-builder-layout.component.scss',
})
export class PortfolioBuilderLayoutComponent extends BaseWidgetComponent {
  protected readonly customer = inject(AdvisoryCustomer);
  private readonly builderSteps = inject(BuilderSteps);
  private readonly content = viewChild<ElementRef<HTMLElement>>('content');
  private readonly router = inject(Router);
  private readonly terms = inject(PortfolioBuilderTermsGuard);
  private readonly step = signal(this.findStep());
  /** Heard where a new step begins. */
  protected readonly stepName = computed(() => {
    const label = builderSteps.find(({ id }) => id === this.step())?.label;
    return this.texts[label ?? 'PORTFOLIO_BUILDER'];
  });

  constructor() {
    super();
    this.customer.register();
    retryWithLine(this.customer.state, () => {
      this.customer.tryAgain();
    });
    this.router.events
      .pipe(
        filter(event => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        this.step.set(this.findStep());
        this.beginAtTop();
      });
    // On phones the way back from a step leads to the landing page before it leaves the builder.
    inject(Layers).follow(
      () => this.isMobileDevice && !!this.step(),
      () => {
        this.builderSteps.open('');
      },
    );
  }

  protected override onViewAppear(): void {
    // The question goes with the page that it was asked on.
    const arrivals = this.router.events.pipe(
      filter(event => event instanceof NavigationEnd),
      startWith(undefined),
    );
    this.untilHidden(arrivals.subscribe(() => void this.terms.showTermsAndCondition()));
  }

  /** The button that has led here is gone, and the focus with it. */
  private beginAtTop(): void {
    const content = this.content()?.nativeElement;
    content?.scrollTo({ top: 0 });
    const { activeElement, body } = document;
    if (activeElement === body) content?.focus({ preventScroll: true });
  }

  private findStep(): number | undefined {
    const shown = this.route.snapshot.firstChild?.url.join('/');
    return builderPages.find(({ path }) => path === shown)?.step;
  }
}
