import { CommonModule } from '@angular/common';
import { NgModule } from '@angular/core';
import { NoDataAvailableComponent } from '../small-screens/no-data-available.component';

@NgModule({ imports: [CommonModule, NoDataAvailableComponent], exports: [CommonModule, NoDataAvailableComponent] })
export class SharedCommonModule {}
