import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Connection } from '@app/core/connections/connection';
import { DataService } from '@app/core/connections/data.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { DataState } from './data-state';
import { DataStateComponent } from './data-state.component';

@Component({
  imports: [DataStateComponent],
  template: `<app-data-state [state]="state()" [isLine]="isLine()" (retry)="retries.push('again')" />`,
})
class CardComponent {
  readonly state = signal<DataState>('awaited');
  readonly isLine = signal(false);
  readonly retries: string[] = [];
}

describe('DataStateComponent', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    const texts = {
      CHOOSE_SYMBOL: 'Choose one',
      DATA_FOLLOW_WITH_LINE: 'Interrupted',
      DATA_IS_LATE: 'Late',
      DATA_NOT_LOADED: 'Failed',
      NO_DATA_AVAILABLE: 'Nothing',
      TRY_AGAIN: 'Again',
    };
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(texts as never);
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  function show() {
    const fixture = TestBed.createComponent(CardComponent);
    const page = fixture.nativeElement as HTMLElement;
    const text = () => {
      fixture.detectChanges();
      return page.textContent.replaceAll(/\s+/g, ' ').trim();
    };
    return { card: fixture.componentInstance, page, text };
  }

  it.each<[DataState, string, string]>([
    ['there', '', ''],
    [{ kind: 'answered' }, '', ''],
    ['none', 'Nothing', ''],
    ['noSymbol', 'Choose one', ''],
    ['failed', 'Failed Again', 'Failed Again'],
    [{ kind: 'refused', reason: 'Not your account' }, 'Not your account Again', 'Not your account Again'],
    [{ kind: 'silent', reason: 'No answer' }, 'No answer Again', 'No answer Again'],
  ])('says %j in a place of its own and in a line', (state, inPlace, inLine) => {
    const { card, text } = show();
    card.state.set(state);
    expect(text()).toBe(inPlace);
    card.isLine.set(true);
    expect(text()).toBe(inLine);
  });

  it('says soon that nothing can come on a line that is lost, and waits again once it is back', () => {
    const isSilent = signal(true);
    const line = {
      get isSilent() {
        return isSilent();
      },
    };
    vi.spyOn(TestBed.inject(DataService), 'connection').mockReturnValue(line as Connection);
    const { text } = show();
    expect(text()).toBe('');
    vi.advanceTimersByTime(1000);
    expect(text()).toBe('Interrupted Again');
    isSilent.set(false);
    expect(text()).toBe('');
  });

  it('says that what is awaited is late, and waits anew after another try', () => {
    const { card, page, text } = show();
    expect(text()).toBe('');
    vi.advanceTimersByTime(10_000);
    expect(text()).toBe('Late Again');
    page.querySelector('button')?.click();
    expect([text(), card.retries]).toEqual(['', ['again']]);
    vi.advanceTimersByTime(10_000);
    expect(text()).toBe('Late Again');
    card.state.set('there');
    expect(text()).toBe('');
  });
});
