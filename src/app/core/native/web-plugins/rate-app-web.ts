/**
 * Resolves at once and asks nobody anything, so awaiting callers simply go on.
 */
export class RateAppWeb {
  requestReview(): Promise<void> {
    return Promise.resolve();
  }
}
