import { provideHttpClient, withInterceptorsFromDi } from '@angular/common/http';
import { NgModule } from '@angular/core';
import { sessionInterceptorProvider } from './session-interceptor';

/** The trade side of the application. Its services and stores provide themselves when they are first asked for. */
@NgModule({ providers: [provideHttpClient(withInterceptorsFromDi()), sessionInterceptorProvider] })
export class TradeServicesModule {}
