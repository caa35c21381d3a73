/*
 * Gives the hero's basic attributes from the row of his level and answers requests about his
 * totals, task data and looks. His fight score is reported when he enters and whenever the totals
 * are asked for. `skinActive` trades items for a look, and `skinSortSet` stores which look he
 * wears for each kind.
 */
import { type Feature, refuse, serve } from '#server/feature';
import { type Cost, held, pay } from '#server/items';
import { canWear, lookRow, unlockLook } from '#server/looks';
import { tables } from '#server/tables';
import { AttrNames } from '#state/public-def/attributes';
import { SkinType } from '#state/public-def/looks';
import { TaskConditionType } from '#state/public-def/tasks';

/** What the hero is by himself, and what he wears. */
export default {
  attributes({ info }) {
    // Level 1 is the row at index 0. A level without a row gives 0 for all three attributes.
    const row = tables.roleLevelRef[(info.level ?? 1) - 1];
    const { atk, hp, def } = AttrNames;
    return { [atk]: row?.atk ?? 0, [hp]: row?.hp ?? 0, [def]: row?.def ?? 0 };
  },
  // It may have changed while he was away, and the client asks only after that.
  entered: (_player, { totals, reach }) => reach(TaskConditionType.value_fightScore, totals().fightScore),
  services: [
    // The client asks after everything that changes them.
    serve('connector.roleHandler.getTotalAttr', (_player, _, { totals, reach }) => {
      const { attr, fightScore } = totals();
      reach(TaskConditionType.value_fightScore, fightScore);
      return { attr, fightScore };
    }),
    serve('connector.playerHandler.taskData', ({ info }) => ({
      taskStatus: info.taskStatus,
      taskConditions: info.taskConditions,
      task2Conditions: info.task2Conditions,
    })),
    serve('connector.equipHandler.skinActive', (player, { skinId }) => {
      const look = lookRow(skinId) ?? refuse('no such look');
      const [itemId, amount]: Cost = look.default ?? refuse('not for items');
      // The look is unlocked before `pay` runs, so the amount has to be checked first. Otherwise
      // someone short of items would already have the look when it comes to paying.
      if (held(player, itemId) < amount) refuse('not enough for it');
      unlockLook(player, look);
      return { consumeItems: pay(player, [itemId, amount]) };
    }),
    serve('connector.equipHandler.skinSortSet', (player, { typeToSort }) => {
      for (const [type, id] of Object.entries(typeToSort)) {
        // The kinds arrive as text keys. `SkinType.weapon` is the lowest one allowed, and
        // `SkinType.max` lies one past the highest.
        if (Number(type) < SkinType.weapon || Number(type) >= SkinType.max) refuse('no such kind of look');
        if (!canWear(player, Number(type), id)) refuse('not his to wear there');
      }
      // Reached once every pair has passed, so one bad pair changes nothing he wears.
      player.info.equipSkinSet = { ...player.info.equipSkinSet, ...typeToSort };
      return {};
    }),
  ],
} satisfies Feature;
