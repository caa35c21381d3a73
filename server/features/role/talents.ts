/*
 * Lets a player learn talents for items and turns their levels into attributes and buffs.
 * `player.talents` is the one state kept here, and the points spent and the refund are both worked
 * out from it. Learning checks the career and the seat, then pays and raises the level; a reset
 * empties the record and gives the cost back.
 */
import { TALENT_DROP } from '#features/role/items';
import { type Learnt, TalentTables } from '#features/role/talent/talent-lookup';
import type { ItemChange } from '#messages/records/item-change';
import { sumOf } from '#server/attributes';
import { careerRow } from '#server/careers';
import { type Feature, refuse, serve } from '#server/feature';
import { give, pay } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';

declare module '#server/players' {
  interface Player {
    /** Level by talent. */
    talents: Record<number, number>;
  }
}

const trees = new TalentTables(tables);

/** Each level has taken one. */
const pointsOf = ({ talents }: Player) => Object.values(talents).reduce((sum, level) => sum + level, 0);

/**
 * A seat without a talent falls back on id 0 and, with no level kept there, counts as level 0.
 */
const learntBy = (player: Player): Learnt => ({
  levelOf: (type, seat) => player.talents[trees.findTalantId(type, seat)?.id ?? 0] ?? 0,
  points: pointsOf(player),
  isAwakened: careerRow(player.info.roleType).awakening === 1,
});

/**
 * Follows the order of `talentRef` and leaves out talents without a level.
 */
function recordOf(player: Player) {
  const infos = trees.talentRef.flatMap(({ id, type, seat }) => {
    const iLv = player.talents[id];
    return iLv ? [{ iType: type, iPos: seat, iLv }] : [];
  });
  return { infos, iCostCount: pointsOf(player) };
}

/** All that they have cost comes back. */
function forgetTalents(player: Player): ItemChange[] {
  // The row of a level holds the price of leaving it, so a talent at level 3 gives back rows 0, 1
  // and 2, but not 3.
  const spent = trees.talentLevel.reduce((sum, { id, level, consume }) => {
    return sum + (level < (player.talents[id] ?? 0) ? (consume?.[1] ?? 0) : 0);
  }, 0);
  // Emptied after the sum, which still needs the levels.
  player.talents = {};
  return spent > 0 ? give(player, TALENT_DROP, spent) : [];
}

export default {
  begin(player) {
    player.talents ??= {};
  },
  login: player => ({ talentData: JSON.stringify(recordOf(player)) }),
  attributes({ talents = {} }) {
    return sumOf(
      Object.entries(talents).flatMap(([id, level]) => trees.findTalant(Number(id), level)?.attr ?? []),
    );
  },
  buffs({ talents = {} }) {
    return Object.entries(talents).flatMap(([id, level]) => {
      const skill = trees.findTalant(Number(id), level)?.skill;
      // An `effect` of [12, 5, 6] becomes buff 12 with the values 5 and 6. A talent whose skill is
      // not found, or has no effect, gives no buff.
      const [buffId, ...values] = tables.skillRef?.find(({ Id }) => Id === skill)?.effect ?? [];
      return buffId ? [[buffId, ...values] as const] : [];
    });
  },
  needs: Functions.TALENTS,
  services: [
    serve('connector.roleHandler.onTalentInfo', recordOf),
    serve('connector.roleHandler.onTalantAllot', (player, { iTalentType, iTalentPos }) => {
      const row = trees.findTalantId(iTalentType, iTalentPos) ?? refuse('no such talent');
      const types = careerRow(player.info.roleType).openTalentType;
      if (!types.includes(iTalentType)) refuse('of another career');
      if (!trees.isSeatOpen(row, learntBy(player))) refuse('closed');
      const level = player.talents[row.id] ?? 0;
      // Priced by the level he has now, so a new talent pays for row 0. When there is no price,
      // `refuse` runs before `pay` is called and nothing is taken.
      pay(player, trees.findTalant(row.id, level)?.consume ?? refuse('the highest level'));
      player.talents[row.id] = level + 1;
      return { iTalentType, iTalentPos, iLv: level + 1, iCostCount: pointsOf(player) };
    }),
    serve('connector.roleHandler.onTalantReset', player => {
      if (pointsOf(player) === 0) refuse('nothing learnt');
      const items = forgetTalents(player);
      // Read after the talents are gone, so the answer lists none and counts 0 points.
      return { ...recordOf(player), items };
    }),
  ],
} satisfies Feature;
