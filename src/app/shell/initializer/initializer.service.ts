/** Brings the application up. Editions differ in what belongs to that. */
export abstract class InitializerService {
  /** Does what must be done before anybody can log in. */
  abstract initializeCritical(options?: unknown): Promise<true>;

  initializeNonCritical(_options?: unknown): void {}

  listenAppInitializationProcess(): void {}
}
