/**
 * What the game already reads of features that are still to be written: their holders, accessors of tables and request
 * wrappers, as far as somebody asks for them. All may be absent, so readers write `playerData.guild?.getHelpNum()`.
 *
 * A feature that brings the real thing declares it beside its class and deletes the entry here; from then on all readers
 * see the real type. What a class still lacks when it comes is awaited as a member of its own:
 *
 *     declare module '#features/guild/guild-data' { interface GuildData { getGvgRed?(): Promise<boolean> } }
 */
import type { ItemChange } from '#messages/records/item-change';
import type { ReplyOf, RouteName } from '#messages/routes';
import type { Result } from '#startup/game-api';

type Check = () => boolean;
type Ask<T = unknown> = () => Promise<T>;
/** `False` stays true while nothing is red. */
type Reds = Partial<Record<string, boolean>>;
type Callback<R extends RouteName> = (result: Result<ReplyOf<R>>) => void;

interface ParkGame {
  redAlways: Check;
  initDailyGameRed(): void;
}

declare module '#state/player-data' {
  interface PlayerData {
    // Fights

    arenaData?: {
      /** So many tickets come each day. */
      everydayNum: number;
      getGradeRef(grade: number): { name: string; picture: string } | undefined;
      loginGetCrossArenaData: Ask;
      getArenaTreasureBoxData: Ask;
      getRed: Check;
    };
    occupationPVPData?: { hasRedPoint: Check; hasRedPoint4Check: Check; hasCrossRedPoint: Check };
    tfGameData?: {
      requestBasicCopyInfo(): void;
      requestFightList(): void;
      initNewElfRecord(): void;
      getRed: Check;
    };
    wildBossData?: {
      checkSoloBossRedCondition: Check;
      checkWildBossFullAwardCount: Check;
      checkMaxLayerWildBossRed: Check;
      isInBossMap: boolean;
    };

    // Other players

    guild?: {
      guilddata?: { flag1?: number; flag2?: number; name?: string; level?: number };
      isguild: { guildId?: number; level?: number; name?: string };
      guildExpeditionData: { updateGeMainInfo: Ask };
      /** The guild's quiz; a `status` from 1 to 4 while it is on. */
      guildAnswerData?: { basic?: { status: number } };
      initselfdata(): void;
      isRedTille: Ask<Reds>;
      isBossRedTille: Ask<Reds>;
      getHelpNum(): number;
      /** One of `__GuildPosType`. */
      getSelfPos(): number;
      getGvgRed: Ask<boolean>;
      setGvgRequestRed: Ask;
    };
    guildAssist?: {
      assistHelpInfo?: unknown;
      requestActivityInfo: Ask;
      requestAssistHelpInfoMsg: Ask;
      requestTodaySelectGoods: Ask;
      getGuildAssistFightInfo(): void;
    };
    guildWar?: {
      getCanJoinGuildWarRed: Check;
      getCanJoinGuildGodRed: Check;
      getGuildWarBuildRed: Check;
      getGuildWarBossTipsRed: Check;
    };

    // The manor and its games

    homeData?: { getDepth(): number; updateMineData(record: unknown): void };
    pratice?: { goHomeById(isOwn: boolean): void; getRed: Check };
    study?: {
      isRedTitle: Check;
      isTalentUpgradeFinishRed: Check;
      getTalentEffectByType(kind: number): number;
    };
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
    minigameBirdData?: ParkGame;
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
    sysGuild?: { guildParameter: { DonationConsumption: unknown[] } };
    sysHome?: {
      homeReadPointData: { manor?: unknown; statue?: unknown };
      checkManorCondition(): { red: boolean; isSteal: boolean };
      getMineRedPoint: Check;
      getPrivilegeRedPoint: Check;
    };
  }
}

declare module '#startup/game-api' {
  interface GameApi {
    guildApi?: {
      onReqHelp(type: number, done: (result: { code: number; data?: { errorCode?: number } }) => void): void;
    };
    praticeApi?: {
      /** Who practises at a mount of somebody. */
      onReqPratisePosInfo(
        mountUid: number,
        mountId: number,
        done: (result: { code: number; data?: { errorCode?: number; info?: unknown } }) => void,
      ): void;
    };
    homeApi?: { getMineInfo(done: Callback<'connector.homeResHandler.onResInfo'>): void };
  }
}
