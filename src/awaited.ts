/**
 * What the game already reads of features that are still to be written: their holders, accessors of tables and request
 * wrappers, as far as somebody asks for them. All may be absent, so readers write `playerData.guild?.getHelpNum()`.
 *
 * A feature that brings the real thing declares it beside its class and deletes the entry here; from then on all readers
 * see the real type. What a class still lacks when it comes is awaited as a member of its own:
 *
 *     declare module '#features/guild/state/guild-data' { interface GuildData { getGvgRed?(): Promise<boolean> } }
 */
import type { ItemChange } from '#messages/records/item-change';

type Check = () => boolean;
type Ask<T = unknown> = () => Promise<T>;

interface ParkGame {
  redAlways: Check;
  initDailyGameRed(): void;
}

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

    fishingData?: {
      redPoint: { rpAll: boolean };
      isAutoFishing: boolean;
      /** Of a kind of fish; collected from a status of 1 on. */
      getFishCollection(type: number): { collectStatus: number } | undefined;
      isInTeam: boolean;
      isMyTeam(teamId: number): boolean;
      /** Of the server that is asked about fishing teams. */
      serverId: number;
      /** The player has come by an invitation, and is not shown around until he leaves. */
      skipGuide4Chat: boolean;
      pushAutoCollectActivityReward(reward: {
        rewards: readonly ItemChange[];
        ActId: number;
        evType: number;
      }): void;
    };
    minigameCardData?: ParkGame & {
      /** Of the last face sent, in server seconds. */
      chatCdTime: number;
      requestCrossEmotion(faceId: number): Promise<unknown>;
    };

    // Activities

    actSigninData?: {
      days: number;
      rewards: readonly number[];
      buyFund?: boolean | number;
      fundRewards: readonly number[];
    } | null;
    machineViktorData?: { actId: number; group: number };
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysCard?: { confConstRef: { game2ChatCD: number } };
    sysFishing?: {
      fishParameter: { previewCloseTime: number };
      /** By their items. */
      fish: ReadonlyMap<number, { type: number; name: string; quality: number; rarity: number }>;
      txtWeightUnit(weight: number): string;
    };
    sysMachineViktor?: { getShopIdByDay(group: number, areaDay: number): readonly number[] };
  }
}
