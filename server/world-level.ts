import { SysWorldLevel } from '#state/tables/sys-world-level';
import { serverDay } from './areas';
import { contextOf } from './context';
import type { Player } from './players';
import { tables } from './tables';

const levels = new SysWorldLevel(tables);

/** Whoever lags behind his area gets more experience and a stronger hero, whoever is far ahead gets less: as factors. */
export function worldLevelOf(player: Player): { experience: number; attributes: number } {
  const day = serverDay(player, contextOf(player));
  const { effect = 0, attrEffect = 0 } = levels.getWorldLevelEffect(day, player.info.level ?? 1);
  return { experience: 1 + effect / 100, attributes: 1 + attrEffect / 100 };
}
