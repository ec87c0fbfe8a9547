import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { BuilderSteps } from '../builder-steps.service';

/** Where built portfolios begin. */
@Component({
  selector: 'app-portfolio-builder-landing',
  imports: [MatButton],
  template: `
    <div>
      <button matButton="outlined" type="button" (click)="builderSteps.open('universe')">
        {{ texts.BUILD_FROM_SECTORS }}
      </button>
      <button matButton="outlined" type="button" (click)="builderSteps.open('sharia/universe')">
        {{ texts.BUILD_FROM_SHARIA_SYMBOLS }}
      </button>
    </div>
  `,
})
export class PortfolioBuilderLandingComponent extends BaseWidgetComponent {
  protected readonly builderSteps = inject(BuilderSteps);
}
