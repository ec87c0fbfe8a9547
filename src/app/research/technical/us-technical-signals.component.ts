/*
 * Shows the signals of a share as slides, one or two at a time, with a pager when not all fit. The
 * answer of SymbolSignals gives the list; from its length follow the state, the number of slides
 * in view and the pages. The place of the first slide is the only thing that is set from outside
 * this chain.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { countedPages } from '@app/widget-framework/shared-controls/pagination';
import { CarouselComponent } from '@app/widget-framework/symbol-pages/carousel.component';
import { followAnswer, stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { SignalOrderButtonComponent } from '../signals/signal-order-button.component';
import { SignalsDetailsFullTileComponent } from '../signals/signals-details-full-tile.component';
import { SymbolSignals } from '../signals/symbol-signals.service';

/** The signals in the chart of a share, each with the order that it suggests. */
@Component({
  selector: 'app-us-technical-signals',
  imports: [
    AnalysisCardComponent,
    CarouselComponent,
    SignalOrderButtonComponent,
    PagerComponent,
    SignalsDetailsFullTileComponent,
  ],
  templateUrl: './us-technical-signals.component.html',
  styleUrl: './us-technical-signals.component.scss',
})
export class UsTechnicalSignalsComponent {
  private readonly navigationService = inject(NavigationService);
  protected readonly isMobileDevice = inject(DeviceInformationService).isMobileDevice;
  protected readonly texts = injectTexts();
  protected readonly signals = followAnswer(inject(SymbolSignals).symbols, pair => pair);

  /**
   * Empty until there is an answer. The place is linked to this list, so another array sets it
   * back to 0.
   */
  protected readonly list = computed(() => this.signals.item()?.records ?? []);
  protected readonly state = stateOfPart(this.signals, () => this.list().length > 0);
  /**
   * A single signal gets the whole width even on a wide screen.
   */
  protected readonly slidesPerView = computed(() => (this.isMobileDevice || this.list().length === 1 ? 1 : 2));
  /** Which signal stands first. */
  protected readonly place = linkedSignal<unknown, number>({ source: this.list, computation: () => 0 });
  /** None where all signals are in sight. */
  protected readonly pagination = computed(() => {
    // Counts the slides that can stand first, not the signals: 5 signals with 2 in view give 4
    // places. A single signal gives 1 and an empty list 0 or less, so neither has a pager.
    const places = this.list().length - this.slidesPerView() + 1;
    // The place counts from 0, the pager from 1. Each page holds one place, so a step moves by one
    // signal.
    return places > 1 ? countedPages(this.place() + 1, 1, places) : undefined;
  });

  protected navigateToOtherSignals(): void {
    this.navigationService.navigateToRootView('signals');
  }
}
