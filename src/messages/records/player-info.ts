import { int32, integer, list, map, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** A task condition kept per key. */
export const KeyedCondition = new MessageType('KeyedCondition', {
  type: uint32(1),
  // Key and value.
  records: list(2, integer),
});
export type KeyedCondition = RecordOf<typeof KeyedCondition>;

/** The role as the login gives it. Times are server seconds. */
export const PlayerInfo = new MessageType('PlayerInfo', {
  playerId: uint32(1),
  serverId: uint32(2),
  name: string(3),
  sex: uint32(4),
  head: string(5),
  level: uint32(6),
  roleType: uint32(7),
  titleLevel: uint32(8),
  boxLevel: uint32(9),
  // Paid steps towards the next box level; -1 while the upgrade runs.
  boxUpStage: int32(10),
  // Look kind to worn look; equipSkin holds the owned ones as JSON text.
  equipSkinSet: map(11),
  equipSkin: string(12),
  skinTime: map(13),
  // By task id; -1 once the reward is claimed.
  taskStatus: map(14, int32),
  taskConditions: map(15, integer),
  task2Conditions: list(16, KeyedCondition),
  extractSkillLv: uint32(17),
  extractSkillExp: uint32(18),
  extractCompanionLv: uint32(19),
  extractCompanionExp: uint32(20),
  stageId: uint32(21),
  stageBoss: uint32(22),
  copyLevel: map(23),
  copyScore: map(24, integer),
  copyChapter: map(25),
  fightScore: integer(26),
  // First-charge offers: gift id, purchase time, bought flag, claimed days.
  shouchong: list(27, uint32),
  shouchongex: list(28, uint32),
  dianfeng: map(29),
  lifeCardUnlockTime: uint32(30),
  // JSON texts up to `foreverAttr`, but for soloBossMax.
  xianshi: string(31),
  onlineReward: string(32),
  sevenSign: string(33),
  kaifu: string(34),
  chongchi: string(35),
  zhigou: string(36),
  soloBossMax: uint32(37),
  soloBossUseTimes: string(38),
  attr: string(39),
  foreverAttr: string(40),
  // When the role was made.
  createDt: uint32(41),
});
export type PlayerInfo = RecordOf<typeof PlayerInfo>;
