import { DestroyRef, Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { PAGE_CHANNEL } from '../platform/browser';

/** Tells the other pages of the same browser that a user has signed out. */
@Injectable({ providedIn: 'root' })
export class SignOutPeers {
  /** Who has signed out on another page. */
  readonly signOuts = new Subject<string>();

  private readonly channel = inject(PAGE_CHANNEL)('sign-out');

  constructor() {
    this.channel.onmessage = ({ data }: MessageEvent<unknown>) => {
      if (typeof data === 'string') this.signOuts.next(data);
    };
    inject(DestroyRef).onDestroy(() => {
      this.channel.close();
    });
  }

  tell(owner: string): void {
    this.channel.postMessage(owner);
  }
}
