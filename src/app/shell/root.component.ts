import { Component, inject, signal } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LoggerService } from '@app/core/logging/logger.service';
import { InitializerService } from './initializer/initializer.service';
import { StartUp } from './initializer/start-up.service';

@Component({ selector: 'app-root', imports: [RouterOutlet], templateUrl: './root.component.html' })
export class RootComponent {
  private readonly initializerService = inject(InitializerService);
  private readonly loggerService = inject(LoggerService);
  private readonly startUp = inject(StartUp);

  protected readonly hasFailed = signal(this.startUp.hasFailed());

  constructor() {
    if (!this.hasFailed()) void this.initialize();
  }

  private async initialize(): Promise<void> {
    try {
      await this.initializerService.initializeCritical();
      this.initializerService.initializeNonCritical();
    } catch (error) {
      this.loggerService.logError('The application could not connect', 'RootComponent', error);
      this.hasFailed.set(true);
    }
  }
}
