import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { injectTexts } from '@app/core/localization/inject-texts';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LastStep, SubmittedStep } from '@app/widget-framework/order-tickets/last-step';
import { SingleClickDirective } from '@app/widget-framework/order-tickets/single-click.directive';
import { TradingPasswordComponent } from '@app/widget-framework/trading-password/trading-password.component';
import { ExerciseTermsComponent } from './exercise-terms.component';

let count = 0;

/** The last look before contracts are exercised. */
@Component({
  selector: 'app-exercise-confirmation',
  imports: [
    DemoMarkComponent,
    ExerciseTermsComponent,
    IconComponent,
    MatButton,
    SingleClickDirective,
    TradingPasswordComponent,
  ],
  templateUrl: './exercise-confirmation.component.html',
  styleUrl: './exercise-confirmation.component.scss',
})
export class ExerciseConfirmationComponent {
  readonly order = input.required<OrderTicketEntity>();
  readonly edited = output();
  readonly submitted = output<SubmittedStep>();

  protected readonly lastStep = new LastStep(this.order, {
    submitted: step => {
      this.submitted.emit(step);
    },
  });
  protected readonly factsId = `exercise-facts-${++count}`;
  protected readonly texts = injectTexts();
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  protected readonly facts = computed(() => {
    const { orderQuantity, securityAccountNumber, stockEntity } = this.lastStep.shownOrder();
    const { CONTRACTS, PORTFOLIO, SYMBOL } = this.texts;
    return [
      { name: SYMBOL, value: symbolName(stockEntity?.live()) },
      { name: CONTRACTS, value: String(orderQuantity) },
      { name: PORTFOLIO, value: this.userEntity.portfolioText(securityAccountNumber) },
    ];
  });

  protected send(): void {
    if (this.lastStep.hasLine()) void this.lastStep.submit();
  }
}
