import { coerceCssPixelValue } from '@angular/cdk/coercion';
import { MatDialogConfig } from '@angular/material/dialog';
import { WidgetTypes } from '@app/config/views/widget-types';
import { WindowView } from './window-types';

interface WindowShape extends Pick<MatDialogConfig, 'autoFocus' | 'hasBackdrop' | 'maxWidth' | 'panelClass'> {
  /** Pixels, or a share of the page. What is missing follows the content. */
  readonly width?: number | string;
  readonly height?: number | string;
  /** Under a finger it comes from below and takes the whole width. */
  readonly isSheet?: boolean;
}

const PLAIN = 'no-border-page-wrapper';
const TICKET = 'order-ticket-popup';
/** The page behind it stays in use. */
const besidePage = { hasBackdrop: false, panelClass: TICKET };

/** What windows there are. */
const windowSizes = {
  /** A question, a notice, a short form. */
  message: { width: 500 },
  /** The question before a logout, which some institutions draw at the edge of the page. */
  flyout: { width: 500, panelClass: ['kvr-flyout', 'kvr-flyout-h-auto'] },
  /** What the user waits for while the page is loaded again. */
  cover: { width: 500, panelClass: 'full-screen-dialog' },
  /** Commands, one below the other. */
  menu: { width: 320, isSheet: true },
  /** What can be done with a row. */
  options: { width: 320, isSheet: true, panelClass: 'bottom-popup-custom' },
  /** A few values to choose from. */
  choice: { width: 320, isSheet: true },
  /** A few settings of what stands on the page. */
  panel: { width: 400, isSheet: true },
  settings: { width: 560 },
  /** Something to read and sign. */
  agreement: { width: 400, height: 550, panelClass: [PLAIN, 'level-one-agreement-popup'] },
  document: { width: 700, height: 530 },
  /** Something to read. */
  article: { width: '70%', height: '70%', panelClass: 'new-announcement-page-wrapper' },
  /** The list of alerts. */
  alerts: { width: 900, height: 350 },
  /** A table, or a form with a table. */
  table: { width: 800 },
  /** Something to search or browse, which keeps its size whatever it finds. */
  browser: { width: 840, height: 600 },
  chart: { width: 800, height: 450 },
  /** Beside an order that is being typed. */
  orderChart: { ...besidePage, width: 800, height: 450 },
  mail: { width: '70vw' },
  /** As large as the screen that it shows. */
  screen: {},
  fullScreen: { width: '100%', height: '100%', maxWidth: '100vw', autoFocus: 'dialog' },
  ticket: besidePage,
  optionTicket: { ...besidePage, width: 520 },
  bondTicket: { ...besidePage, width: 900, height: 490 },
  exercise: { ...besidePage, width: 720 },
  cancellation: { ...besidePage, width: 600 },
  orderDetails: { ...besidePage, width: 620 },
  /** The steps of an order after its form. */
  steps: { width: 653, panelClass: TICKET },
  quote: { ...besidePage, width: 400 },
  depth: { ...besidePage, width: 400, height: 500 },
  trades: { ...besidePage, width: 520, height: 550 },
  holding: { ...besidePage, width: 520, height: 550 },
  /** Everything about a product of the investment store. */
  product: { width: 960, height: '90%', panelClass: 'store-profile-popup' },
  matrix: { ...besidePage, width: 510, height: 550 },
} satisfies Record<string, WindowShape>;

export type WindowSize = keyof typeof windowSizes;

/** The classes by which the style sheets of institutions find the window of a view. */
const viewClasses: Partial<Record<WindowView, string | string[]>> = {
  manageWorkspace: 'manage-workspace-popup',
  marketDepth: [TICKET, 'market-depth-popup'],
  lightChart: ['price-header-chart-popup', TICKET, 'order-ticket-chart-popup'],
  symbolSearch: 'Enhanced-global-search-page-wrapper',
  tradingMatrix: 'trading-matrix-popup',
  [WidgetTypes.ActiveAlerts]: 'active-alerts-popup',
  [WidgetTypes.AdminMessages]: 'admin-message-popup',
  [WidgetTypes.Chart]: ['price-header-chart-popup', TICKET],
  [WidgetTypes.OptionExerciseRequests]: [TICKET, 'market-depth-popup'],
  [WidgetTypes.RecurringPaymentsCreation]: TICKET,
  [WidgetTypes.UsTreasurySavings]: 'us-treasury-popup',
};

export function windowShape(size: WindowSize): WindowShape {
  return windowSizes[size];
}

export function windowConfig(size: WindowSize, view: unknown, isTouch: boolean): MatDialogConfig {
  const { width, height, isSheet, panelClass = PLAIN, ...shape } = windowShape(size);
  const ownClass = typeof view === 'string' ? viewClasses[view as WindowView] : undefined;
  const classes = [ownClass ?? panelClass].flat();
  return isSheet && isTouch
    ? { ...shape, width: '100%', maxWidth: '100vw', position: { bottom: '0' }, panelClass: [...classes, 'sheet'] }
    : { ...shape, width: coerceCssPixelValue(width), height: coerceCssPixelValue(height), panelClass: classes };
}
