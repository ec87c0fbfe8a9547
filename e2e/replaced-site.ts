import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { CLIENT_FOLDER } from '../tools/build/client-build';
import { journey as shippedJourney } from './journey';
import { Place } from './place';

/** Where the application of these journeys lies. */
export const folder = join(mkdtempSync(join(tmpdir(), 'velta-')), 'site');

/** With a copy of the application that may be replaced by a newer one while pages are open. */
export const journey = shippedJourney.extend('place', { scope: 'file' }, async ({}, { onCleanup }) => {
  cpSync(CLIENT_FOLDER, folder, { recursive: true });
  const place = await Place.open(folder);
  onCleanup(async () => {
    await place.close();
    rmSync(join(folder, '..'), { recursive: true });
  });
  return place;
});
