import { Component, computed, inject, input, output, resource, signal } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { ConsentStatus } from '@protocol/codes/accounts';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { JsonFiles } from '@app/core/platform/json-files';
import { TradeService } from '@app/core/trade/trade.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { SingleClickDirective } from '@app/widget-framework/order-tickets/single-click.directive';

const CATEGORY = 'OrderConsentDisplayComponent';

/** What the customer must agree to before he confirms: marked shares, and parts of a share. */
@Component({
  selector: 'app-order-consent-display',
  imports: [DataStateComponent, MatButtonModule, MatCheckbox, SingleClickDirective],
  templateUrl: './order-consent-display.component.html',
  styleUrl: './order-confirmation.component.scss',
})
export class OrderConsentDisplayComponent {
  readonly orderEntity = input.required<OrderTicketEntity>();
  /** True: the customer agrees. */
  readonly answered = output<boolean>();

  protected readonly doNotShowMessage = signal(false);
  protected readonly consentText = resource({
    // A text, so that other changes of the order don't load it anew.
    params: () => (this.orderEntity().isFractionalTrading ? '' : this.fileName),
    loader: ({ params: file, abortSignal }) =>
      file ? this.readFile(file, abortSignal) : Promise.resolve(this.fractionalText),
  });
  /** Undefined until it is known what there is to agree to; empty where the institution has no text for it. */
  protected readonly consentMessage = computed(() =>
    this.consentText.hasValue() ? this.consentText.value() : undefined,
  );

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly jsonFiles = inject(JsonFiles);
  private readonly localizationService = inject(LocalizationService);
  private readonly loggerService = inject(LoggerService);
  private readonly tradeService = inject(TradeService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  protected readonly texts = injectTexts();

  protected get primaryButtonLabel(): string {
    return this.orderEntity().isFractionalTrading ? this.texts.ACCEPT : this.texts.PROCEED;
  }

  onSubmitClick(): void {
    if (this.consentMessage() === undefined) return;
    this.orderEntity().consentEnabled = true;
    if (this.orderEntity().isFractionalTrading) this.recordAgreement();
    this.answered.emit(true);
  }

  private get fileName(): string {
    const language = this.localizationService.getShortCodeValidatingIgnoreState().toLowerCase();
    return `shared-remote-resources/order-consent-${language}.json`;
  }

  private get fractionalText(): string {
    const { exchangeCode, securityAccountNumber } = this.orderEntity();
    const exchange = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    const { confirmedMsg } = exchange.getFractionalTradeEnabledDataForPortfolio(securityAccountNumber);
    return confirmedMsg || (this.tradeUserDataStore.fractionalConfirmationMessage ?? '');
  }

  private async readFile(address: string, signal: AbortSignal): Promise<string | undefined> {
    try {
      const content = (await this.jsonFiles.read(address, signal)) as { readonly data?: unknown } | null;
      return typeof content?.data === 'string' ? content.data : '';
    } catch (error) {
      if (!signal.aborted) this.loggerService.logError('The text of the consent can’t be loaded', CATEGORY, error);
      return undefined;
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
