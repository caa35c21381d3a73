/*
 * Picks the friend settings out of the whole configuration and keeps them, to be read as
 * sysData.sysFriend.
 */
import type { Configuration } from '#state/tables/configuration';
import type { FriendConfig } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysFriend: SysFriend;
  }
}

export class SysFriend {
  readonly friendRef: FriendConfig;

  constructor({ friendRef }: Configuration) {
    this.friendRef = friendRef;
  }
}
