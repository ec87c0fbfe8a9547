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
import { Layers } from '@app/core/navigation/layers.service';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { IconComponent } from '../icon/icon.component';
import { WIDGET_FRAME } from '../widget/frame-pieces';
import { HostWidgetDirective } from '../widget/host-widget.directive';
import { portfolioHeader } from '../widget/portfolio-header';
import { DateFieldComponent } from './date-field.component';
import { DaySpan } from './day-span';

/**
 * The row above a list that is searched, by two days if there is a `span`. It holds the fields of its screen, those
 * marked as `firstField` before the days and buttons marked as `moreActions` at its end. Small screens show the row only when
 * it is asked for, by its own button or by `toggle()`.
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
  /** The days that can be chosen; without more said, none after today. */
  readonly minDay = input<Date | null>(null);
  readonly maxDay = input<Date | null>(new Date(inject(PageClock).today()));
  /** Each choice counts at once: there is no button to search. */
  readonly isLive = input(false);
  /** Stands in a window of its own, where it is always open. */
  readonly isInWindow = input(false);
  /** The button of a phone stands elsewhere. */
  readonly hasOuterButton = input(false);
  /** What the list shows now, beside the button of a phone; parts stand between " · ". */
  readonly summary = input('');
  readonly spanChange = output<Partial<DaySpan>>();
  readonly searched = output();
  readonly cleared = output();

  protected readonly texts = injectTexts();
  private readonly device = inject(DeviceInformationService);
  protected readonly canFold = computed(() => {
    const { isMobileDevice, isLowScreen } = this.device;
    return !this.isInWindow() && (isMobileDevice || (isLowScreen && !this.hasOuterButton()));
  });
  protected readonly summaryParts = computed(() => this.summary().split(' · '));
  private readonly isUnfolded = signal(false);
  protected readonly isOpen = computed(() => this.isUnfolded() || !this.canFold());

  constructor() {
    const host = inject(HostWidgetDirective, { optional: true });
    inject(Layers).follow(
      () => this.canFold() && this.isUnfolded() && (host?.isInView() ?? true),
      () => {
        this.toggle();
      },
    );
    const header = portfolioHeader();
    const before = header();
    // The portfolio page has a button of its own for it.
    effect(() => {
      const choice = header();
      if (choice !== before && choice?.isToggleChange) untracked(() => this.toggle());
    });
  }

  toggle(): void {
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
