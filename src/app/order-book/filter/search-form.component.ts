import {
  Component,
  ViewEncapsulation,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CLOCK } from '@app/core/platform/browser';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { DateFieldComponent } from '@app/widget-framework/shared-controls/date-field.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { DaySpan } from '@app/widget-framework/shared-controls/day-span';
import { portfolioHeader } from '@app/widget-framework/widget/portfolio-header';

/**
 * The row above a list that is searched, by two days if there is a `span`. It holds the fields of its screen, those
 * marked as `firstField` before the days and buttons marked as `moreActions` at its end. Phones show the row only when it
 * is asked for.
 */
@Component({
  selector: 'app-search-form',
  imports: [DateFieldComponent, IconComponent, MatButton, WIDGET_FRAME],
  templateUrl: './search-form.component.html',
  styleUrl: './search-form.component.scss',
  encapsulation: ViewEncapsulation.None, // the fields come from outside
})
export class SearchFormComponent {
  readonly span = input<DaySpan>();
  /** Each choice counts at once: there is no button to search. */
  readonly isLive = input(false);
  /** Stands in a window of its own, where it is always open. */
  readonly isInWindow = input(false);
  /** What the list shows now, beside the button of a phone. */
  readonly summary = input('');
  readonly spanChange = output<Partial<DaySpan>>();
  readonly searched = output();
  readonly cleared = output();

  protected readonly texts = injectTexts();
  protected readonly today = new Date(inject(CLOCK).now());
  private readonly isPhone = inject(DeviceInformationService).isMobileDevice;
  protected readonly canFold = computed(() => this.isPhone && !this.isInWindow());
  private readonly isUnfolded = signal(false);
  protected readonly isOpen = computed(() => this.isUnfolded() || !this.canFold());

  constructor() {
    const header = portfolioHeader();
    const before = header();
    // The portfolio page has a button of its own for it.
    effect(() => {
      const choice = header();
      if (choice !== before && choice?.isToggleChange) untracked(() => this.toggle());
    });
  }

  protected toggle(): void {
    this.isUnfolded.update(isUnfolded => !isUnfolded);
  }

  /** A field that was emptied gets its day back: each search has two. One that passes the other takes it along. */
  protected chooseDay(name: keyof DaySpan, chosen: Date | null, span: DaySpan): void {
    const day = chosen ?? new Date(span[name]);
    const { fromDate, toDate }: DaySpan = { ...span, [name]: day };
    this.spanChange.emit(fromDate > toDate ? { fromDate: day, toDate: day } : { [name]: day });
  }

  protected search(event: Event): void {
    event.preventDefault();
    this.isUnfolded.set(false);
    this.searched.emit();
  }
}
