import { Component, inject } from '@angular/core';
import { ConfigService } from '@app/core/configuration/config.service';
import { LocalizationService } from '@app/core/localization/localization.service';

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
  private readonly localizationService = inject(LocalizationService);
  protected readonly footerlogoUrl = inject(ConfigService).configObj.customisationConfigs?.footerlogoUrl;

  protected get texts() {
    return this.localizationService.language;
  }
}
