import { ACTIVITY_MODE_TYPE, SystemActiveType } from '#state/public-def/activities';
import { runsOf } from '../activities';
import { contextOf } from '../context';
import type { Player } from '../players';
import { tables } from '../tables';

/** Activities may pay for it. What is done several times at once is told once, so that its rewards come together. */
export function systemUsed(player: Player, system: SystemActiveType, times = 1): void {
  if (times === 0) return;
  const context = contextOf(player);
  for (const feature of context.features) feature.used?.(player, system, times, context);
}

/** How much likelier strengthening succeeds at a level while its activity runs, in units of 100,000. */
export function strengtheningBonus(player: Player, level: number): number {
  const run = runsOf(player, ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE).find(
    ({ group, isOver }) =>
      !isOver &&
      tables.activeActivityCfg?.find(row => row.group === group)?.activityType ===
        SystemActiveType.strengthen,
  );
  const rows = tables.activeActivitystrengthenCfg ?? [];
  return rows.find(row => row.group === run?.group && (row.level ?? 0) === level)?.prob ?? 0;
}
