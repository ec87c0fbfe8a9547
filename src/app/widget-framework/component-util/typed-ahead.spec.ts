import { TestBed } from '@angular/core/testing';
import { TypedAhead } from './typed-ahead.service';

it('keeps what is typed until the field is there, and then leaves the keys alone', () => {
  const typedAhead = TestBed.inject(TypedAhead);
  const reachesPage = (key: string, more: KeyboardEventInit = {}) =>
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...more }));
  typedAhead.listen();
  expect(['a', 'x', 'Backspace', 'c', 'Enter'].map(key => reachesPage(key))).not.toContain(true);
  expect([reachesPage('f', { ctrlKey: true }), reachesPage('Escape')]).toEqual([true, true]);
  expect(typedAhead.take()).toEqual({ text: 'ac', isEntered: true });
  expect([reachesPage('m'), typedAhead.take().text]).toEqual([true, '']);
});
