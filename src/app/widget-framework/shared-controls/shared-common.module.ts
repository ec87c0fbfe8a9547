import { CommonModule } from '@angular/common';
import { NgModule } from '@angular/core';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';

@NgModule({ imports: [CommonModule, NoDataAvailableComponent], exports: [CommonModule, NoDataAvailableComponent] })
export class SharedCommonModule {}
