/*
 * Shows the facts about a product as a list of names and values. Which rows there are and what
 * they say is settled in productFacts; only the translation of names and explanations happens
 * here. The rows are tracked by name, so two facts for one product must not share a name.
 */
import { Component, computed, inject, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';
import { ExplainedNameComponent } from '@app/widget-framework/shared-controls/explained-name.component';
import { productFacts } from './profile-facts';

/** The facts about a product; technical terms explain themselves. */
@Component({
  selector: 'app-store-profile-details',
  imports: [ExplainedNameComponent],
  template: `
    <dl class="facts">
      @for (fact of facts(); track fact.name) {
        <div>
          <dt>
            <app-explained-name [name]="texts[fact.name]" [explanation]="fact.explanation && texts[fact.explanation]" />
          </dt>
          <dd [title]="fact.value">{{ fact.value }}</dd>
        </div>
      }
    </dl>
  `,
  styles: `
    dl {
      grid-template-columns: minmax(0, 1fr) minmax(0, auto);
      gap: var(--sp-2) var(--sp-4);
    }
    dt {
      white-space: normal; // what explains it stands there
    }
    dd {
      min-width: 0;
      overflow: clip visible;
      text-overflow: ellipsis;
    }
  `,
})
export class StoreProfileDetailsComponent {
  readonly storeObj = input.required<StoreProfileEntity>();

  private readonly priceHelperService = inject(PriceHelperService);
  protected readonly texts = injectTexts();
  /**
   * Works on what live() returns, not on the input itself. The whole list is built again when a
   * signal read on the way changes.
   */
  protected readonly facts = computed(() => productFacts(this.storeObj().live(), this.priceHelperService));
}
