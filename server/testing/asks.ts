/** Whether each request was let through. */
export const asks = (...requests: (() => { errorCode?: number })[]): boolean[] =>
  requests.map(ask => !ask().errorCode);
