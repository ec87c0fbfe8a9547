/** The guided tour of an edition. */
export abstract class TourGuideService {
  /** True when the main frame is to start the tour by itself. */
  abstract initializeTourGuide(): Promise<boolean>;
  abstract startTutorial(): void;
}

/** Runs tours: shows one step after the other, each user a tour only once. */
export abstract class TutorialGuideService {
  /** Without steps the tour has those that its key stands for. */
  abstract startTutorial(preferenceKey: string, options?: object, steps?: readonly object[]): void;
  /** Ends the tour that is shown. */
  abstract close(): void;
}
