/*
 * Tests the message dialog through the real `DialogRenderService` and `MatDialog`; animations,
 * texts and view loaders are replaced. `open` shows a message and hands back the answer while it
 * is still pending, so that a test can press a button or Escape before it awaits the result.
 * Material draws its dialogs in an overlay, so `dialog` and `button` search the whole document and
 * not a fixture. Change detection is run by hand with `TestBed.tick()` after each step that has to
 * be drawn.
 */
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MAT_DIALOG_DATA, MatDialog } from '@angular/material/dialog';
import { DialogBoxResult, DialogMessage } from '@app/core/dialogs/dialog-message';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { WidgetPopupComponent } from '../popup/widget-popup.component';
import { DialogBoxComponent } from './dialog-box.component';

const viewLoaders = {
  dialogBox: () => Promise.resolve(DialogBoxComponent),
  widgetPopup: () => Promise.resolve(WidgetPopupComponent),
};
/**
 * A timer callback runs only after all pending promise callbacks, so a loader's whole promise
 * chain is through by then, however many steps it has.
 */
const nextTask = () => new Promise(done => setTimeout(done));

type Answer = Promise<DialogBoxResult | undefined>;

/**
 * Stands for any screen. It reads a field that is no title, which shows that the data reaches the
 * hosted component too.
 */
@Component({ template: 'For {{ data.symbol }}' })
class ScreenComponent {
  protected readonly data = inject<{ readonly symbol: string }>(MAT_DIALOG_DATA);
}

describe('DialogBoxComponent', () => {
  // The first in document order: with two dialogs open this is the older one.
  const dialog = () => document.querySelector('mat-dialog-container');
  const button = (text: string) =>
    Array.from(dialog()?.querySelectorAll('button') ?? []).find(({ textContent }) => textContent.trim() === text);

  /** Resolves when the dialog is there; the answer is still to come. */
  async function open(message: DialogMessage, mustAnswer = false): Promise<{ readonly answer: Answer }> {
    const { result: answer } = TestBed.inject(DialogRenderService).open('dialogBox', message, 'message', {
      mustAnswer,
    });
    await nextTask();
    TestBed.tick();
    // Wrapped in an object on purpose: an async function that returned the bare promise would
    // adopt it, and `await open(...)` would then hang until the dialog closes.
    return { answer };
  }

  function pressEscape(): void {
    // The CDK listens for keys on the body and compares the old `keyCode`, so `key` alone would
    // not close anything.
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27, bubbles: true }));
    TestBed.tick();
  }

  beforeEach(() => {
    document.elementFromPoint = () => null;
    const language = { CLOSE: 'Close', CONFIRMATION: 'Confirmation' };
    TestBed.configureTestingModule({
      providers: [
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        { provide: LocalizationService, useValue: { language } },
        { provide: VIEW_LOADERS, useValue: viewLoaders },
      ],
    });
  });

  it.each([
    [false, 'Go on'],
    [true, 'Cancel'],
  ])('gives the focus to the answer that does no harm (risky: %s)', async (isRisky, focused) => {
    await open({ content: 'Sure?', btnLabel1: 'Go on', btnLabel2: 'Cancel', isRisky });
    // `cdkFocusInitial` marks the element that the focus trap of the dialog goes to first: the
    // first button for a harmless question, the second for a risky one.
    expect(dialog()?.querySelector('[cdkFocusInitial]')?.textContent.trim()).toBe(focused);
  });

  it.each([
    ['Go on', DialogBoxResult.First],
    ['Cancel', DialogBoxResult.Second],
    ['Download', DialogBoxResult.Third],
  ])('says that "%s" was pressed', async (label, result) => {
    const labels = { btnLabel1: 'Go on', btnLabel2: 'Cancel', btnLabel3: 'Download' };
    const { answer } = await open({ title: 'Agreement', content: 'Signed already', ...labels }, true);
    button(label)?.click();
    expect(await answer).toBe(result);
  });

  it('lets the user leave without an answer, unless he has to give one', async () => {
    const closed: unknown[] = [];
    const { answer: first } = await open({ btnLabel1: 'OK' }, true);
    // Not awaited, as this dialog has to stay open through the Escape that follows. Had Escape
    // closed it, `undefined` would stand in `closed`.
    void first.then(result => closed.push(result));
    pressEscape();
    // One button means that the dialog is still there and offers no button to close it besides OK.
    expect(dialog()?.querySelectorAll('button')).toHaveLength(1);
    button('OK')?.click();
    const { answer } = await open({ btnLabel1: 'OK' });
    pressEscape();
    expect([await answer, closed]).toEqual([undefined, [DialogBoxResult.First]]);
  });

  it('reads markup only when told so, and runs none of it', async () => {
    const content = '<b>New</b><img src="x" onerror="alert(1)">';
    await open({ content });
    expect(dialog()?.textContent).toContain(content);
    await open({ content, loadContentFromHtml: true });
    // The dialog with the plain text is still open, so the text of the second one is the last
    // match.
    const text = Array.from(document.querySelectorAll('.dialog-text')).at(-1);
    // The tags stay and the `onerror` handler is gone, whereas the first dialog showed the same
    // string letter by letter.
    expect(text?.innerHTML).toBe('<b>New</b><img src="x">');
  });

  it('is announced with its text, whoever opens it', () => {
    // Opened without the render service, so role and description have to come from the component
    // itself. Its class is given directly, and there is no loader to wait for.
    TestBed.inject(MatDialog).open(DialogBoxComponent, { data: { content: 'The market is closed' } });
    TestBed.tick();
    expect(dialog()?.getAttribute('role')).toBe('alertdialog');
    const text = document.getElementById(dialog()?.getAttribute('aria-describedby') ?? '');
    expect(text?.textContent).toBe('The market is closed');
  });

  it('hosts a screen under its title and hands it all data', async () => {
    // `mainTitle` is the key of a text, not the text: `CONFIRMATION` is looked up in `language`
    // and shown as "Confirmation".
    TestBed.inject(DialogRenderService).open(ScreenComponent, { mainTitle: 'CONFIRMATION', symbol: 'ACME' });
    await nextTask();
    TestBed.tick();
    expect(dialog()?.querySelector('h2')?.textContent).toContain('Confirmation');
    expect(dialog()?.textContent).toContain('For ACME');
  });
});
