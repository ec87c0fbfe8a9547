import { LocationStrategy } from '@angular/common';
import { NgModule } from '@angular/core';
import { RouteReuseStrategy } from '@angular/router';
import { LayeredLocation } from '@app/core/navigation/layered-location';
import { MobileRouteReuseStrategy } from '@app/core/navigation/mobile-route-reuse-strategy';

/** How the router treats pages; the routes themselves are handed to it at the start of the program. */
@NgModule({
  providers: [
    { provide: LocationStrategy, useClass: LayeredLocation },
    { provide: RouteReuseStrategy, useExisting: MobileRouteReuseStrategy },
  ],
})
export class AppRoutingModule {}
