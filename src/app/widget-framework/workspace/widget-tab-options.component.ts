/*
 * Draws the buttons for the widget that an area shows: a menu of options, one button for each
 * function it names, and one to maximise it. The widget's declaration is looked up by its id, and
 * the options, their start values and the menu entries are computed from it. A choice is merged
 * into the values already chosen, and the whole selection then goes out as a notification that
 * carries the outlet id. Nothing here calls the widget itself.
 */
import {
  Component,
  Injector,
  computed,
  inject,
  input,
  linkedSignal,
  resource,
  runInInjectionContext,
} from '@angular/core';
import { MatMenuTrigger } from '@angular/material/menu';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { MenuEntry } from '../grid/grid-owner';
import { MenuPanelComponent } from '../grid/menu/menu-panel.component';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { DeclaredWidgets } from '../widget/declared-widgets.service';
import { OptionValues } from './area-bar';
import { WidgetOptionChange } from './widget-messages';

/** What the widget that an area shows offers to the area's bar, at its end. */
@Component({
  selector: 'app-widget-tab-options',
  imports: [IconButtonComponent, MatMenuTrigger, MenuPanelComponent],
  template: `
    @if (options().length) {
      <app-menu-panel #menu [entries]="entries()" />
      <button
        appIconButton="uni-settings icon--small"
        [aria-label]="texts.SETTINGS"
        [matMenuTriggerFor]="menu.menu()"
      ></button>
    }
    @for (offered of bar()?.functions; track offered.name) {
      <button
        [appIconButton]="offered.icon + ' icon--small'"
        [aria-label]="texts[offered.label]"
        (click)="onFilterChange(widgetId(), offered.name)"
      ></button>
    }
    @if (enableMaximize() && !hideMaximize()) {
      <button
        appIconButton="maximize-2 icon--small"
        [aria-label]="texts.MAXIMISE"
        (click)="onClickWidgetMaximize(widgetId())"
      ></button>
    }
  `,
  styles: ':host { display: flex; }',
})
export class WidgetTabOptionsComponent {
  readonly widgetId = input.required<WidgetTypes>();
  readonly outletId = input.required<string>();
  readonly hideMaximize = input(false);
  /** The widget could not be loaded: it offers nothing until it is there. */
  readonly isMissing = input(false);

  private readonly declaredWidgets = inject(DeclaredWidgets);
  private readonly injector = inject(Injector);
  private readonly notificationService = inject(NotificationService);
  protected readonly texts = injectTexts();

  /**
   * With `undefined` as params the loader does not run and there is no value, so a missing widget
   * has neither menu nor buttons.
   */
  private readonly declared = resource({
    params: () => (this.isMissing() ? undefined : this.widgetId()),
    loader: ({ params }) => this.declaredWidgets.find(params),
  });
  protected readonly bar = computed(() => this.declared.value()?.areaBar);
  /**
   * Waits for the declaration, then counts as enabled unless the bar says `false` outright: a
   * declaration without a bar still gets the button.
   */
  protected readonly enableMaximize = computed(() => !!this.declared.value() && this.bar()?.enableMaximize !== false);
  /**
   * `options` is a function that may itself inject, hence the injection context. It gives back
   * something to be read later; the next computed does that, so a change in the list alone does
   * not call the function again.
   */
  private readonly offeredOptions = computed(() => {
    const options = this.bar()?.options;
    return options && runInInjectionContext(this.injector, options);
  });
  protected readonly options = computed(() => this.offeredOptions()?.() ?? []);
  /** What the user has chosen; another widget starts with its own. */
  private readonly chosen = linkedSignal<WidgetTypes, OptionValues>({ source: this.widgetId, computation: () => ({}) });
  /**
   * Start values come first and chosen ones override them: a start of 5 and a choice of 10 give
   * 10.
   */
  private readonly choices = computed((): OptionValues => ({
    ...Object.fromEntries(this.options().map(({ name, start }) => [name, start])),
    ...this.chosen(),
  }));
  protected readonly entries = computed((): readonly MenuEntry[] =>
    this.options().map(({ name, label, items }) => ({
      name: this.texts[label],
      subMenu: items.map(({ value, viewValue, brings }) => ({
        name: viewValue,
        checked: value === this.choices()[name],
        // An item may bring values for other options too. They are spread last, so they win if
        // they name the same option.
        action: () => {
          this.choose({ [name]: value, ...brings });
        },
      })),
    })),
  );

  /** Tells the widget what is chosen, or which of its functions is asked for. */
  onFilterChange(widgetId: WidgetTypes, invokeWidgetFunction?: string): void {
    // A message carries either the function asked for or the selection, not both.
    this.tell({ widgetId, ...(invokeWidgetFunction ? { invokeWidgetFunction } : this.selection()) });
  }

  onClickWidgetMaximize(widgetId: WidgetTypes): void {
    this.tell({ widgetId, isMaximised: true });
  }

  private choose(values: OptionValues): void {
    // Must come before the message, which reads the selection computed from `chosen`.
    this.chosen.update(chosen => ({ ...chosen, ...values }));
    this.onFilterChange(this.widgetId());
  }

  /**
   * Holds the plain value of each option under its name and, where the option has an `itemName`,
   * the whole item under that. The item is `undefined` when none has the chosen value.
   */
  private selection(): Pick<WidgetOptionChange, 'selectedOptionItem'> {
    const choices = this.choices();
    const items = this.options().flatMap(({ name, itemName, items }) =>
      itemName ? [[itemName, items.find(({ value }) => value === choices[name])] as const] : [],
    );
    return { selectedOptionItem: { ...choices, ...Object.fromEntries(items) } };
  }

  private tell(change: WidgetOptionChange): void {
    this.notificationService.notify(NotificationTypes.onWidgetOptionChange, { ...change, outletId: this.outletId() });
  }
}
