/*
 * Checks with fake timers how long the resolver holds a page back: until the data comes, five
 * seconds at most, and once in a session. User state is a singleton outside the test bed, so demo
 * mode is put back by hand after each test.
 */
import { TestBed } from '@angular/core/testing';
import { SessionEndService } from '@app/core/events/session-end.service';
import { UserState } from '@auth/user-state';
import { InstitutionalDataResolver } from './institutional-data-resolver';
import { TradeUserDataStore } from './trade-user-data-store';

describe('InstitutionalDataResolver', () => {
  const userState = UserState.getInstance();
  const opened = vi.fn();

  beforeEach(() => {
    vi.useFakeTimers();
    opened.mockClear();
  });

  afterEach(() => {
    vi.useRealTimers();
    userState.isDemoMode = false;
  });

  const open = async () => {
    void TestBed.inject(InstitutionalDataResolver).resolve().then(opened);
    // Advancing by zero lets pending promise callbacks run, so `opened` has been called if nothing
    // held the page back.
    await vi.advanceTimersByTimeAsync(0);
  };

  it('opens a page when the data is there, or else after five seconds, for which a customer waits once', async () => {
    const { userEntity } = TestBed.inject(TradeUserDataStore);
    await open();
    await vi.advanceTimersByTimeAsync(4999);
    expect(opened).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(opened).toHaveBeenCalledTimes(1);
    await open();
    expect(opened).toHaveBeenCalledTimes(2);
    // The end of the session clears the mark of lateness, so the next page waits again and the
    // count stays at 2.
    await TestBed.inject(SessionEndService).endSession();
    await open();
    expect(opened).toHaveBeenCalledTimes(2);
    // The arrival releases the waiting page (3), and the page after it opens at once (4).
    userEntity.institutionalData = {};
    await vi.advanceTimersByTimeAsync(0);
    await open();
    expect(opened).toHaveBeenCalledTimes(4);
  });

  it('does not wait where there is none', async () => {
    userState.isDemoMode = true;
    await open();
    expect(opened).toHaveBeenCalled();
  });
});
