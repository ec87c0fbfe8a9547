import { Component, EventEmitter, Output, computed, effect, inject, input, signal } from '@angular/core';
import { Channels } from '@protocol/codes/connections';
import { TimeIntervals } from '@app/config/time-intervals';
import { DataService } from '@app/core/connections/data.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '../icon/icon.component';
import { NoDataAvailableComponent } from './no-data-available.component';
import { DataState, shownState } from './data-state';
import { onceDrawn } from './once-drawn';

/**
 * Says of data that isn't there whether it is awaited, late, missing or failed:
 * `<app-data-state [state]="profiles.stateOf(symbol)" (retry)="profiles.get(symbol)" />`.
 */
@Component({
  selector: 'app-data-state',
  imports: [IconComponent, NoDataAvailableComponent],
  templateUrl: './data-state.component.html',
  styleUrl: './data-state.component.scss',
  host: { '[class.is-line]': 'isLine()', '[attr.aria-busy]': "shown() === 'awaited' || null" },
})
export class DataStateComponent {
  readonly state = input.required<DataState>();
  /** What is said when there is none. */
  readonly message = input<string>();
  /** A line beside older data, which stay, or where there is no room for more. */
  readonly isLine = input(false);
  /** For who passes `retry` on to somebody else. */
  readonly canRetry = input(true);
  /** "Try again" was pressed. It is offered to those who listen. */
  @Output() readonly retry = new EventEmitter<void>();

  private readonly dataService = inject(DataService);
  protected readonly texts = injectTexts();
  private readonly isLate = signal(false);
  private readonly attempts = signal(0);
  protected readonly isDrawn = onceDrawn();

  protected readonly ghosts = [64, 100, 88, 96, 76, 92]; // widths in percent
  protected readonly shown = computed(() => {
    const shown = shownState(this.state());
    return shown === 'awaited' && this.isLate() ? 'late' : shown;
  });
  protected readonly reason = computed(() => {
    const state = this.state();
    if (typeof state === 'object' && 'reason' in state) return state.reason;
    if (this.shown() !== 'late') return this.texts.DATA_NOT_LOADED;
    return this.isLineLost() ? this.texts.DATA_FOLLOW_WITH_LINE : this.texts.DATA_IS_LATE;
  });
  /** Nothing can come on a line that is lost: whoever waits is told so soon. */
  private readonly isLineLost = computed(() => !!this.dataService.connection(Channels.PriceMeta)?.isSilent);

  constructor() {
    const waiting = computed(() => shownState(this.state()) === 'awaited');
    effect(onCleanup => {
      this.attempts();
      this.isLate.set(false);
      if (!waiting()) return;
      const patienceMs = this.isLineLost() ? TimeIntervals.OneSecond : TimeIntervals.SpinnerTimeout;
      const timer = setTimeout(() => {
        this.isLate.set(true);
      }, patienceMs);
      onCleanup(() => {
        clearTimeout(timer);
      });
    });
  }

  protected tryAgain(): void {
    this.attempts.update(count => count + 1);
    this.retry.emit();
  }
}
