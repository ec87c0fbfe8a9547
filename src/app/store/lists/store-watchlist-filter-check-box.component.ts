import { Component, inject, input, output } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { LocalizationService } from '@app/core/localization/localization.service';

export interface CheckedOption {
  readonly id: string;
  /** Translation key. */
  readonly label: string;
  /** Stands before the label, as lists write it without words. */
  readonly number?: string;
  readonly isSelected: boolean;
  /** How many products it would leave, where that is known. */
  readonly count?: number;
}

/** One option of a filter. */
@Component({
  selector: 'app-store-watchlist-filter-check-box',
  imports: [MatCheckbox],
  template: `
    <mat-checkbox [checked]="item().isSelected" [disabled]="readOnly()" (change)="notificationEmitter.emit(item())">
      {{ item().number ? item().number + ' – ' : '' }}{{ localizationService.language[item().label] }}
      @if (item().count !== undefined) {
        <span class="muted">({{ item().count }})</span>
      }
    </mat-checkbox>
  `,
})
export class StoreWatchlistFilterCheckBoxComponent {
  readonly item = input.required<CheckedOption>();
  readonly readOnly = input(false);
  readonly notificationEmitter = output<CheckedOption>();

  protected readonly localizationService = inject(LocalizationService);
}
