import { Component, computed, inject, input } from '@angular/core';
import { ConnectionIndicator } from '@app/core/connections/connection-status-monitor.service';
import { Reconnection } from '@app/core/connections/reconnection';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';

/** Whether what the customer sees is live. While it isn't, he need not wait for the next try to get the lines back. */
@Component({
  selector: 'app-connection-sign',
  imports: [IconComponent],
  template: `
    <span role="status" [class]="size()" [title]="connection()?.statusText ?? ''">
      <app-icon [name]="connection()?.class" /><span class="spoken">{{ connection()?.statusText }}</span>
    </span>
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

  protected readonly reconnection = inject(Reconnection);
  protected readonly texts = injectTexts();
  protected readonly isOffline = computed(() => this.connection()?.statusText === this.texts.OFFLINE);
}
