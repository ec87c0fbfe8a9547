import { EnvironmentProviders, inject, provideAppInitializer } from '@angular/core';
import { PolicyViolations } from '@app/core/logging/policy-violations.service';
import { PartnerLink } from '@app/core/partner-payment/partner-link.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { TradeStreamingResponseHandler } from '@app/stores/trading/response-handler/trade-streaming-response-handler';
import { StartUp } from './start-up.service';

/** Starts the services that nobody asks for, and lets the router wait until the first page can be shown. */
export function provideStartUp(): EnvironmentProviders {
  return provideAppInitializer(async () => {
    const preferenceService = inject(PreferenceService);
    inject(PartnerLink).listen();
    inject(PolicyViolations);
    inject(TradeStreamingResponseHandler);
    await inject(StartUp).run();
    preferenceService.loadDefaultPreferences();
  });
}
