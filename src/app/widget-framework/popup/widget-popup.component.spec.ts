import { Dialog } from '@angular/cdk/dialog';
import { Component } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatDialog, MatDialogRef } from '@angular/material/dialog';
import { PageDialogs } from '@app/core/dialogs/page-dialogs.service';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { WidgetPopupComponent } from './widget-popup.component';

const built: DepthComponent[] = [];

@Component({ template: '<input /> {{ exgStock?.[1] }}' })
class DepthComponent extends BaseWidgetComponent {
  constructor() {
    super();
    built.push(this);
  }
}

@Component({ template: '<button>Buy</button>' })
class PageComponent {}

const layers = () =>
  [...document.querySelectorAll<HTMLElement>('.cdk-global-overlay-wrapper')].map(({ style }) => style.zIndex);

describe('WidgetPopupComponent', () => {
  let page: ComponentFixture<PageComponent>;
  let popup: MatDialogRef<unknown>;

  async function open(hasBackdrop: boolean): Promise<HTMLElement> {
    const data = {
      component: DepthComponent,
      mainTitle: 'MARKET_DEPTH',
      secondaryTitle: 'Averra',
      exgStock: ['KAD', 'AVRB'],
    };
    popup = TestBed.inject(MatDialog).open(WidgetPopupComponent, { hasBackdrop, data });
    await page.whenStable();
    return document.querySelector<HTMLElement>('.mat-mdc-dialog-container') ?? document.body;
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        PageDialogs,
        { provide: Dialog, useExisting: PageDialogs },
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
      ],
    });
    page = TestBed.createComponent(PageComponent);
  });

  it('names the symbol that its widget shows', async () => {
    const element = await open(false);
    const title = () => element.querySelector('h2')?.textContent;
    expect(title()).toContain('Averra');
    built.at(-1)?.changeSymbol(['KAD', 'TLMR']);
    await page.whenStable();
    expect(title()).toContain('TLMR');
    element.querySelector<HTMLElement>('h2 button')?.click();
    await page.whenStable();
    expect(element.isConnected).toBe(false);
  });

  it.each([
    ['leaves the page to the pointer and to screen readers', false, null],
    ['keeps both to itself when it dims the page', true, 'true'],
  ])('%s', async (_case, hasBackdrop, hidden) => {
    const element = await open(hasBackdrop);
    const place = (page.nativeElement as HTMLElement).closest('body > *');
    expect(place?.getAttribute('aria-hidden')).toBe(hidden);
    const traps = [...document.querySelectorAll('.cdk-focus-trap-anchor')];
    expect(traps.some(trap => trap.hasAttribute('tabindex'))).toBe(true); // Tab goes round in both
    expect(element.contains(document.activeElement)).toBe(true);
    popup.close();
  });

  it('comes in front of other windows when it is touched', async () => {
    const first = await open(false);
    await open(false);
    expect(layers()).toEqual(['calc(var(--z-popup) - 2)', 'calc(var(--z-popup) - 1)']);
    first.dispatchEvent(new Event('pointerdown'));
    expect(layers()).toEqual(['calc(var(--z-popup) - 1)', 'calc(var(--z-popup) - 2)']);
    TestBed.inject(MatDialog).closeAll();
  });

  it('stands before the dialog from which it was opened', async () => {
    await open(true);
    await open(false);
    expect(layers()).toEqual(['', '']); // the later one is in front
    TestBed.inject(MatDialog).closeAll();
  });
});
