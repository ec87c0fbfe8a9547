import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { ConnectionIndicator } from '@app/core/connections/connection-status-monitor.service';
import { Reconnection } from '@app/core/connections/reconnection';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceFlow } from '@app/core/price/price-flow.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';

/** Whether what the customer sees is live. While it isn't, he need not wait for the next try to get the lines back. */
@Component({
  selector: 'app-connection-sign',
  imports: [IconComponent],
  template: `
    <span role="status" [class]="size()" [title]="connection()?.statusText ?? ''">
      <app-icon [name]="connection()?.class" /><span class="spoken">{{ connection()?.statusText }}</span>
    </span>
    <span role="status" class="spoken">{{ hasResumed() ? texts.PRICES_ARRIVE_AGAIN : '' }}</span>
    @if (isOffline()) {
      <button type="button" class="command" (click)="reconnection.tryNow()">{{ texts.TRY_AGAIN }}</button>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
    }
  `,
})
export class ConnectionSignComponent {
  readonly connection = input<ConnectionIndicator>();
  readonly size = input('icon-btn icon-btn--large');

  private readonly priceFlow = inject(PriceFlow);
  protected readonly reconnection = inject(Reconnection);
  protected readonly texts = injectTexts();
  protected readonly isOffline = computed(() => this.connection()?.statusText === this.texts.OFFLINE);
  /** Their stop was spoken: whoever doesn't see them move would go on thinking them old. */
  protected readonly hasResumed = linkedSignal<boolean, boolean>({
    source: this.priceFlow.hasStopped,
    computation: (hasStopped, previous) => !hasStopped && !!previous?.source,
  });
}
