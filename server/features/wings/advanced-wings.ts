/*
 * Raises looks by stars and one skill level that the looks share, and turns both into attributes
 * and buffs. Each request finds the table row of the step to be reached, pays its price and only
 * then stores the step. The record made in `begin` is read by the other hooks and services without
 * a check, so it has to come first.
 */
import { LookType } from '#features/wings/rows';
import { WingTables } from '#features/wings/wing-lookup';
import { type Attributes, type Feature, refuse, serve } from '#server/feature';
import { giveAll, pay } from '#server/items';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';

declare module '#server/players' {
  interface Player {
    advancedWings: {
      /** Stars by look; locked ones are missing. */
      stars: Record<number, number>;
      /** The look whose skill is used; 0 for none. */
      used: number;
      /** Level of the skill that all looks share. */
      skill: number;
    };
  }
}

const sys = new WingTables(tables);

/** Wings that are unlocked with an item and raised by stars. Wearing them is the business of `wings`. */
export default {
  begin(player) {
    player.advancedWings ??= { stars: {}, used: 0, skill: 0 };
  },
  attributes({ advancedWings: { stars } }) {
    const totals: Attributes = {};
    for (const [id, level] of Object.entries(stars)) {
      // Each unlocked look counts, whether it is shown or not, and values of the same attribute
      // add up.
      const [attr, value] = sys.getAdvanceCfgByLv(Number(id), level)!.magicList;
      totals[attr] = (totals[attr] ?? 0) + value;
    }
    return totals;
  },
  buffs({ advancedWings: { stars, used, skill } }) {
    // A missing row, for the look in use or for the shared skill, simply leaves its buff out.
    const row = sys.getAdvanceCfgByLv(used, stars[used] ?? 0);
    const shared = sys.getSpskillCfg(skill);
    return [
      ...(row ? [[row.characteristicSkills] as const] : []),
      ...(shared ? [[shared.buffid, ...shared.addAttr] as const] : []),
    ];
  },
  needs: Functions.WINGS,
  services: [
    serve('connector.wingHandler.onWingLevel', (player, { id }) => {
      if (sys.getWingSkinById(id)?.type !== LookType.advanced) refuse('no such look');
      const { stars } = player.advancedWings;
      // A locked look has no entry and counts as 0, so unlocking is the step to star 1.
      const level = (stars[id] ?? 0) + 1;
      // Past the last star there is no row, which refuses the request before anything is paid.
      const row = sys.getAdvanceCfgByLv(id, level) ?? refuse('the highest star');
      const costList = pay(player, row.consumeItem);
      const gift = sys.getAdvanceCfgByLv(id, Math.max(1, level - 1))?.lvGift;
      stars[id] = level;
      return { id, lv: level, costList, reward: gift ? giveAll(player, [gift]) : [] };
    }),
    serve('connector.wingHandler.onSetWingSkill', (player, { id }) => {
      if (!player.advancedWings.stars[id]) refuse('the look is locked');
      player.advancedWings.used = id;
      return { id };
    }),
    serve('connector.wingHandler.onSkillLevelUp', player => {
      const { skill } = player.advancedWings;
      // The price stands in the row of the level to be reached, not of the present one.
      const { consumeItem } = sys.getSpskillCfg(skill + 1) ?? refuse('the highest level');
      const costList = pay(player, consumeItem!);
      player.advancedWings.skill = skill + 1;
      return { skill_lv: skill + 1, costList };
    }),
  ],
} satisfies Feature;
