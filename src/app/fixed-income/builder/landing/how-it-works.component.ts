import { Component, inject, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { BuilderSteps } from '../builder-steps.service';
import { InvestmentDataService } from '../investment-data.service';

interface Explanation {
  readonly icon: string;
  readonly text: TranslationKey;
}

const explanations: readonly Explanation[] = [
  { icon: 'uni-number-1', text: 'BUILDER_HOW_CHOOSE' },
  { icon: 'uni-number-2', text: 'BUILDER_HOW_CHECK' },
  { icon: 'uni-number-3', text: 'BUILDER_HOW_INVEST' },
];

/** The ways to a portfolio, explained to who has none. */
@Component({
  selector: 'app-port-builder-how-it-work',
  imports: [IconComponent],
  template: `
    @if (newUser()) {
      <h2>{{ texts.BUILDER_HOW_TITLE }}</h2>
      <ol>
        @for (explanation of explanations; track explanation.text) {
          <li><app-icon [name]="explanation.icon" />{{ texts[explanation.text] }}</li>
        }
      </ol>
    }
    <div class="ways">
      @if (investmentDataStore.hpCreateResponseData) {
        <button type="button" class="btn btn--primary" (click)="builderSteps.openAgain(2)">
          {{ texts.CONTINUE_DRAFT }}
        </button>
      }
      <button type="button" class="btn" (click)="builderSteps.open('universe')">{{ texts.BUILD_FROM_SECTORS }}</button>
      <button type="button" class="btn" (click)="builderSteps.open('sharia/universe')">
        {{ texts.BUILD_FROM_SHARIA_SYMBOLS }}
      </button>
    </div>
  `,
  styleUrl: './how-it-works.component.scss',
})
export class HowItWorksComponent {
  /** He has no portfolio yet. */
  readonly newUser = input.required<boolean>();

  protected readonly builderSteps = inject(BuilderSteps);
  protected readonly explanations = explanations;
  protected readonly investmentDataStore = inject(InvestmentDataService);
  protected readonly texts = injectTexts();
}
