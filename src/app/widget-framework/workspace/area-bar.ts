import { Signal } from '@angular/core';
import { TranslationKey } from '@app/core/localization/translations';

/** What the bar of an area offers for the widget that it shows: `static readonly areaBar: AreaBar = { ... }`. */
export interface AreaBar {
  /** Called once, in an injection context. */
  readonly options?: () => Signal<readonly WidgetOption[]>;
  /** Buttons of their own. */
  readonly functions?: readonly WidgetFunction[];
  /** Unless it says otherwise, a widget can be shown full screen. */
  readonly enableMaximize?: boolean;
}

/** One choice among several. The widget gets all of them in `onWidgetOptionChange`. */
export interface WidgetOption {
  /** The field of the message that carries the value. */
  readonly name: string;
  /** Another field, for the whole item. */
  readonly itemName?: string;
  readonly label: TranslationKey;
  readonly items: readonly OptionItem[];
  /** What the widget itself starts with. */
  readonly start: string | number;
}

export interface OptionItem {
  readonly value: string | number;
  readonly viewValue: string;
  /** What is chosen along with it, by the names of the other options. */
  readonly brings?: OptionValues;
}

export type OptionValues = Readonly<Record<string, string | number>>;

/** Something that the widget does when `onWidgetOptionChange` names it. */
export interface WidgetFunction {
  readonly name: string;
  readonly icon: string;
  readonly label: TranslationKey;
}
