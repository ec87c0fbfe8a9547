import { provideZonelessChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { RootComponent } from '@app/shell/root.component';

void bootstrapApplication(RootComponent, { providers: [provideZonelessChangeDetection(), provideRouter([])] });
