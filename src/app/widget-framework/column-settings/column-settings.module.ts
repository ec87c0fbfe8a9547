import { NgModule } from '@angular/core';
import { ColumnSettingsComponent } from './column-settings.component';

/** The column chooser, loaded when it is first opened. */
@NgModule({ imports: [ColumnSettingsComponent], exports: [ColumnSettingsComponent] })
export class ColumnSettingsModule {}
