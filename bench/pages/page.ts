/** Shows the quotes of a feed in `host`. */
export type StartPage = (host: HTMLElement, feedAddress: string, symbolKeys: readonly string[]) => void | Promise<void>;
