/*
 * Gives the hero's basic attributes from the row of his level and answers requests about his
 * totals, task data and looks. Owned looks are JSON text in `info.equipSkin`, a list of ids by
 * kind: `skinActive` adds to it, and `skinSortSet` consults it through `owns` before a choice goes
 * into `info.equipSkinSet`.
 */
import { AttrNames } from '#state/public-def/attributes';
import { TaskConditionType } from '#state/public-def/tasks';
import type { DressRow } from '#state/tables/sys-set';
import { type Feature, refuse, serve } from '../feature';
import { type Cost, pay } from '../items';
import type { Player } from '../players';
import { tables } from '../tables';

/** The usual speed of a hero; the tables know its meaning. */
const { attackSpeed } = tables.attrConfigRef;

/** Owned looks by their kind. */
const looksOf = ({ info }: Player): Record<number, number[]> => JSON.parse(info.equipSkin ?? '{}');

const lookRow = (id: number) => tables.dressSumRef.find(row => row.id === id);

/** Some borders come with the title. */
function owns(player: Player, { id, type, taskUnlock }: DressRow): boolean {
  // A look that names no title gets infinity, which no title level reaches, so only the list can
  // make it owned. One that asks for title 3 counts as owned from title level 3 on without being
  // in the list.
  const title = taskUnlock?.[1] ?? Number.POSITIVE_INFINITY;
  return title <= (player.info.titleLevel ?? 1) || !!looksOf(player)[type]?.includes(id);
}

/** What the hero is by himself, and what he wears. */
export default {
  attributes({ info }) {
    // Levels start at 1 and rows at index 0. Without a row the three values taken from it are 0.
    const row = tables.roleLevelRef[(info.level ?? 1) - 1];
    const { atk, hp, def, spd } = AttrNames;
    return { [atk]: row?.atk ?? 0, [hp]: row?.hp ?? 0, [def]: row?.def ?? 0, [spd]: attackSpeed };
  },
  services: [
    // The client asks after everything that changes them.
    serve('connector.roleHandler.getTotalAttr', (_player, _, { totals, reach }) => {
      const { attr, fightScore } = totals();
      reach(TaskConditionType.value_fightScore, fightScore);
      return { attr: JSON.stringify(attr), fightScore };
    }),
    serve('connector.playerHandler.taskData', ({ info }) => ({
      taskStatus: info.taskStatus,
      taskConditions: info.taskConditions,
      task2Conditions: info.task2Conditions,
    })),
    serve('connector.equipHandler.skinActive', (player, { skinId }) => {
      const look = lookRow(skinId) ?? refuse('no such look');
      const looks = looksOf(player);
      const owned = looks[look.type] ?? [];
      if (owned.includes(skinId)) refuse('owned already');
      const costs: Cost[] = look.default ? [look.default] : refuse('not for items');
      const consumeItems = pay(player, ...costs);
      // Written after `pay` has returned. The new id joins the list of its kind, and the other
      // kinds are copied unchanged.
      player.info.equipSkin = JSON.stringify({ ...looks, [look.type]: [...owned, skinId] });
      return { consumeItems };
    }),
    serve('connector.equipHandler.skinSortSet', (player, { typeToSort }) => {
      for (const id of Object.values(typeToSort)) {
        const look = lookRow(id);
        if (look && !owns(player, look)) refuse('not owned');
      }
      // Stands after the loop, so one refused look leaves the whole set as it was. Kinds that the
      // request does not name keep their look.
      player.info.equipSkinSet = { ...player.info.equipSkinSet, ...typeToSort };
      return {};
    }),
  ],
} satisfies Feature;
