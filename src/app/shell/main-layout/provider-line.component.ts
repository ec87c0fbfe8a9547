import { Component, inject } from '@angular/core';
import { ConfigService } from '@app/core/configuration/config.service';
import { injectTexts } from '@app/core/localization/inject-texts';

/** Who provides the market data. */
@Component({
  selector: 'app-provider-line',
  template: `
    <span>{{ texts.MARKET_DATA_PROVIDED_BY_KVR }}</span>
    @if (footerlogoUrl) {
      <img [src]="'assets/images/' + footerlogoUrl + '.svg'" alt="" height="14" />
    }
  `,
  host: { class: 'footer' },
})
export class ProviderLineComponent {
  protected readonly texts = injectTexts();
  protected readonly footerlogoUrl = inject(ConfigService).configObj.customisationConfigs?.footerlogoUrl;
}
