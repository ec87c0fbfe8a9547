/** Takes one line about what happened. It never gets passwords, tokens, codes, session ids or the text of a message. */
export type Log = (line: string) => void;
