/*
 * Shows an exercise order once more, with its facts, its terms and the command that carries it
 * out. LastStep takes the order and hands back shownOrder(), from which the facts and the terms
 * are both drawn, so that they describe the same order. A wish to edit is passed on to the parent.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { LastStep } from '@app/widget-framework/order-tickets/last-step';
import { LastStepComponent } from '@app/widget-framework/order-tickets/last-step.component';
import { ExerciseTermsComponent } from './exercise-terms.component';

/** The last look before contracts are exercised. */
@Component({
  selector: 'app-exercise-confirmation',
  imports: [ExerciseTermsComponent, FactComponent, LastStepComponent],
  template: `
    <app-last-step [step]="lastStep" [command]="texts.EXERCISE" [hasCharges]="false" (edited)="edited.emit()">
      <dl class="sums">
        @for (fact of facts(); track fact.name) {
          <div [appFact]="fact.name">{{ fact.value }}</div>
        }
      </dl>
      <app-exercise-terms [order]="lastStep.shownOrder()" />
    </app-last-step>
  `,
})
export class ExerciseConfirmationComponent {
  readonly order = input.required<OrderTicketEntity>();
  readonly outletId = input<string>();
  readonly edited = output();

  /**
   * The inputs are handed over as signals and not as values: a required input can't be read while
   * the fields are being set up, so it has to be read later.
   */
  protected readonly lastStep = new LastStep(this.order, { outletId: this.outletId });
  protected readonly texts = injectTexts();
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /**
   * The template tracks the facts by name, so no two may share one.
   */
  protected readonly facts = computed(() => {
    const { orderQuantity, securityAccountNumber, stockEntity } = this.lastStep.shownOrder();
    const { CONTRACTS, PORTFOLIO, SYMBOL } = this.texts;
    return [
      { name: SYMBOL, value: symbolName(stockEntity?.live()) },
      { name: CONTRACTS, value: String(orderQuantity) },
      { name: PORTFOLIO, value: this.userEntity.portfolioText(securityAccountNumber) },
    ];
  });
}
