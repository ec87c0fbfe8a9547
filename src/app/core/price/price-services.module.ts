import { provideHttpClient, withInterceptorsFromDi } from '@angular/common/http';
import { NgModule } from '@angular/core';
import { sessionInterceptorProvider } from '../trade/session-interceptor';

/** The price side of the application. Its services and stores provide themselves when they are first asked for. */
@NgModule({ providers: [provideHttpClient(withInterceptorsFromDi()), sessionInterceptorProvider] })
export class PriceServicesModule {}
