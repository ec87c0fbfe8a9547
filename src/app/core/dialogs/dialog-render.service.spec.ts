import { Dialog } from '@angular/cdk/dialog';
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MAT_DIALOG_DATA, MatDialog } from '@angular/material/dialog';
import { DialogRenderService } from './dialog-render.service';

@Component({ template: '{{ name }}' })
class PopupComponent {
  readonly name = inject<string>(MAT_DIALOG_DATA, { optional: true });
}

describe('DialogRenderService', () => {
  let service: DialogRenderService;
  let matDialog: MatDialog;
  let results: string[];
  let allClosed: number;

  const shown = () => matDialog.openDialogs.map(({ componentInstance }) => (componentInstance as PopupComponent).name);

  function open(name: string, isNotificationRequired = true): void {
    const dialogId = service.nextDialogId();
    service.openDialog({ component: PopupComponent, config: { data: name }, dialogId, isNotificationRequired });
    service.dialogAfterClosed(dialogId, result => results.push(`${name}: ${String(result)}`));
    TestBed.tick();
  }

  async function close(result?: string): Promise<void> {
    matDialog.openDialogs.at(-1)?.close(result);
    await settle();
  }

  async function settle(): Promise<void> {
    TestBed.tick();
    await vi.runAllTimersAsync();
    TestBed.tick();
  }

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      providers: [{ provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } }],
    });
    service = TestBed.inject(DialogRenderService);
    matDialog = TestBed.inject(MatDialog);
    results = [];
    allClosed = 0;
  });

  afterEach(() => vi.useRealTimers());

  it('opens one dialog after the other and gives each caller its own result', async () => {
    open('first');
    open('second');
    open('third', false);
    service.allDialogClosedObserver().subscribe(() => allClosed++);
    expect(shown()).toEqual(['first']);
    await close('Option1');
    expect(shown()).toEqual(['second']);
    await close('Option2');
    await close('Option3');
    expect(results).toEqual(['first: Option1', 'second: Option2']);
    expect(allClosed).toBe(1);
  });

  it('says at once that no dialog is open', () => {
    service.allDialogClosedObserver().subscribe(() => allClosed++);
    expect(allClosed).toBe(1);
  });

  it('leaves nothing over the login page and calls nobody back', async () => {
    open('first');
    open('second');
    matDialog.open(PopupComponent, { data: 'ticket' });
    TestBed.inject(MatBottomSheet).open(PopupComponent, { data: 'sheet' });
    TestBed.inject(Dialog).open(PopupComponent); // not modal, so none of Material's
    service.allDialogClosedObserver().subscribe(() => allClosed++);
    service.resetDialogQueue();
    await settle();
    expect(document.querySelectorAll('.cdk-overlay-pane')).toHaveLength(0);
    expect([results, allClosed]).toEqual([[], 0]);

    open('next user');
    expect(shown()).toEqual(['next user']);
    service.closeDialog();
    await settle();
    expect(results).toEqual(['next user: undefined']);
  });
});
