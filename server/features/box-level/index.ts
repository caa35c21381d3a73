/*
 * Raises the level of a player's boxes: first the paid steps of the current level, then a timed
 * wait, then the next level. The progress lives in player.info and the end time in player.cycles.
 * No timer ends the wait; begin and each service settle first, which completes a level-up that is
 * due, so what follows works on up-to-date values.
 */
import { serverDay } from '#server/areas';
import { type Feature, refuse, serve } from '#server/feature';
import { pay } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';

const { BoxUpgradeAdCold, BoxUpgradeEnd } = CycleOperType;
/** In place of the paid steps while the level-up runs. */
const RUNNING = -1;
/** Seconds that a reduction takes off, and until the next one. */
const REDUCTION = 30 * 60;
const COLD = 20 * 60;

/**
 * Level 1 is at index 0; past the highest level this gives undefined, which boxUpgrade takes as
 * the end.
 */
const rowOf = (level: number) => tables.equipBoxRef[level - 1];

/** Ends a level-up whose time has come. */
function settle({ info, cycles }: Player, now: number) {
  const { boxLevel = 1, boxUpStage = 0 } = info;
  if (boxUpStage === RUNNING && (cycles[BoxUpgradeEnd] ?? 0) <= now) {
    Object.assign(info, { boxLevel: boxLevel + 1, boxUpStage: 0 });
    cycles[BoxUpgradeEnd] = 0;
  }
  return {
    boxLevel: info.boxLevel ?? 1,
    boxUpStage: info.boxUpStage ?? 0,
    boxUpEnd: cycles[BoxUpgradeEnd] ?? 0,
  };
}

/** The level of the player's boxes. */
export default {
  begin(player, { now }) {
    player.info.boxLevel ??= 1;
    player.info.boxUpStage ??= 0;
    settle(player, now);
  },
  needs: Functions.BOX_LEVEL,
  otherNeeds: {
    'connector.equipHandler.getBoxInfo': null,
  },
  services: [
    serve('connector.equipHandler.getBoxInfo', (player, _, { now }) => settle(player, now)),
    serve('connector.equipHandler.boxUpgrade', (player, _, context) => {
      const { now } = context;
      const { boxLevel, boxUpStage } = settle(player, now);
      const row = rowOf(boxLevel)!;
      const next = rowOf(boxLevel + 1) ?? refuse('the highest level');
      if (boxUpStage === RUNNING) refuse('the level-up runs');
      if ((player.info.level ?? 1) < next.roleid) refuse('the role level is too low');
      const { boxLock, boxTime } = tables.equipConfigRef;
      if (next.refId === boxLock && serverDay(player, context) < boxTime) refuse('the server is too young');
      // With a section of 3, three calls pay and take the stage from 0 to 3; the fourth costs
      // nothing and starts the wait.
      if (boxUpStage < row.section) {
        const consumeItems = pay(player, [ItemIdStatic.ItemIdCoin, row.coin]);
        player.info.boxUpStage = boxUpStage + 1;
        return { boxUpStage: boxUpStage + 1, consumeItems };
      }
      player.info.boxUpStage = RUNNING;
      // Minutes in the table, seconds in the cycle: a time of 90 ends 5400 seconds from now.
      player.cycles[BoxUpgradeEnd] = now + row.time * 60;
      return { boxUpStage: RUNNING, boxUpEnd: player.cycles[BoxUpgradeEnd] };
    }),
    serve('connector.equipHandler.boxUpdateReduceTime', (player, { type }, { now }) => {
      const { boxUpStage, boxUpEnd } = settle(player, now);
      if (boxUpStage !== RUNNING) refuse('no level-up runs');
      if ((player.cycles[BoxUpgradeAdCold] ?? 0) > now) refuse('too soon');
      const consumeItems = type === 1 ? pay(player, tables.equipConfigRef.speedUpConsume) : [];
      // The end may land in the past: with 10 minutes left it is 20 minutes ago, and the next
      // settle raises the level.
      player.cycles[BoxUpgradeEnd] = boxUpEnd - REDUCTION;
      // Counted from this reduction: after one at 5000 the next is accepted from 6200.
      player.cycles[BoxUpgradeAdCold] = now + COLD;
      return { boxUpEnd: boxUpEnd - REDUCTION, cold: now + COLD, consumeItems };
    }),
  ],
} satisfies Feature;
