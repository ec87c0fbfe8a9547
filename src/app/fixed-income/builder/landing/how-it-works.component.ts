/*
 * Offers the ways into the builder as buttons, with three steps of explanation above them for a
 * customer without portfolios. A button to go on with a draft comes first while the shared store
 * holds one. The buttons hand over to the builder's steps, which also decide which of the ways are
 * offered at all.
 */
import { Component, inject, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { BuilderPath } from '../builder-pages';
import { BuilderSteps } from '../builder-steps.service';
import { InvestmentDataService } from '../investment-data.service';

interface Explanation {
  readonly icon: string;
  readonly text: TranslationKey;
}

/**
 * The text is what the template tracks an entry by, so no two entries may share one.
 */
const explanations: readonly Explanation[] = [
  { icon: 'uni-number-1', text: 'BUILDER_HOW_CHOOSE' },
  { icon: 'uni-number-2', text: 'BUILDER_HOW_CHECK' },
  { icon: 'uni-number-3', text: 'BUILDER_HOW_INVEST' },
];

/**
 * Each path serves three ends: it is checked before the button is offered, opened on a click and
 * tracked by the template.
 */
const ways: readonly { readonly path: BuilderPath; readonly text: TranslationKey }[] = [
  { path: 'universe', text: 'BUILD_FROM_SECTORS' },
  { path: 'sharia/universe', text: 'BUILD_FROM_SHARIA_SYMBOLS' },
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
      @for (way of ways; track way.path) {
        <button type="button" class="btn" (click)="builderSteps.open(way.path)">{{ texts[way.text] }}</button>
      }
    </div>
  `,
  styleUrl: './how-it-works.component.scss',
})
export class HowItWorksComponent {
  /** He has no portfolio yet. */
  readonly newUser = input.required<boolean>();

  protected readonly builderSteps = inject(BuilderSteps);
  protected readonly explanations = explanations;
  /**
   * The filter runs while the fields are being set, so builderSteps has to be declared above it.
   * It runs once for each component; a way that opens up later doesn't appear by itself.
   */
  protected readonly ways = ways.filter(({ path }) => this.builderSteps.canOpen(path));
  /**
   * Clearing the store, as happens when the session ends, empties the draft and so takes the
   * button for it away.
   */
  protected readonly investmentDataStore = inject(InvestmentDataService);
  protected readonly texts = injectTexts();
}
