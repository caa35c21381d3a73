import type { FightRecord } from '#messages/records/fight-record';
import { CCLog } from '#startup/cc-log';
import { ports } from '#state/ports';
import { ArenaFightView } from '../ui/arena-fight-view';
import { BattleResult, type FF } from './ff';
import { ffManage } from './ff-manage';

/** Seconds: for the players to see who stands there, and who has won. */
const BEFORE = 1.6;
const AFTER = 3;

/** Hears which side has won, 0 the left one or 1 the right one, and sees the field for the last time. */
type Ended = (winSide: number, field: FF) => void;

/**
 * Shows a fight that the server has decided; `ended` runs once, however it comes to its end, and at once when the player
 * has turned to something else before it could begin. What it resolves with ends the fight at once, for when something
 * else calls him away.
 */
export async function showDuel(
  record: FightRecord,
  title: string,
  ended: (winSide: number) => void,
  before = BEFORE,
): Promise<() => void> {
  if (!ports.viewManage.errands.mayOpen()) {
    ended(record.winSide ?? 0);
    return () => {};
  }
  return runDuel(await ffManage.load(record), title, ended, before);
}

/** The same in a field that has been put together already. After so many seconds the fighters begin. */
export function runDuel(field: FF, title: string, ended: Ended, before = BEFORE): () => void {
  const end = () => endDuel(field, ended);
  const screen = field.node.getComponentInChildren(ArenaFightView);
  if (screen) {
    screen.changeTitle(title);
    screen.jumpCb = end;
    screen.timeOverCb = end;
  }
  field.finishCallback = () => {
    CCLog('战斗结果:', field.battleResult);
    // A late blow would fell the survivor, too.
    field.pause = true;
    field.scheduleOnce(end, AFTER);
  };
  field.scheduleOnce(() => {
    field.pause = false;
    field.autoCamera = false;
  }, before);
  return end;
}

/** Fields whose duel has ended; they may still be in sight. */
const over = new WeakSet<FF>();

/** At once, unless it has ended already. The field stays in sight until the player sees what `ended` opens. */
export function endDuel(field: FF, ended: Ended): void {
  if (field.node.ending || over.has(field)) return;
  over.add(field);
  const { darw, win, fail } = BattleResult;
  // A player who did not wait for the end learns who would have won.
  const winSide = { [win]: 0, [fail]: 1, [darw]: field.getPrediction() }[field.battleResult];
  field.pause = true;
  // The views live again, beneath it.
  field._onDestroy?.();
  ended(winSide, field);
  ports.viewManage.whenAllSeen(() => field.node.destroy());
}
