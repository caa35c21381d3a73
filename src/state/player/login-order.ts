import type { HaloRecord } from '#messages/records/mount';
import type { ReplyOf } from '#messages/routes';
import type { LoginReply } from '#startup/game-api';
import { decoded } from '../utils/json-texts';

const nothing = (): undefined => undefined;

/**
 * The holders of the player's state in the order in which a login builds them, and what each is given. A holder whose
 * feature is not plugged in is left out. Later ones may read earlier ones. Holders that are not named in this file come
 * after all of these, and are given the whole reply to the login.
 */
export const firstHolders = {
  role: (login: LoginReply) => login.playerInfo,
  equip: (login: LoginReply) => login.equips,
  skill: (login: LoginReply) => login.skillInfo,
  bag: (login: LoginReply) => login.bagItems,
  reliqueData: (login: LoginReply) => login.reliqueInfo,
  godEquip: (login: LoginReply) => login.godEquipInfo,
  codex: (login: LoginReply) => login.handbookInfo,
  pet: (login: LoginReply) => login.companionInfo,
  study: (login: LoginReply) => login.homeTalentInfo,
  statueData: (login: LoginReply) => login.homePrayNewInfo,
  cycle: (login: LoginReply) => login.cycleRefresh,
  shop: (login: LoginReply) => login.shopInfo,
  redData: nothing,
  pratice: nothing,
  actRankPromote: nothing,
  actThousand: nothing,
  activityData: nothing,
  activityRechargeData: nothing,
  chatData: nothing,
  haloData: (login: LoginReply) => decoded<HaloRecord>(login.mountData, {}),
  friendData: nothing,
  actDressData: nothing,
  actSailData: nothing,
  holyEquipData: (login: LoginReply) => login.holyEquip,
  equipUpgrades: (login: LoginReply) => login.equipUpgrades,
  wingData: (login: LoginReply) => login.wingData,
  wildBossData: nothing,
  dressBookData: (login: LoginReply) => login.skinList,
  manorData: nothing,
  pavilionData: nothing,
  occupationPVPData: nothing,
  guildAssist: nothing,
  copyData: nothing,
  wingLevelData: nothing,
  minigameBirdData: nothing,
  minigameSkylineData: nothing,
  minigameCardData: nothing,
  selectGiftPackData: nothing,
  machineViktorData: nothing,
  dungenAttrData: nothing,
  teamData: nothing,
  fishingData: nothing,
  soulSpriteData: (login: LoginReply) => login.soulSpirits,
};

/** These come after the plain values of the login. */
export const lastHolders = {
  arenaData: nothing,
  tiktokData: nothing,
  actTeamChallengeData: nothing,
  actTCCrossServerData: nothing,
  actCalendarData: nothing,
  sequenceGiftData: nothing,
  actMSSprintData: nothing,
  actMSCelebrationClgData: nothing,
  tfGameData: nothing,
  actWishingWellData: nothing,
  summonData: nothing,
  rotateTowerData: nothing,
  collectionData: (login: LoginReply) => login.collectionInfo,
  homeEnterData: nothing,
  activityActiveData: nothing,
  totalRechargeData: nothing,
  onlineRewardData: nothing,
  buyoutGiftData: nothing,
  levelWelfareData: nothing,
};

/** Built with the state itself, so that they are there before any login. */
export const earlyHolders = [
  'guildWar',
  'guild',
  'wingData',
  'soulSpriteData',
  'actRedPacketRainData',
] as const;

/** Of those that are there already: by which method they are given their part. */
export const fillers: Readonly<Record<string, string>> = {
  wingData: 'initWingData',
  soulSpriteData: 'initFightList',
};

/** Built between the two groups by set-up steps of their own, and what each is given. */
export interface DecodedParts {
  attr: { attr: Record<string, number>; fightScore: number; foreverAttr: string };
  awakenData: ReplyOf<'connector.roleHandler.onAwakenInfo'>;
  talant: ReplyOf<'connector.roleHandler.onTalentInfo'>;
  /** After the login, with the first reply about the mine. */
  homeData: ReplyOf<'connector.homeResHandler.onResInfo'>;
}

const decodedParts: Record<keyof DecodedParts, true> = {
  attr: true,
  awakenData: true,
  talant: true,
  homeData: true,
};

export const hasPlace = (name: string): boolean =>
  name in firstHolders ||
  name in lastHolders ||
  name in decodedParts ||
  earlyHolders.some(early => early === name);

type GivenParts = typeof firstHolders & typeof lastHolders;

/** What the constructor of a holder is given. */
export type LoginPart<Name> = Name extends (typeof earlyHolders)[number]
  ? undefined
  : Name extends keyof DecodedParts
    ? DecodedParts[Name]
    : Name extends keyof GivenParts
      ? ReturnType<GivenParts[Name]>
      : LoginReply;
