/** What the web server and the platform answer with. */
export const HttpCode = {
  OK: 200,
  ERROR: 500,
  ACCOUNT: 501,
  Not_Authority: 401,
  Not_Found: 404,
  Not_Login: 1001,
  Error: 1003,
  Message: 1004,
  Open: 1005,
  Close: 1006,
  Auth: 1007,
} as const;

/**
 * The values are plain numbers from 0 to 4, and as const keeps each one a literal type.
 */
export const pe_platform = { dev: 0, wx: 1, douyin: 2, huawei: 3, mi: 4 } as const;

export const AreaStatus = { OK: 0, Under: 1, Wait: 2, Full: 3 } as const;
/**
 * Comes to the union 0 | 1 | 2 | 3.
 */
export type AreaStatus = (typeof AreaStatus)[keyof typeof AreaStatus];
