import { Component, Input, computed, inject, output, resource, signal } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatDialogTitle } from '@angular/material/dialog';
import { ConsentStatus } from '@protocol/codes/accounts';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { JsonFiles } from '@app/core/platform/json-files';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderStepData } from '../confirmation/order-confirmation.component';
import { OrderTicketBaseDirective } from '../ticket/order-ticket-base';
import { SingleClickDirective } from '../ticket/single-click.directive';

const CATEGORY = 'OrderConsentDisplayComponent';

/** What the customer must agree to before he confirms: marked shares, and parts of a share. */
@Component({
  selector: 'app-order-consent-display',
  imports: [IconComponent, MatButtonModule, MatCheckbox, MatDialogTitle, SingleClickDirective],
  templateUrl: './order-consent-display.component.html',
  styleUrl: '../confirmation/order-confirmation.component.scss',
})
export class OrderConsentDisplayComponent extends OrderTicketBaseDirective {
  /** True: the customer agrees. */
  readonly answered = output<boolean>();

  declare readonly popupData: OrderStepData | undefined;

  protected readonly doNotShowMessage = signal(false);
  protected readonly consentText = resource({
    // A text, so that other changes of the order don't load it anew.
    params: () => (this.orderEntity.isFractionalTrading ? '' : this.fileName),
    loader: ({ params: file, abortSignal }) =>
      file ? this.readFile(file, abortSignal) : Promise.resolve(this.fractionalText),
  });
  /** Empty until there is something to agree to. */
  protected readonly consentMessage = computed(() => (this.consentText.hasValue() ? this.consentText.value() : ''));

  private readonly jsonFiles = inject(JsonFiles);

  /** The order that the ticket hands over. */
  @Input()
  override get orderEntity(): OrderTicketEntity {
    return super.orderEntity;
  }

  override set orderEntity(order: OrderTicketEntity) {
    super.orderEntity = order;
  }

  protected get primaryButtonLabel(): string {
    return this.orderEntity.isFractionalTrading ? this.texts.ACCEPT : this.texts.PROCEED;
  }

  override initOrder(): void {
    if (this.popupData) this.orderEntity = this.popupData.orderEntity;
    this.orderTicketType = this.orderEntity.orderTicketType;
  }

  onSubmitClick(): void {
    if (!this.consentMessage()) return;
    this.orderEntity.consentEnabled = true;
    if (this.orderEntity.isFractionalTrading) this.recordAgreement();
    this.leave(true);
  }

  onResetClick(): void {
    this.leave(false);
  }

  private leave(isAgreed: boolean): void {
    if (this.popupData) this.closeDialog(isAgreed);
    else this.answered.emit(isAgreed);
  }

  private get fileName(): string {
    const language = this.localizationService.getShortCodeValidatingIgnoreState().toLowerCase();
    return `shared-remote-resources/order-consent-${language}.json`;
  }

  private get fractionalText(): string {
    const { exchangeCode, securityAccountNumber } = this.orderEntity;
    const exchange = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    const { confirmedMsg } = exchange.getFractionalTradeEnabledDataForPortfolio(securityAccountNumber);
    return confirmedMsg || (this.tradeUserDataStore.fractionalConfirmationMessage ?? '');
  }

  private async readFile(address: string, signal: AbortSignal): Promise<string> {
    try {
      const content = (await this.jsonFiles.read(address, signal)) as { readonly data?: unknown } | null;
      return typeof content?.data === 'string' ? content.data : '';
    } catch (error) {
      if (!signal.aborted) this.loggerService.logError('The text of the consent can’t be loaded', CATEGORY, error);
      return '';
    }
  }

  private recordAgreement(): void {
    const fractionalAgreementStatus = this.doNotShowMessage()
      ? ConsentStatus.AgreedWithDontShowAgain
      : ConsentStatus.Agreed;
    this.tradeUserDataStore.updateFractionalTradingAgreementStatus({ fractionalAgreementStatus });
    this.tradeService.sendToTrade(TradeRequests.FractionalTradingAgreement, TradeBackends.TRS, {
      fractionalAgreementStatus,
    });
  }
}
