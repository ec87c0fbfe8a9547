import { Component, computed, inject, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TabLead } from './tab-lead';

/** A button that leads to another tab of the page. There is none where the page lacks the tab, and none in the tab itself. */
@Component({
  selector: 'app-tab-link',
  template: `
    @if (isOffered()) {
      @let name = text() || texts.MORE;
      <button
        type="button"
        class="btn btn--small"
        [attr.aria-label]="name + ': ' + about()"
        (click)="lead?.leadToTab(tab())"
      >
        {{ name }}
      </button>
    }
  `,
  styles: `
    :host {
      flex: none;
      align-self: flex-end;
    }
  `,
})
export class TabLinkComponent {
  /** Its path. */
  readonly tab = input.required<string>();
  /** Of what it tells more. */
  readonly about = input.required<string>();
  /** "More" unless it says otherwise. */
  readonly text = input<string>();

  protected readonly lead = inject(TabLead, { optional: true });
  protected readonly texts = injectTexts();
  protected readonly isOffered = computed(() => {
    return !!this.lead?.hasTab(this.tab()) && this.lead.activeLink()?.url !== this.tab();
  });
}
