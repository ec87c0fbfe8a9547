/** The guided tour of an edition. */
export abstract class TourGuideService {
  /** True when the main frame is to start the tour by itself. */
  abstract initializeTourGuide(): Promise<boolean>;
  abstract startTutorial(): void;
}
