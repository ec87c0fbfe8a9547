/*
 * Checks which drawing and classes IconComponent makes of a class text, and how a label changes
 * what assistive technology is told. Each case goes through render, which returns the host element
 * once the component has settled.
 */
import { TestBed } from '@angular/core/testing';
import { ICON_DRAWINGS } from './icon-drawings';
import { IconComponent } from './icon.component';

async function render(name: string | undefined, label?: string): Promise<HTMLElement> {
  const fixture = TestBed.createComponent(IconComponent);
  fixture.componentRef.setInput('name', name);
  fixture.componentRef.setInput('label', label);
  await fixture.whenStable();
  return fixture.nativeElement as HTMLElement;
}

describe('IconComponent', () => {
  it.each([
    ['uni-chart', 'uni-chart', ['icon']],
    ['uni-wifi green-text', 'uni-wifi', ['icon', 'green-text']],
    ['fa fa-trash', 'fa-trash', ['icon', 'fa']],
    ['  log-out   icon--large ', 'log-out', ['icon', 'icon--large', 'icon--turns']],
    ['uni-arrow-up-b', 'uni-arrow-up-b', ['icon', 'icon--solid']],
  ] as const)('draws "%s"', async (name, drawing, classes) => {
    const icon = await render(name);
    expect(icon.querySelector('path')?.getAttribute('d')).toBe(ICON_DRAWINGS[drawing]);
    // Sorted on both sides, so the order of classes is free, but a missing or additional one
    // fails.
    expect([...icon.classList].sort()).toEqual([...classes].sort());
  });

  // Plain objects inherit a property called constructor; it must not pass for an icon, which is
  // why parseIcon looks at own properties only.
  it.each([undefined, '', 'constructor', 'unknown-icon'])('stays empty for the name %s', async name => {
    expect((await render(name)).querySelector('path')?.getAttribute('d')).toBeFalsy();
  });

  it('is hidden from assistive technology unless it has a label', async () => {
    expect((await render('bell')).getAttribute('aria-hidden')).toBe('true');

    const labelled = await render('bell', 'Alerts');
    expect(labelled.getAttribute('aria-hidden')).toBeNull();
    expect(labelled.getAttribute('role')).toBe('img');
    expect(labelled.title).toBe('Alerts');
  });
});
