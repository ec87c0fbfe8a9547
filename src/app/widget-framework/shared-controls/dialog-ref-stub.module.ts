import { NgModule } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';

/** Lets a component that asks for its dialog also stand on a page, where it gets an empty object. */
@NgModule({ providers: [{ provide: MatDialogRef, useValue: {} }] })
export class DialogRefStubModule {}
