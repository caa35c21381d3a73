/**
 * What the game already reads of features that are still to be written: their holders, accessors of tables and request
 * wrappers, as far as somebody asks for them. All may be absent, so readers write `playerData.guild?.getHelpNum()`.
 *
 * A feature that brings the real thing declares it beside its class and deletes the entry here; from then on all readers
 * see the real type. What a class still lacks when it comes is awaited as a member of its own:
 *
 *     declare module '#features/guild/state/guild-data' { interface GuildData { getGvgRed?(): Promise<boolean> } }
 */
type Check = () => boolean;

declare module '#state/player-data' {
  interface PlayerData {
    // Fights

    tfGameData?: {
      requestBasicCopyInfo(): void;
      requestFightList(): void;
      initNewElfRecord(): void;
      getRed: Check;
    };

    // The games of the park

    // Activities

    actSigninData?: {
      days: number;
      rewards: readonly number[];
      buyFund?: boolean | number;
      fundRewards: readonly number[];
    } | null;
  }
}

declare module '#state/sys-data' {
  interface SysData {}
}

// Otherwise the declarations above would stand for the whole modules.
export {};
