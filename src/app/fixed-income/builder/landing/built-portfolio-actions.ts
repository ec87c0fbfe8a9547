/*
 * Decides what a customer can do with a built portfolio and carries it out. One list of items
 * feeds the context menu, the menu behind the row's button and the sheet for touch, after it is
 * narrowed by the portfolio's status. Whatever way is taken ends in the same run, which opens a
 * builder page or a window. Renaming and liquidating wait for their window and then call back, so
 * that the owner can load its lists again.
 */
import { Type, inject } from '@angular/core';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ContextMenuItem, MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { OptionsSheet } from '@app/widget-framework/options-sheet/options-sheet.service';
import { BuilderSteps } from '../builder-steps.service';
import { PortfolioLiquidateConfirmationComponent } from '../invest/portfolio-liquidate-confirmation.component';
import { BuiltPortfolioRow, PortfolioStatus } from './built-portfolio-columns';
import { PortfolioOrdersComponent } from './portfolio-orders.component';
import { RenamePortfolioComponent } from './rename-portfolio.component';

type Action = 'explore' | 'liquidate' | 'orders' | 'rename';

export interface BuiltPortfolioItem extends ContextMenuItem {
  readonly id: Action;
  readonly lanKey: string;
}

const items: readonly BuiltPortfolioItem[] = [
  item('explore', 'EXPLORE', 'uni-chart'),
  item('orders', 'ORDERS', 'list-checks'),
  item('rename', 'RENAME', 'uni-pencil'),
  item('liquidate', 'LIQUIDATE', 'coins', 'red-text'),
];

function item(id: Action, lanKey: string, iconClass: string, cssClass?: string): BuiltPortfolioItem {
  // The callback is given by name, so the component that shows the menu must have a method
  // onSelectMenuItem; renaming one means renaming both.
  return { id, lanKey, iconClass, cssClass, callBackFn: 'onSelectMenuItem' };
}

/** What can be done with a built portfolio. `changed` is called when the list may be another one. */
export class BuiltPortfolioActions {
  /**
   * These fields call inject, so an instance can only be made in an injection context, such as a
   * field initializer of a component.
   */
  private readonly builderSteps = inject(BuilderSteps);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly optionsSheet = inject(OptionsSheet);
  private readonly texts = injectTexts();

  constructor(private readonly changed: () => void) {}

  /** Until it is bought, and once it is being sold, there is only something to watch. */
  itemsFor({ status }: BuiltPortfolioRow): readonly BuiltPortfolioItem[] {
    if (status !== PortfolioStatus.Held) return items.filter(({ id }) => id === 'orders');
    // A held portfolio keeps orders, rename and liquidate in any case; explore drops out when the
    // builder can't open the page it leads to.
    return items.filter(({ id }) => id !== 'explore' || this.builderSteps.canOpen('own'));
  }

  /** The same for who doesn't know the right click. */
  entriesFor(portfolio: BuiltPortfolioRow): readonly MenuEntry[] {
    return this.itemsFor(portfolio).map(({ id, lanKey, iconClass, cssClass = '' }) => ({
      name: this.texts[lanKey] ?? '',
      icon: iconClass,
      cssClasses: [cssClass],
      action: () => void this.run(id, portfolio),
    }));
  }

  /** The same for fingers. */
  openSheet(portfolio: BuiltPortfolioRow): Promise<void> {
    return this.optionsSheet.open(portfolio.name, this.entriesFor(portfolio));
  }

  async run(id: Action, portfolio: BuiltPortfolioRow): Promise<void> {
    switch (id) {
      case 'explore':
        this.builderSteps.open('own', { id: portfolio.portfolioId });
        break;
      case 'orders':
        // Looking at orders changes nothing, so this window is neither awaited nor followed by the
        // callback.
        this.dialogRenderService.open(PortfolioOrdersComponent, { ...portfolio, mainTitle: 'ORDERS' }, 'table');
        break;
      case 'rename':
        await this.change(RenamePortfolioComponent, { ...portfolio, mainTitle: 'RENAME' });
        break;
      case 'liquidate':
        await this.change(PortfolioLiquidateConfirmationComponent, { ...portfolio, mainTitle: 'LIQUIDATE' });
        break;
    }
  }

  private async change(window: Type<unknown>, data: object): Promise<void> {
    // The result is awaited but not looked at: a window closed without a change calls back as
    // well. Calling earlier would load the list before the change is made.
    await this.dialogRenderService.open(window, data, 'message', { isForm: true }).result;
    this.changed();
  }
}
