import type { ItemPair } from '#state/public-def/items';

export interface FriendConfig {
  /** As many friends as a player can have; the client asks for no more. */
  friendLimit: number;
  /** What a friend gets from another once a day. */
  friendCoin: ItemPair;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    friendRef: FriendConfig;
  }
}
