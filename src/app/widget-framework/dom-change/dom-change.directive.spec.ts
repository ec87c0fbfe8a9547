import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomChangeDirective } from './dom-change.directive';

@Component({
  imports: [DomChangeDirective],
  template: '<div (appDomChange)="changes.push($event.type)"><p></p></div>',
})
class HostComponent {
  readonly changes: string[] = [];
}

describe('DomChangeDirective', () => {
  it('reports changes of the element until it is gone, and none of what lies deeper', async () => {
    const fixture = TestBed.createComponent(HostComponent);
    await fixture.whenStable();
    fixture.componentInstance.changes.length = 0; // its own making
    const element = (fixture.nativeElement as HTMLElement).querySelector('div');
    const change = async () => {
      element?.setAttribute('title', 'a');
      element?.querySelector('p')?.append('deeper');
      element?.append('text');
      await Promise.resolve();
    };
    await change();
    expect(fixture.componentInstance.changes).toEqual(['attributes', 'childList']);
    fixture.destroy();
    await change();
    expect(fixture.componentInstance.changes).toHaveLength(2);
  });
});
