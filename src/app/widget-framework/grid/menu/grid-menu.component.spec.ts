/*
 * Opens the menu twice on one component, first with an entry that can be chosen, then with the
 * same entry disabled, and checks the focus, the label and closing by Escape.
 */
import { TestBed } from '@angular/core/testing';
import { speakEnglish } from '../../../../testing/speak-english';
import { MenuEntry } from '../grid-owner';
import { GridMenuComponent } from './grid-menu.component';

describe('GridMenuComponent', () => {
  const menu = () => document.querySelector('[role=menu]');
  // Material's menu reads keyCode, so key alone would not close it.
  const press = (key: string, keyCode: number) =>
    document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, keyCode, bubbles: true }));

  it('can be left by the keyboard where nothing in it can be chosen, also after another row had more to offer', async () => {
    speakEnglish();
    const fixture = TestBed.createComponent(GridMenuComponent);
    document.body.append(fixture.nativeElement as Node);
    const open = async (...entries: MenuEntry[]) => {
      // A clientX other than 0 makes openAt use the pointer; otherwise it would measure the
      // event's target, which is null here.
      fixture.componentInstance.openAt(entries, new MouseEvent('click', { clientX: 1 }));
      await expect.poll(() => menu()?.contains(document.activeElement)).toBe(true);
    };
    for (const disabled of [false, true]) {
      await open({ name: 'Cancel order', disabled });
      expect(menu()?.ariaLabel).toBe(disabled ? 'Not possible now: Cancel order' : null);
      press('Escape', 27);
      await expect.poll(menu).toBeNull();
    }
  });
});
