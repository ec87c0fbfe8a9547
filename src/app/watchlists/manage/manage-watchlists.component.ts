import { CdkDrag, CdkDragDrop, CdkDropList } from '@angular/cdk/drag-drop';
import { Component, ElementRef, Injector, afterNextRender, computed, inject, signal } from '@angular/core';
import { WatchlistKind } from '@app/constants/watchlists';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { AlertsDataStore } from '@app/stores/market-data/alerts/alerts-data-store';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { OfferedList, OwnList } from '../lists/offered-list';
import { WatchlistLibrary } from '../lists/watchlist-library.service';

enum ManageWatchlistMode {
  EditDeleteMode = '1',
  EditOrderMode = '2',
}

/** Gives the customer's own lists other names, deletes them, and puts all lists into the order in which they are offered. */
@Component({
  selector: 'app-manage-watchlists',
  imports: [CdkDrag, CdkDropList, ChoiceFieldComponent, FIELD, IconButtonComponent],
  templateUrl: './manage-watchlists.component.html',
  styleUrl: './manage-watchlists.component.scss',
  host: { class: 'window-view' },
})
export class ManageWatchlistsComponent extends BaseWidgetComponent {
  private readonly alertDataStore = inject(AlertsDataStore);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly injector = inject(Injector);
  private readonly library = inject(WatchlistLibrary);
  private readonly sharedWatchlists = inject(SharedWatchlists);

  protected readonly ownLists = this.library.ownLists;
  protected readonly allWatchlists = this.library.allWatchlists;
  protected readonly mode = signal(ManageWatchlistMode.EditDeleteMode);
  protected readonly modes = computed(() => [
    { value: ManageWatchlistMode.EditDeleteMode, viewValue: this.texts.NAMES },
    { value: ManageWatchlistMode.EditOrderMode, viewValue: this.texts.ORDER_OF_LISTS },
  ]);
  protected readonly editMode = ManageWatchlistMode.EditDeleteMode;
  /** What has been typed, by the ids of the lists. */
  private readonly newNames = signal<Readonly<Record<string, string>>>({});

  protected newNameOf({ id }: OwnList): string {
    return this.newNames()[id] ?? '';
  }

  protected setNewName({ id }: OwnList, name: string): void {
    this.newNames.update(names => ({ ...names, [id]: name }));
  }

  protected isRenamed(list: OwnList): boolean {
    const newName = this.newNameOf(list).trim();
    return !!newName && newName !== list.displayWLName;
  }

  protected editWatchlist(list: OwnList): void {
    if (!this.isRenamed(list)) return;
    const [formerName = '', name] = [this.sharedWatchlists.backEndName(list.id), this.newNameOf(list).trim()];
    if (!this.sharedWatchlists.rename(list.id, name)) {
      this.showSnackBar(this.texts.DUPLICATE_NAME, 'snack-fail');
      return;
    }
    this.setNewName(list, '');
    this.showSnackBar(this.texts.WATCH_LIST_NAME_EDIT_SUCCESS, 'snack-success');
    void this.renameInAlerts(formerName, name);
  }

  protected async deleteWatchlist({ id, displayWLName }: OwnList): Promise<void> {
    const { MESSAGE, WATCHLIST_DELETE_CONFIRM, BTN_OK, BTN_CANCEL } = this.texts;
    const content = WATCHLIST_DELETE_CONFIRM.replace('|NAME|', () => displayWLName);
    const question = { title: MESSAGE, content, btnLabel1: BTN_OK, btnLabel2: BTN_CANCEL };
    if (!(await this.dialog.ask(question))) return;
    this.sharedWatchlists.delete(id, this.listAfter(id)?.id);
    this.showSnackBar(this.texts.WATCH_LIST_DELETE_SUCCESS, 'snack-success');
  }

  protected drop({ previousIndex, currentIndex }: Pick<CdkDragDrop<unknown>, 'previousIndex' | 'currentIndex'>): void {
    const ids = this.allWatchlists().map(({ id }) => id);
    const [moved] = ids.splice(previousIndex, 1);
    if (moved && currentIndex >= 0 && currentIndex <= ids.length) {
      this.library.keepOrder(ids.toSpliced(currentIndex, 0, moved));
    }
  }

  /** Moves a list with the keyboard, which stays on it. */
  protected move({ id }: OfferedList, index: number, places: number, event: Event): void {
    event.preventDefault();
    this.drop({ previousIndex: index, currentIndex: index + places });
    const focus = () => {
      this.element.nativeElement.querySelector<HTMLElement>(`[data-id="${CSS.escape(id)}"]`)?.focus();
    };
    afterNextRender(focus, { injector: this.injector });
  }

  private async renameInAlerts(formerName: string, name: string): Promise<void> {
    if (await this.alertDataStore.followRenamedList(formerName, name)) return;
    this.showSnackBar(this.texts.ALERTS_NOT_RENAMED, 'snack-warning');
  }

  /** Phones go on with the customer's own lists, other screens with a market. */
  private listAfter(id: string): OfferedList | undefined {
    const market = this.allWatchlists().find(({ type }) => type === WatchlistKind.FullMarket);
    return (this.isMobileDevice ? undefined : market) ?? this.ownLists().find(list => list.id !== id);
  }
}
