/*
 * Closing the dialog is how a choice leaves it: nothing is opened here, and whoever opened the
 * dialog acts on the result. The injected data supplies the workspaces on offer and those already
 * open. Picking a group changes a signal, from which the visible list is derived.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { LayoutTabItem, WorkspaceGroup } from '@app/config/views/workspace-tabs';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { OfferedTab } from './workspace-catalogue.service';
import { WorkspaceChoice, WorkspaceOffer } from './workspace-choice';

/** Offers the pages and workspaces that can be opened as tabs, and empty ones to arrange. */
@Component({
  selector: 'app-manage-workspace-popup',
  imports: [IconButtonComponent, IconComponent, MatDialogClose, MatDialogTitle],
  templateUrl: './manage-workspace-popup.component.html',
  styleUrl: './manage-workspace-popup.component.scss',
})
export class ManageWorkspacePopupComponent {
  protected readonly data = inject<WorkspaceOffer>(MAT_DIALOG_DATA);
  private readonly dialogRef = inject<MatDialogRef<unknown, WorkspaceChoice>>(MatDialogRef);
  protected readonly texts = injectTexts();
  /**
   * Has to stand below `data`, since field initializers run in order. Filled once, so it shows
   * what was open when the dialog was created.
   */
  private readonly openedIds = new Set(this.data.openedWorkspaces.map(({ id }) => id));

  protected readonly selectedGroupId = signal(WorkspaceGroup.Trading);
  /**
   * Recomputed only when the group changes, as `data` is no signal. A group without workspaces
   * gives an empty list.
   */
  protected readonly workspacesForSelecetedGroup = computed(() =>
    this.data.workspaces.filter(({ config }) => config.groupId === this.selectedGroupId()),
  );

  protected onWorkspaceGroupClick(id: WorkspaceGroup): void {
    this.selectedGroupId.set(id);
  }

  protected isWSOpen(id: string): boolean {
    return this.openedIds.has(id);
  }

  /**
   * The flag in the result tells the receiver which kind of item it gets.
   */
  protected openWorkspace(item: OfferedTab): void {
    this.dialogRef.close({ isCustomlayout: false, item });
  }

  protected openLayout(item: LayoutTabItem): void {
    this.dialogRef.close({ isCustomlayout: true, item });
  }

  /**
   * Takes the part after the first hyphen: 'a-3' gives 3, an identifier without a hyphen NaN.
   */
  protected numberOf({ id }: LayoutTabItem): number {
    return Number(id.split('-')[1]);
  }
}
