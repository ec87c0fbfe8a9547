import { NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, contentChild, input, output } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { DataState, shownState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { TabLinkComponent } from '@app/widget-framework/symbol-pages/tab-link.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';

/**
 * A card of a page that has several: its title, how it shows what it shows (`cardTool`), and its content as a template,
 * which is there once the data are.
 */
@Component({
  selector: 'app-analysis-card',
  imports: [DataStateComponent, IconComponent, MatTooltip, NgTemplateOutlet, TabLinkComponent, WIDGET_FRAME],
  template: `
    <widget-holder [addCard]="true">
      <widget-header>
        <h2 class="widget-title">{{ title() }}</h2>
        @if (explanation(); as text) {
          <button
            #tooltip="matTooltip"
            type="button"
            class="icon-btn"
            [attr.aria-label]="text"
            [matTooltip]="text"
            (click)="tooltip.toggle()"
          >
            <app-icon name="uni-info icon--small" />
          </button>
        }
        <span class="grow"></span>
        <ng-content select="[cardTool]" />
      </widget-header>
      <widget-body>
        @if (isThere(state())) {
          <ng-container [ngTemplateOutlet]="content()" />
        } @else {
          <app-data-state [state]="state()" [message]="emptyText()" (retry)="retry.emit()" />
        }
        @if (moreTab(); as tab) {
          <app-tab-link [tab]="tab" [text]="moreText()" [about]="title()" />
        }
      </widget-body>
    </widget-holder>
  `,
  styleUrl: './analysis-card.component.scss',
})
export class AnalysisCardComponent {
  readonly title = input.required<string>();
  readonly explanation = input<string>();
  readonly state = input<DataState>('there');
  /** What is said when there is none. */
  readonly emptyText = input<string>();
  /** Path of the tab that tells more: a button leads there, where the page has that tab. */
  readonly moreTab = input<string>();
  readonly moreText = input<string>();
  readonly retry = output();

  /** Tools that are there only at times are templates too, within theirs. */
  protected readonly content = contentChild.required(TemplateRef, { descendants: false });

  protected isThere(state: DataState): boolean {
    return shownState(state) === 'there';
  }
}
