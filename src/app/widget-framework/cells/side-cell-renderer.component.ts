import { Component, inject } from '@angular/core';
import { LocalizationService } from '@app/core/localization/localization.service';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

interface SideRow {
  readonly typeString?: string;
  readonly typeClass?: string;
}

@Component({ selector: 'app-side-cell-renderer', template: `<span [class]="row?.typeClass">{{ text }}</span>` })
export class SideCellRendererComponent extends BaseCellRendererComponent<SideRow> {
  private readonly localizationService = inject(LocalizationService);

  protected get text(): string {
    return this.localizationService.language[this.row?.typeString ?? ''] ?? '';
  }
}
