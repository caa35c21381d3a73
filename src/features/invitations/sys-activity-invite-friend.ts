import type { ItemPair } from '#state/public-def/items';
import type { Configuration } from '#state/tables/configuration';

/** A reward for so many invited friends. */
export interface InviteRewardRow {
  ID: number;
  Name: string;
  /** The number of friends comes second. */
  EventConfig: readonly number[];
  Rewards: ItemPair;
  /** Cards to be shared, one of which is picked. */
  ad: readonly number[];
}

/** A card that the host shares. */
export interface ShareCardRow {
  ID: number;
  name: string;
  adLind: string;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    shareRewardsRef?: readonly InviteRewardRow[];
    shareAdRef?: readonly ShareCardRow[];
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysInvite: SysActivityInviteFriend;
  }
}

export class SysActivityInviteFriend {
  readonly inviteFriendRR: readonly InviteRewardRow[];
  readonly shareAdRR: readonly ShareCardRow[];

  constructor({ shareRewardsRef = [], shareAdRef = [] }: Configuration) {
    this.inviteFriendRR = shareRewardsRef;
    this.shareAdRR = shareAdRef;
  }

  getInviteAd(id: number): ShareCardRow | undefined {
    return this.shareAdRR.find(({ ID }) => ID === id);
  }
}
