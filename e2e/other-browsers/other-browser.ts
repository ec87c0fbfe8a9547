/** What mouse or keyboard do one after the other, as WebDriver writes it. */
export interface InputSource {
  readonly type: 'pointer' | 'key';
  readonly id: string;
  readonly actions: readonly object[];
}

/**
 * The little that both protocols for browsers other than Chromium have in common. They begin without a service worker,
 * as all journeys do: on this machine the page would wait until it has the whole program.
 */
export interface OtherBrowser {
  open(address: string): Promise<void>;
  /** Gives the value of an expression in the page. */
  evaluate(expression: string): Promise<unknown>;
  perform(source: InputSource): Promise<void>;
  /** The page as it stands, as a PNG in Base64. */
  picture(): Promise<string>;
  close(): Promise<void>;
}
