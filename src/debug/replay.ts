import { BattleResult } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import { stateHash } from '#battle/testing/state-hash';
import { game } from '#engine/game';
import { STEADY_FRAME } from '#engine/steady-frames';
import type { FightRecord } from '#messages/records/fight-record';

/** Modes end a fight that lasts longer. Seconds. */
const LONGEST = 120;

interface Replay {
  /** One number for each second: where that of another device differs, the fights do. */
  states: number[];
  /** 0 left, 1 right. */
  winSide: number;
}

/** Runs through a fight without showing it, at speed 1, 2 or 3. */
export async function replay(record: FightRecord, speed = 1): Promise<Replay> {
  const field = await ffManage.load(record, 0);
  field.setTimeScleX(speed - 1);
  field.pause = false;
  const states: number[] = [];
  while (field.battleResult === BattleResult.darw && states.length < LONGEST) {
    for (let frame = 0; frame < 1 / STEADY_FRAME; frame++) game.step(STEADY_FRAME);
    states.push(stateHash(field));
  }
  const sides = { [BattleResult.win]: 0, [BattleResult.fail]: 1, [BattleResult.darw]: field.getPrediction() };
  field.node.destroy();
  return { states, winSide: sides[field.battleResult] };
}
