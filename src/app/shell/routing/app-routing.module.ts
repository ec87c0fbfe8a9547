import { NgModule } from '@angular/core';
import { RouteReuseStrategy, RouterModule } from '@angular/router';
import { MobileRouteReuseStrategy } from '@app/core/navigation/mobile-route-reuse-strategy';

/** How the router treats pages; the routes themselves are handed to it at the start of the program. */
@NgModule({
  exports: [RouterModule],
  providers: [{ provide: RouteReuseStrategy, useExisting: MobileRouteReuseStrategy }],
})
export class AppRoutingModule {}
