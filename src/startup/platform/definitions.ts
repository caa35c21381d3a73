/** Chooses the servers that the program talks to. */
export const pe_sdkStatus = {
  corvane: 'corvane',
  pre: 'pre',
  test: 'test',
  dev: 'dev',
  pro: 'pro',
} as const;
export type pe_sdkStatus = keyof typeof pe_sdkStatus;

/** As the web server numbers them. */
export const pe_sdkPlatform = { dev: 0, corvane: 2 } as const;
export type pe_sdkPlatform = (typeof pe_sdkPlatform)[keyof typeof pe_sdkPlatform];

/** How a rewarded video ended. `fail`: closed before its end; `error`: it did not show. */
export const pe_adPlayState = { success: 0, fail: 1, error: 2 } as const;
export type pe_adPlayState = (typeof pe_adPlayState)[keyof typeof pe_adPlayState];

/** What the adapters send of the facade. */
export interface Sdk {
  readonly status: pe_sdkStatus;
  readonly platform: pe_sdkPlatform;
  readonly app_id: string;
  readonly pack_id: number;
  readonly zone_id: number;
  readonly version: string;
  readonly gameVersion: string;
  isTishen(): boolean;
}

/** What differs between the deployments of one host. */
export interface ConfigData {
  ad?: { rewarded_video_adUnitId?: string; screen_adUnitId?: string };
  /** The card that players share from the host's menu. */
  share?: { title: string; images: string; id: string };
}
