/** Does one thing at a time for all pages of the strengthening view; what comes meanwhile is dropped. */
export type Attempt = (run: () => Promise<void>) => Promise<void>;
