import { NgModule } from '@angular/core';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { PARTNER_PAYMENT } from '@app/core/partner-payment/partner-payment';
import { ExchangeStoreAccess } from '@app/core/price/login/exchange-store-access';
import { PriceServicesModule } from '@app/core/price/price-services.module';
import { TradeServicesModule } from '@app/core/trade/trade-services.module';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UtilityServicesModule } from './analytics/utility-services.module';
import { InitializerService } from './initializer/initializer.service';
import { provideServiceWorker } from './initializer/provide-service-worker';
import { provideStartUp } from './initializer/provide-start-up';
import { VeltaInitializerService } from './initializer/velta-initializer.service';
import { leavePaymentPage } from './login/payment-return';
import { AppRoutingModule } from './routing/app-routing.module';
import { TourGuideService } from './tour/tour-guide.service';
import { VeltaTourGuideService } from './tour/velta-tour-guide.service';
import { viewLoaders } from './views/view-loaders';

const loadPartnerPayment = () => import('@app/cash/partner/pravo-api.service').then(file => file.PravoApiService);

/** Puts the application together: who stands in for the services that lower folders know by name only. */
@NgModule({
  imports: [AppRoutingModule, PriceServicesModule, TradeServicesModule, UtilityServicesModule],
  providers: [
    provideServiceWorker(),
    provideStartUp(),
    { provide: InitializerService, useExisting: VeltaInitializerService },
    { provide: TourGuideService, useExisting: VeltaTourGuideService },
    { provide: ExchangeStoreAccess, useExisting: ExchangeDataStore },
    { provide: VIEW_LOADERS, useValue: viewLoaders },
    { provide: PARTNER_PAYMENT, useValue: loadPartnerPayment },
    { provide: 'knetResolver', useValue: leavePaymentPage },
  ],
})
export class AppModule {}
