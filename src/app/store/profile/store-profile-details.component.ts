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
    <dl>
      @for (fact of facts(); track fact.name) {
        <div>
          <dt>
            <app-explained-name [name]="texts[fact.name]" [explanation]="fact.explanation && texts[fact.explanation]" />
          </dt>
          <dd [title]="fact.value">
            <bdi>{{ fact.value }}</bdi>
          </dd>
        </div>
      }
    </dl>
  `,
  styles: `
    dl {
      margin: 0;
    }
    div {
      display: flex;
      gap: var(--sp-4);
      padding-block: var(--sp-1);
    }
    dt {
      flex: 1 1 50%;
      color: var(--text-3);
    }
    dd {
      flex: 1 1 50%;
      min-width: 0;
      margin: 0;
      overflow: clip visible;
      text-align: end;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class StoreProfileDetailsComponent {
  readonly storeObj = input.required<StoreProfileEntity>();

  private readonly priceHelperService = inject(PriceHelperService);
  protected readonly texts = injectTexts();
  protected readonly facts = computed(() => productFacts(this.storeObj().live(), this.priceHelperService));
}
