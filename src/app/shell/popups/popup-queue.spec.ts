/*
 * Runs the real queue with a popup that fails to load, followed by one that loads. The first must
 * be answered with undefined, and the second must still reach the dialog service, which is a fake
 * that notes the components it is given.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DialogRequest, DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { PopupQueue } from './popup-queue.service';

@Component({ template: '' })
class Notice {}

it('goes on to the next popup when one can not be loaded', async () => {
  const opened: unknown[] = [];
  // dialogAfterClosed isn't needed here: the queue calls it for a loaded popup that wants an
  // answer, and the one asked for never loads.
  const dialogs = {
    nextDialogId: () => 1,
    openDialog: ({ component }: DialogRequest) => opened.push(component),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: CONSOLE, useValue: fakeConsole() },
      { provide: DialogRenderService, useValue: dialogs },
    ],
  });
  const queue = TestBed.inject(PopupQueue);
  const answer = queue.ask(() => Promise.reject(new Error('no network')), {});
  queue.open(() => Promise.resolve(Notice), {});
  expect(await answer).toBeUndefined();
  // The second popup loads in its own turn after the first is answered, so the check is repeated
  // until it has arrived.
  await vi.waitFor(() => {
    expect(opened).toEqual([Notice]);
  });
});
