import { type Fields, integer, list, map, record, string, uint32, type Values } from './fields';
import { DuelDetail, DuelRound } from './records/card-duel';
import { ChatRecord } from './records/chat';
import { Collection } from './records/collection';
import { EquipRecord } from './records/equipment';
import { FightRecord } from './records/fight-record';
import { FishInfo, FishingProcess } from './records/fish';
import { GuildInfo } from './records/guild';
import { BargainHelp } from './records/guild-assist';
import { MapCity, MapMarch, mapGuildNews, ownTroop } from './records/guild-map';
import { BagItem, ItemChange } from './records/item-change';
import { KeyedCondition } from './records/player-info';
import { PlayerShow } from './records/player-show';
import { AssistInfo, TeamCopyWin } from './records/team-copy';
import { WildBossPlayer } from './records/wild-boss';

/** Only that something is different in the player's team of one kind: he asks for the team itself. */
const teamNews = { teamType: uint32(1) };

/** What the server sends unasked, by name. An empty body gets its fields with the feature that reads them. */
export const pushes = {
  // The player's guild as it is now, without its members; absent once he is in none, and then `reason` says why.
  onUpdateGuildInfo: {
    info: record(1, GuildInfo),
    pos: uint32(2),
    joinGuildTime: uint32(3),
    reason: uint32(4),
  },
  // Somebody has shortened the player's timer of this `type`, which now ends at `time`.
  onGuildHelpNotify: { type: uint32(1), time: uint32(2), name: string(3) },
  onGuildNewHelpNotify: {},
  onGuildHelpEndNotify: {},
  // The fight against the guild's boss is over; the rewards come by mail.
  onGuildChallengeResultNotify: {
    rank: uint32(1),
    rankAward: list(2, BagItem),
    partAward: list(3, BagItem),
    contriAward: list(4, BagItem),
    killAward: list(5, BagItem),
  },
  onGuildChallengeNewJoinNotify: {},
  onGuildSpaceEnter: { info: record(1, PlayerShow) },
  onGuildSpaceOut: { id: uint32(1) },
  // All paid orders that wait to be collected: after each payment, and after each login.
  onRechargeUnGet: { ids: list(1, string) },
  // Offers as they are now, as in the record of the role. `fresh` is a first charge that has just begun.
  onGiftOffers: {
    shouchong: list(1, uint32),
    shouchongex: list(2, uint32),
    xianshi: string(3),
    zhigou: string(4),
    fresh: uint32(5),
  },
  onSkinActive: { type: uint32(1), id: uint32(2), endDtSec: uint32(3) },
  onSkinTimeOut: { type: uint32(1), id: uint32(2) },
  onDailyClear: {},
  onFriendOnline: {},
  onChat: ChatRecord.fields,
  onWildBossEnter: WildBossPlayer.fields,
  // `damageTot` is all that the player has dealt, `bossLife` what the boss has left.
  onWildBossFight: { playerId: uint32(1), damageTot: integer(2), bossLife: integer(3) },
  // Somebody has attacked the player.
  onWildBossBeFight: { record: record(1, FightRecord) },
  onWildBossUpdate: { list: list(1, WildBossPlayer) },
  onWildBossQuit: { playerId: uint32(1) },
  // The player is no longer where the boss is fought.
  onWildBossKick: {},
  // A boss that the player follows is back, or has fallen until `time`; `type` is that of the reminder.
  onSubscribe: { type: uint32(1), id: uint32(2), time: uint32(3) },
  // Pieces of holy equipment or wings that have come or gone.
  onHolyEquipBag: { list: list(1, ItemChange) },
  // `msg` and `data` are JSON texts.
  pushActivityDetail: { activityId: uint32(1), msg: string(2) },
  pushActivityTaskDetail: { activityId: uint32(1), data: string(2), redpoint: uint32(3) },
  // A thief has come to the player's manor, has left it or has been chased away; `rewards` is what others won back.
  onManorReapNotify: { rewards: list(1, ItemChange) },
  // The player's own theft has ended well.
  onManorPlunderSuccess: { rewards: list(1, ItemChange) },
  // Or somebody has caught him, and took back what he still had.
  onManorPlunderFail: { name: string(1), cost: list(2, ItemChange) },
  // Something has changed in the player's practice room. With a name: he has attacked a halo of the player, which may be
  // out. `rewards` is what guests have paid.
  onPractiseNotify: {
    name: string(1),
    mid: uint32(2),
    isOut: uint32(3),
    // The halo's enhancement, to which its experience has gone.
    lv: uint32(4),
    exp: uint32(5),
    rewards: list(6, ItemChange),
  },
  // What the player's own attack on a halo has brought, whether he has reported its end or not. With a status of 1 the
  // halo is out.
  onPractisePlunderEnd: { status: uint32(1), award: list(2, ItemChange) },
  onGuildBoxInfo: { boxGets: list(1, uint32) },
  onQuizContestBegin: {},
  // Players on side 0 and on side 1.
  onQuizContestUpdateInfo: { optionPlayerCount: list(1, uint32) },
  onQuizContestNewRound: {},
  onQuizContestNewQuestion: {},
  // The right option. Who stood there gets `AnswerRewards`.
  onQuizContestQuestionCheck: { answer: uint32(1) },
  onQuizContestPlayerJoin: { option: uint32(1), joinPlayerInfo: record(2, PlayerShow) },
  onQuizContestPlayerAnswer: { playerId: uint32(1), optionId: uint32(2) },
  onGuildWarDayResult: {},
  onGuildWarRoadNotify: {},
  onPushGuildWarStatus: {},
  // Of today.
  onGuildActiveScore: { totalScore: uint32(1) },
  // Pieces that were decomposed as they came; a `reason` of 2 lists them.
  onHolyEquipAutoRecover: { reason: uint32(1), cost: list(2, ItemChange), reward: list(3, ItemChange) },
  // Something has happened in a tournament: its kind.
  onAreaOccPvPEventPush: { event: string(1) },
  onCrossOccPvPEventPush: { event: string(1) },
  onWingBag: { list: list(1, ItemChange) },
  onWingSkin: {},
  onGVGEventPush: MapMarch.fields,
  // `pushType`: 1 after a won fight, 2 after a lost one.
  onGVGSelfUpdate: { ...ownTroop, pushType: uint32(10), gongxun: uint32(11) },
  onGVGCityUpdate: MapCity.fields,
  onGVGGuildUpdate: mapGuildNews,
  onTeamOnCreate: teamNews,
  onTeamMemberEnter: { ...teamNews, memberInfo: record(3, PlayerShow) },
  onTeamMemberLogin: teamNews,
  onTeamMemberLogout: teamNews,
  onTeamApplyUpdate: teamNews,
  onTeamApplyRefuse: { teamType: uint32(1), teamId: uint32(2) },
  onTeamLeaderChange: teamNews,
  onTeamMemberExit: { ...teamNews, memberId: uint32(3), exitReason: uint32(4) },
  onTeamMemberInvite: { teamType: uint32(1), teamId: uint32(2), inviter: record(3, PlayerShow) },
  onTeamMemberReady: { ...teamNews, memberId: uint32(3), memberReady: uint32(4) },
  // Also when what the mode keeps with the team has changed.
  onTeamApprovalUpdate: teamNews,
  onTeamOnRelease: teamNews,
  // `broadcastData` is a word or the JSON text of a chat record, by its `TeamBroadcastType`.
  onTeamBroadcast: { teamType: uint32(1), broadcastType: uint32(2), broadcastData: string(3) },
  onFishingTeamPlayerFishing: { process: record(1, FishingProcess) },
  // Without a fish where nothing was caught.
  onFishingTeamPlayerPullFishing: { process: record(1, FishingProcess), fishInfo: record(2, FishInfo) },
  onFishingTeamEventTrigger: { playerId: uint32(1), eventId: uint32(2) },
  // `matchStatus` is 1 while the leader looks for further members; the list says who only comes to help.
  onTeamCopyMatchingStatus: { matchStatus: uint32(1), assistInfoList: list(2, AssistInfo) },
  // The round to be fought now, from 1, as the server has decided it.
  onTeamChallengeFightInfo: { level: uint32(1), totalLevel: uint32(2), record: record(3, FightRecord) },
  onTeamChallengeDetail: {},
  onStageOfflinePass: {
    newStageId: uint32(1),
    rewards: list(2, ItemChange),
    equipDrops: list(3, EquipRecord),
  },
  // The leader has won: each member fetches his rewards by the end of his own visit.
  onTeamCopyLeaderCheck: TeamCopyWin.fields,
  // An opponent has been found, and the first round begins.
  onPushPokerDetail: { detail: record(1, DuelDetail) },
  // The opponent shows a face.
  onPushPokerOne: { playerId: uint32(1), faceId: uint32(2) },
  // Both have played.
  onPushPokerPlayCard: DuelRound.fields,
  // A member has given up, and the fight is over for all.
  onTeamChallengeExit: {},
  // Another member has bargained.
  onPushActiveHelp: { curPrice: uint32(1), helpNum: uint32(2), help: record(3, BargainHelp) },
  onPushCollection: { list: list(1, Collection) },
  onWaitRoomEnter: { info: record(1, PlayerShow) },
  onSystemActiveEvent: { type: uint32(1), count: uint32(2), rewards: list(3, ItemChange) },
  // One red-point count, or several by their types.
  onRedPoint: { typeToVal: map(1, uint32), type: uint32(2), value: uint32(3) },
  onWaitRoomQuit: { id: uint32(1) },
  // Only what has changed; `taskStatus` is -1 for a claimed task.
  onTaskUpdate: {
    taskStatus: map(1, integer),
    conditionRecord: map(2, integer),
    type2Record: list(3, KeyedCondition),
  },
} satisfies Record<string, Fields>;

export type PushName = keyof typeof pushes;

export type PushOf<N extends PushName> = Values<(typeof pushes)[N]>;
