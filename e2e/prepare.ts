/*
 * Makes the browser ready, then the two builds, strictly in turn; a failing step keeps the later
 * ones from starting.
 */
import { ensureChromium } from '../tools/browser/install-chromium';
import { ensureClientBuild, ensureGalleryBuild } from '../tools/build/client-build';

/** Runs once before all journeys. */
export default async function prepare(): Promise<void> {
  await ensureChromium();
  await ensureClientBuild();
  await ensureGalleryBuild();
}
