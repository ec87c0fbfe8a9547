/*
 * Shows one message in full, as a report, a chart or an article, depending on which of its fields
 * are filled. The message comes from an input or, failing that, from the data of a popup. From it
 * are derived the kind of view and the inputs of that view, so a new message changes both
 * together. Kinds without a case in the template leave the place blank.
 */
import { Component, computed, inject, input } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { ReportViewComponent } from '../reports/report-view.component';

export enum SideDetailType {
  Report = 0,
  SignalChart = 1,
  News = 2,
  Announcement = 3,
  ClearSelection = 4,
}

/** What a message is about: a document, an article, or else its symbol. */
interface Message {
  readonly url?: string;
  readonly id?: string;
  readonly title?: string;
  readonly symbol?: SymbolPair;
  /** Of a signal, whose studies the chart draws. */
  readonly strategy?: string;
}

/** What a message of the list beside it tells in full. */
@Component({
  selector: 'app-side-detail-composite',
  imports: [ReportViewComponent, ViewSlotComponent],
  template: `
    @switch (selectedType()) {
      @case (types.Report) {
        <app-report-view [url]="message()?.url" [hideHeaderContent]="isMobileDevice" />
      }
      @case (types.SignalChart) {
        <app-view-slot [view]="chartView" [inputs]="chart()" />
      }
      @case (types.News) {
        <app-view-slot [view]="articleView" [inputs]="{ content: article(), hideTitle: loadInChildView() }" />
      }
    }
  `,
  styles: `
    app-view-slot {
      flex: 1;
    }
  `,
})
export class SideDetailCompositeComponent extends BaseWidgetComponent {
  private readonly priceHelperService = inject(PriceHelperService);

  readonly selectedAlert = input<Message>();
  readonly loadInChildView = input(false);

  declare readonly popupData: { readonly selectedAlert?: Message } | undefined;
  /**
   * The input wins; the popup's data counts only while the input is null or undefined.
   */
  protected readonly message = computed(() => this.selectedAlert() ?? this.popupData?.selectedAlert);

  protected readonly types = SideDetailType;
  protected readonly chartView = WidgetTypes.Chart;
  protected readonly articleView = WidgetTypes.LiveContentDetail;
  /**
   * The order decides: a message with both an id and a symbol shows the article, and one that has
   * a url as well shows the report. Empty texts count as absent. With no message at all the result
   * is ClearSelection, which the template draws nothing for.
   */
  protected readonly selectedType = computed(() => {
    const { url, id, symbol } = this.message() ?? {};
    if (url) return SideDetailType.Report;
    if (id) return SideDetailType.News;
    return symbol ? SideDetailType.SignalChart : SideDetailType.ClearSelection;
  });
  /**
   * The type stands last so that it replaces one the message may carry itself.
   */
  protected readonly article = computed(() => ({ ...this.message(), type: 'NEWS' }));
  /**
   * Without a strategy an empty text is processed, so studies are worked out for each message,
   * even while another view is shown or none is.
   */
  protected readonly chart = computed(() => {
    const { strategy = '', symbol } = this.message() ?? {};
    return {
      exgStock: symbol,
      chartID: 'messages', // not the one that the customer has arranged for himself
      showHeader: false,
      resolution: 'D',
      populateStudies: this.priceHelperService.processSignalStrategy(strategy),
    };
  });
}
