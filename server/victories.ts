import type { MonsterCampEntry } from '#battle/field/monster-rows';
import { AttrNames } from '#state/public-def/attributes';
import { WHOLE } from '#state/utils/number-texts';
import { contextOf } from './context';
import { refuse } from './feature';
import { monsterFighter } from './fight-records';
import type { Player } from './players';

/** Clients fight by themselves. Here is what the server knows of a victory all the same. */

declare module './players' {
  interface Player {
    /** His victories have taken his time up to here, in server seconds. */
    foughtUntil?: number;
    /** And the strikes that open boxes, which go on beside them. */
    struckUntil?: number;
  }
}

/** Seconds that count for a victory at least, at the highest speed and against the weakest enemies. */
export const leastTime = { kill: 0.1, wave: 0.5, boss: 2, copyWave: 1 };

/** Seconds between two strikes that open boxes. */
const STRIKE = 0.5;

/** Seconds that nobody has to account for: what a broken line has held back comes all at once. */
const HELD_BACK = 60;

function spend(player: Player, clock: 'foughtUntil' | 'struckUntil', seconds: number): void {
  const { now } = contextOf(player);
  const since = Math.max(player[clock] ?? 0, now - HELD_BACK);
  if (since + seconds > now) refuse('nobody is so fast');
  player[clock] = since + seconds;
}

/** Refuses more victories than the player has had time for. */
export const spendFight = (player: Player, seconds: number): void => spend(player, 'foughtUntil', seconds);

/** The same for strikes that open boxes, however many each opens. */
export const spendStrike = (player: Player): void => spend(player, 'struckUntil', STRIKE);

/** Blows of the hero that one enemy can be worth for each second of the fight: several times what the best players do. */
const MOST_BLOWS = 20;

/** Whether a hero with such attributes can ever beat the monster, however well he is equipped otherwise. */
export function canBeat(player: Player, [id, level]: MonsterCampEntry, seconds: number): boolean {
  const { attr } = contextOf(player).totals();
  const { atk, atk_bonus, atk_bonus1, fin_hp } = AttrNames;
  const raised = [atk_bonus, atk_bonus1].reduce((all, bonus) => all * (1 + (attr[bonus] ?? 0) / WHOLE), 1);
  const health = monsterFighter(id, level)?.attrs?.[fin_hp] ?? 0;
  return health <= (attr[atk] ?? 0) * raised * MOST_BLOWS * seconds;
}
