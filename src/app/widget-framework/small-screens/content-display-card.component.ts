import { Component, inject, input, output } from '@angular/core';
import { ConfigService } from '@app/core/configuration/config.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ContentAction, ContentActionType, contentButtons } from './content-actions';

export interface ChosenContentAction<T> {
  readonly data: T | undefined;
  readonly action: ContentActionType;
}

/** A title, a text and what the user can do with the content behind them. */
@Component({
  selector: 'app-content-display-card',
  template: `
    <div class="grow" [class]="titleClass()">
      <div class="strong" [innerHTML]="title()"></div>
      @if (fullDescription()) {
        <p class="state__text">{{ fullDescription() }}</p>
      }
      @if (footerDes()) {
        <p class="hint">{{ footerDes() }}</p>
      }
    </div>
    @if (!configService.isWidgetMode) {
      @for (action of actions(); track action.type) {
        @let button = getButtonConfig(action.type);
        <button
          type="button"
          class="btn content-display-button content-display-button-position"
          [class]="button.class"
          [class.disabled]="action.disabled"
          [disabled]="action.disabled"
          (click)="onActionBubble($event, { data: contentData(), action: action.type })"
        >
          {{ button.name }}
        </button>
      }
    }
  `,
  styles: ':host { display: flex; align-items: center; gap: var(--sp-2); padding: var(--sp-3); }',
})
export class ContentDisplayCardComponent<T> {
  /** Markup; it is sanitised. */
  readonly title = input('');
  readonly titleClass = input('');
  readonly fullDescription = input<string>();
  readonly footerDes = input<string>();
  readonly actions = input<readonly ContentAction[]>([]);
  /** Comes back with the action that the user chooses. */
  readonly contentData = input<T>();
  readonly chosen = output<ChosenContentAction<T>>();

  protected readonly configService = inject(ConfigService);
  protected readonly texts = injectTexts();

  getButtonConfig(type: ContentActionType): { readonly name: string; readonly class: string } {
    const { key, class: style } = contentButtons[type];
    return { name: this.texts[key], class: style };
  }

  /** The card may itself be pressed in the list where it stands. */
  onActionBubble(event: Event, choice: ChosenContentAction<T>): void {
    event.stopPropagation();
    this.chosen.emit(choice);
  }
}
