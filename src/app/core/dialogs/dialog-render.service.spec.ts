import { Dialog } from '@angular/cdk/dialog';
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MAT_DIALOG_DATA, MatDialog } from '@angular/material/dialog';
import { NavigationEnd, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '../device/device-information.service';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { VIEW_LOADERS } from '../navigation/view-loaders';
import { CONSOLE } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { SessionEndService } from '../events/session-end.service';
import { DialogRenderService } from './dialog-render.service';

@Component({ template: '{{ name }}' })
class PopupComponent {
  readonly name = inject<string>(MAT_DIALOG_DATA, { optional: true });
}

@Component({ template: '{{ data.name }} <input />' })
class ScreenComponent {
  readonly data = inject<{ readonly name: string }>(MAT_DIALOG_DATA);
}

describe('DialogRenderService', () => {
  let service: DialogRenderService;
  let matDialog: MatDialog;
  let results: string[];
  let allClosed: number;
  let animations: { animationsDisabled: boolean };

  const viewLoaders = {
    [WidgetTypes.AboutUs]: () => Promise.resolve(ScreenComponent),
    dialogBox: () => Promise.resolve(ScreenComponent),
    [WidgetTypes.Chart]: () => Promise.reject(new Error('offline')),
    [WidgetTypes.News]: () => new Promise(loaded => setTimeout(loaded, 500, ScreenComponent)),
  };

  const texts = () =>
    [...document.querySelectorAll('mat-dialog-container')].map(({ textContent }) => textContent.trim());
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
    await vi.advanceTimersByTimeAsync(1000);
    TestBed.tick();
  }

  beforeEach(() => {
    vi.useFakeTimers();
    animations = { animationsDisabled: true };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: MATERIAL_ANIMATIONS, useValue: animations },
        { provide: VIEW_LOADERS, useValue: viewLoaders },
      ],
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
    TestBed.inject(Dialog).open(PopupComponent); // not modal, so none of Material's
    service.allDialogClosedObserver().subscribe(() => allClosed++);
    TestBed.inject(SessionEndService).loginPageDue.next();
    await settle();
    expect(document.querySelectorAll('.cdk-overlay-pane')).toHaveLength(0);
    expect([results, allClosed]).toEqual([[], 0]);

    open('next user');
    expect(shown()).toEqual(['next user']);
    service.closeDialog();
    await settle();
    expect(results).toEqual(['next user: undefined']);
  });

  it('opens a view, takes the focus and gives it back with the result', async () => {
    const button = document.body.appendChild(document.createElement('button'));
    button.focus();
    const { result } = service.open(WidgetTypes.AboutUs, { name: 'about' }, 'document');
    await settle();
    expect(texts()).toEqual(['about']);
    expect(document.activeElement?.closest('mat-dialog-container')).not.toBeNull();
    await close('read');
    expect([await result, document.activeElement]).toEqual(['read', button]);
    button.remove();
  });

  it('gives the focus back to where the first window was opened when that has closed before the second', async () => {
    const row = document.body.appendChild(document.createElement('button'));
    row.focus();
    const first = service.open(ScreenComponent, { name: 'first' }, 'ticket');
    await settle();
    service.open(ScreenComponent, { name: 'second' }, 'ticket');
    await settle();
    first.close();
    await settle();
    await close();
    expect(document.activeElement).toBe(row);
    row.remove();
  });

  it.each([
    ['Option1', true],
    ['Option2', false],
    [undefined, false],
  ])('takes %s as the answer %s to a question', async (button, answer) => {
    const isMeant = service.ask({ content: 'Sure?' });
    await settle();
    await close(button);
    expect(await isMeant).toBe(answer);
  });

  it('says that a view can not be loaded, but not when nobody has asked for it', async () => {
    const messages: unknown[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => messages.push(message), true);
    const notice = service.open(WidgetTypes.Chart, {}, 'chart', { isNotice: true });
    expect([await notice.result, messages]).toEqual([undefined, []]);
    const window = service.open(WidgetTypes.Chart, {}, 'chart');
    expect([await window.result, messages]).toEqual([
      undefined,
      [expect.objectContaining({ panelClass: 'snack-fail' })],
    ]);
  });

  it('shows notices one after the other, in the order in which they came', async () => {
    service.open(WidgetTypes.News, { name: 'slow' }, 'table', { isNotice: true });
    service.open(WidgetTypes.AboutUs, { name: 'quick' }, 'table', { isNotice: true });
    await settle();
    expect(texts()).toEqual(['slow']);
    await close();
    expect(texts()).toEqual(['quick']);
    await close();
  });

  it('shows a notice once the customer has answered what stands before him, on the page to which it belongs', async () => {
    const question = service.open(ScreenComponent, { name: 'question' });
    await settle();
    const router = TestBed.inject(Router);
    const address = vi.spyOn(router, 'url', 'get').mockReturnValue('/secure/orders');
    service.open(ScreenComponent, { name: 'news' }, 'table', { isNotice: true, page: 'secure/home' });
    service.open(ScreenComponent, { name: 'terms' }, 'table', { isNotice: true });
    await settle();
    expect(texts()).toEqual(['question']);
    question.close();
    await settle();
    expect(texts()).toEqual(['terms']);
    await close();
    expect(texts()).toEqual([]);
    address.mockReturnValue('/secure/home?from=orders');
    (router.events as Subject<unknown>).next(new NavigationEnd(1, '', ''));
    await settle();
    expect(texts()).toEqual(['news']);
    await close();
  });

  it('opens nothing that was closed, or whose user has left, while it was loaded', async () => {
    service.open(WidgetTypes.News, { name: 'closed' }).close();
    service.open(WidgetTypes.News, { name: 'window' });
    service.open(WidgetTypes.News, { name: 'notice' }, 'table', { isNotice: true });
    service.resetDialogQueue();
    await settle();
    expect(texts()).toEqual([]);
  });

  it('opens one window for a double click, also when it has to be loaded, and leaves other quick clicks alone', () => {
    const pressed: string[] = [];
    const button = document.body.appendChild(document.createElement('button'));
    const click = (detail: number) => button.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }));
    button.onclick = () => pressed.push('next page');
    for (const detail of [1, 2, 3]) click(detail);
    button.onclick = () => {
      pressed.push('window');
      service.open(WidgetTypes.News, { name: 'window' });
    };
    for (const detail of [1, 2, 1]) click(detail);
    expect(pressed).toEqual(['next page', 'next page', 'next page', 'window', 'window']);
    button.remove();
    service.resetDialogQueue();
  });

  it('takes a quick second tap for what it is once the window of the first one has been left', async () => {
    const row = document.body.appendChild(document.createElement('button'));
    row.onclick = () => service.open(ScreenComponent, { name: 'sheet' });
    for (const detail of [1, 2]) {
      row.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }));
      await settle();
      expect(texts()).toEqual(['sheet']);
      await close();
    }
    row.remove();
  });

  it('gives nothing to the page of a double click that has closed a window', async () => {
    const pressed: string[] = [];
    const button = document.body.appendChild(document.createElement('button'));
    button.onclick = () => pressed.push('page');
    service.open(ScreenComponent, { name: 'question' });
    await settle();
    const press = (target: Element | null, type: string, detail: number) =>
      target?.dispatchEvent(new MouseEvent(type, { detail, bubbles: true, cancelable: true }));
    press(document.querySelector('mat-dialog-container'), 'click', 1);
    await close();
    expect(press(button, 'mousedown', 2)).toBe(false); // the focus stays
    for (const detail of [2, 1]) press(button, 'click', detail);
    expect(pressed).toEqual(['page']);
    button.remove();
  });

  it('knows whether the page can be used beside the windows', async () => {
    const covered: boolean[] = [];
    for (const size of ['ticket', 'message'] as const) {
      const window = service.open(ScreenComponent, { name: size }, size);
      await settle();
      covered.push(service.isPageCovered());
      window.close();
      covered.push(service.isPageCovered());
      await settle();
    }
    service.open(ScreenComponent, { name: 'message' }, 'message');
    await settle();
    service.uncoverPage();
    expect([...covered, service.isPageCovered()]).toEqual([false, false, true, false, false]);
  });

  it('gives each of two quick Escapes a window, also when a notice or a window that must be answered is among them', async () => {
    animations.animationsDisabled = false;
    const left: string[] = [];
    service.open(WidgetTypes.AboutUs, { name: 'notice' }, 'message', { isNotice: true });
    await settle();
    const question = service.open(ScreenComponent, { name: 'question' }, 'message', {
      mustAnswer: true,
      onEscape: () => {
        left.push('question');
        question.close();
      },
    });
    await settle();
    expect(texts()).toEqual(['notice', 'question']);
    for (let key = 0; key < 2; key++) {
      document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27, bubbles: true }));
      await vi.advanceTimersByTimeAsync(1);
    }
    await settle();
    expect([texts(), left]).toEqual([[], ['question']]);
  });

  it('brings a choice from below on phones', async () => {
    vi.spyOn(TestBed.inject(DeviceInformationService), 'isMobileDevice', 'get').mockReturnValue(true);
    service.open(ScreenComponent, { name: 'levels' }, 'choice');
    service.open(ScreenComponent, { name: 'question' });
    await settle();
    const panes = [...document.querySelectorAll('.cdk-overlay-pane')];
    expect(panes.map(pane => pane.classList.contains('sheet'))).toEqual([true, false]);
    service.resetDialogQueue();
    await settle();
  });
});
