import { BattleResult } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import { loadEffects } from '#battle/field/preload';
import { arrived } from '#battle/testing/sample-fight';
import { RoleAI } from '#battle/units/role-ai';
import { game } from '#engine/game';
import { type Arrival, createMonster } from '#features/stages/fight/arrivals';
import { contextOf } from '#server/context';
import { fighterOf } from '#server/fight-records';
import type { Player } from '#server/players';
import { Random } from '#server/random';

const FRAME = 1 / 30;
/** Seconds between two strikes of the main line. */
const STRIKE_REST = 0.6;

export interface Outcome {
  isWon: boolean;
  seconds: number;
  /** Each takes boxes. */
  strikes: number;
}

/**
 * The hero, as the server knows him, really fights these monsters, on a field that nobody sees: a minute takes a tenth
 * of a second. `speed` is that of the player's fights; `limit` are the fight seconds that he has.
 */
export async function fightUnseen(
  player: Player,
  monsters: readonly Arrival[],
  { bonus = 1, speed = 1, limit = 120 } = {},
): Promise<Outcome> {
  game.loadScene('fight');
  const field = await arrived(ffManage.loadFF('fight/jjcFight'));
  Object.assign(field, { isWatched: false, fType: 1 });
  const record = fighterOf(player.id, contextOf(player))!;
  const hero = await arrived(ffManage.loadRole(field, record));
  hero.pet = await arrived(ffManage.loadPet(record));
  field.setAB(hero, [hero], []);
  await arrived(loadEffects(field, [hero]));
  game.scene.addChild(field.node);
  game.step(FRAME);
  const random = new Random(monsters.length);
  for (const { id, lv, hpb } of monsters) {
    const monster = await arrived(createMonster(id, lv, bonus, hpb));
    if (!monster) throw new Error(`no monster ${id}`);
    field.addEnemy(monster, random.next() * 6, random.next() * 2 - 1);
    monster.reset();
  }
  field.seed(1);
  field.setTimeScleX(speed - 1);
  field.pause = false;
  let [strikes, last, frames] = [0, 0, 0];
  const { ai } = hero;
  if (ai instanceof RoleAI) {
    ai.isAFK = true;
    ai.readySkillCallBack = () => {
      if (frames * FRAME >= last + STRIKE_REST) ai.canUseSkill = true;
    };
    ai.useSkillCallBack = () => {
      strikes++;
      last = frames * FRAME;
    };
  }
  for (; field.battleResult === BattleResult.darw && field.getRunTime() < limit; frames++) game.step(FRAME);
  return { isWon: field.battleResult === BattleResult.win, seconds: frames * FRAME, strikes };
}
