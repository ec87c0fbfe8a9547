import { Pipe, PipeTransform, inject } from '@angular/core';
import { SafeResourceUrl } from '@angular/platform-browser';
import { FrameAddresses } from './frame-addresses.service';

/** Hands an address to a frame: `[src]="address | safe"`, or `| safe: true` when a back end has supplied it. */
@Pipe({ name: 'safe' })
export class SafePipe implements PipeTransform {
  private readonly frameAddresses = inject(FrameAddresses);

  transform(address: string | null | undefined, fromBackEnd = false): SafeResourceUrl {
    return this.frameAddresses.trustedFrameUrl(address ?? '', fromBackEnd);
  }
}
