import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { CONSOLE } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { SessionEndService } from './session-end.service';

describe('SessionEndService', () => {
  it('runs every reset, whatever one of them does, but none while a phone reconnects', async () => {
    TestBed.configureTestingModule({ providers: [{ provide: CONSOLE, useValue: fakeConsole() }] });
    const service = TestBed.inject(SessionEndService);
    const reset = vi.fn();
    service.onEnd(() => {
      throw new Error('broken');
    });
    service.onEnd(() => Promise.reject(new Error('broken')));
    service.onEnd(reset);

    UserState.getInstance().isNativeReconnection = true;
    await service.endSession();
    expect(reset).not.toHaveBeenCalled();
    UserState.getInstance().isNativeReconnection = false;
    await service.endSession();
    expect(reset).toHaveBeenCalledOnce();
  });
});
