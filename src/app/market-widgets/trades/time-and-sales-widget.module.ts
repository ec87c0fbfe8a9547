import { NgModule } from '@angular/core';
import { TimeAndSalesComponent } from './time-and-sales.component';

/** For pages that place the trades of a symbol in their templates. */
@NgModule({ imports: [TimeAndSalesComponent], exports: [TimeAndSalesComponent] })
export class TimeAndSalesWidgetModule {}
