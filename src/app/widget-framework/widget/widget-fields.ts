import { TemplateRef } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { SplitSize } from '@app/constants/layouts';
import type { OpenWindow } from '@app/core/dialogs/dialog-render.service';

/** What a host adds to the header of a widget, for instance a button that closes its dialog. */
export interface NavLinks {
  readonly template: TemplateRef<unknown>;
  readonly context?: object | null;
}

/** What hosts, layouts, dialog data and the route write from outside, under plain names. */
export const widgetFields = () => ({
  /** Identifier of the view; with `outletId` it tells the widgets of a workspace apart. */
  widgetId: undefined as string | undefined,
  /** The outlet or workspace area in which the widget stands. */
  outletId: undefined as string | undefined,
  /** The symbol that is shown. */
  exgStock: undefined as SymbolPair | undefined,
  /** Share of the workspace that the widget has. */
  outletSize: undefined as SplitSize | undefined,
  /** The height follows the layout. */
  autoAdjust: false,
  navLinks: undefined as NavLinks | false | undefined,
  /** Drawn as a card. */
  addCardClass: false,
  popupMode: false,
  isPopup: false,
  isOneStopTrading: false,
  hideHeader: false,
  /** Alone on its page. */
  isSingleWidget: false,
  /** The tab page around the widget. */
  tabHeaderPageId: undefined as string | undefined,
  /** The shell's header shows a settings icon for this widget. */
  settingsIcon: false,
  /** Its host says when it appears and disappears. */
  swipeable: false,
  isMaximised: false,
  maximisedDialogRef: undefined as OpenWindow | undefined,
  hideMaximize: false,
  /** Under this key the widget keeps its state. */
  cacheKey: undefined as string | undefined,
});

const DIALOG_FIELDS = [
  'navLinks',
  'outletId',
  'popupMode',
  'isPopup',
  'isOneStopTrading',
  'hideHeader',
  'widgetId',
] as const;

/** What the data of a dialog say of the widget's own fields. */
export function fieldsOfDialog(data: object | undefined): object {
  const { height, widgetHeight }: { readonly height?: unknown; readonly widgetHeight?: unknown } = data ?? {};
  const given = [height, widgetHeight].find(value => typeof value === 'number');
  return { ...givenFields(data, DIALOG_FIELDS), ...(given !== undefined && { height: given }) };
}

/** What they say of these fields. */
export function givenFields(data: object | undefined, names: readonly string[]): object {
  const given = (data ?? {}) as Readonly<Record<string, unknown>>;
  return Object.fromEntries(names.filter(name => given[name] !== undefined).map(name => [name, given[name]]));
}
