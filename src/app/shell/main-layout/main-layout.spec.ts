import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { LocalizationService } from '@app/core/localization/localization.service';
import { MainLayoutComponent } from './main-layout.component';

describe('The classic frame', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('says so when what the pages need is late', async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    const DATA_IS_LATE = 'Your data takes longer than usual';
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue({ DATA_IS_LATE } as never);
    const frame = TestBed.createComponent(MainLayoutComponent);
    const page = frame.nativeElement as HTMLElement;
    frame.detectChanges();
    expect(page.textContent).not.toContain(DATA_IS_LATE);
    await vi.advanceTimersByTimeAsync(10_000);
    frame.detectChanges();
    expect(page.querySelector('main')?.textContent).toContain(DATA_IS_LATE);
  });
});
