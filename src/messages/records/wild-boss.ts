import { integer, record, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { PlayerShow } from './player-show';

/** Somebody who fights a boss. Times are server seconds. */
export const WildBossPlayer = new MessageType('WildBossPlayer', {
  showInfo: record(1, PlayerShow),
  // Of all his challenges since he came.
  totalDamage: integer(2),
  // When he may challenge the boss again.
  fightBossCD: uint32(3),
  // Until then nobody attacks him, as he was beaten.
  fightEnd: uint32(4),
  life: integer(5),
  lifeTot: integer(6),
  // How often he has paid to get up, and when he gets up by himself.
  reviveTimes: uint32(7),
  reviveEnd: uint32(8),
});
export type WildBossPlayer = RecordOf<typeof WildBossPlayer>;

/** A boss in the list. */
export const WildBossEntry = new MessageType('WildBossEntry', {
  id: uint32(1),
  // 1 while the player follows it.
  isSub: uint32(2),
  // When it is back; 0 while it is there.
  reviveTime: uint32(3),
  // Players who fight it.
  count: uint32(4),
  // When the player left it last.
  leftTime: uint32(5),
});
export type WildBossEntry = RecordOf<typeof WildBossEntry>;

/** Shares of healths count in 100,000. */
export const WildBossLogEntry = new MessageType('WildBossLogEntry', {
  showInfo: record(1, PlayerShow),
  // 0 he has hit the boss, 1 the player has attacked him, 2 he has attacked the player.
  type: uint32(2),
  // What the attacked one has lost, and the attacker.
  lifePerc: uint32(3),
  lifePerc2: uint32(4),
  // 1 when the attacked one fell.
  result: uint32(5),
  dt: uint32(6),
});
export type WildBossLogEntry = RecordOf<typeof WildBossLogEntry>;
