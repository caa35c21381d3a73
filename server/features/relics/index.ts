/*
 * Runs the relics of a player: drawing them, unlocking them, raising their stars and the levels of
 * their slots, and choosing which are worn. Draws give items, and a relic becomes the player's own
 * only when he unlocks it with such an item; further ones pay for its stars. All of it is kept in
 * player.relics, which begin must have filled before the requests can work. Attributes, buffs and
 * what others are shown are worked out from the active plan each time.
 */
import { relicItemOf } from '#features/relics/items';
import { DrawKind, EPIC, RelicPool } from '#features/relics/rows';
import { SysRelique } from '#features/relics/sys-relique';
import {
  masterAttributes,
  type Relics,
  SLOTS,
  slotAttributes,
  starAttributes,
  talentAttributes,
  talentBuffs,
} from '#features/relics/values';
import type { ItemChange } from '#messages/records/item-change';
import { sumOf } from '#server/attributes';
import { type Context, type Feature, numbersIn, refuse, serve } from '#server/feature';
import { type Cost, giveAll, held, pay } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { isTownsman } from '#server/people/townsfolk';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { privilege } from '#server/privilege-cards';
import { tables } from '#server/tables';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_EFFECT } from '#state/public-def/recharge';

declare module '#server/players' {
  interface Player {
    relics: {
      /** By slot; a closed one has none. */
      levels: Record<number, number>;
      /** By relic. */
      stars: Record<number, number>;
      /** Relics by slot, 0 for none. */
      plans: number[][];
      /**
       * By plan; one that has not been named has no entry.
       */
      names: Record<number, string>;
      /** The active one. */
      plan: number;
      /** Draws since the last epic relic. */
      unlucky: number;
      /**
       * Points that draws bring and that scoreGet spends.
       */
      score: number;
    };
  }
}

const sys = new SysRelique(tables);
const settings = sys.reliqueCfgRef;

const PLANS = 5;
const NAME_LENGTH = 6;

/**
 * Position i of worn belongs to slot i + 1, as in each plan.
 */
const relicsOf = ({ relics: { levels, stars, plans, plan } }: Player): Relics => ({
  levels,
  stars,
  worn: plans[plan] ?? [],
});

const planOf = ({ relics }: Player, id: number): number =>
  id < relics.plans.length ? id : refuse('no such plan');

/** Slots open with the first relic of their type. */
function own({ relics }: Player, id: number): void {
  // Sets the stars back to 1, so callers must leave out relics that he already has. The slot keeps
  // its level if it is open.
  relics.stars[id] = 1;
  relics.levels[sys.getReliqueCfg(id)!.type] ??= 1;
}

// Draws

/** A relic of some quality; of the pool, or one that is certain to be epic at least. */
function drawOne(pool: RelicPool, least: number, { random }: Context): Cost {
  // Dropping the lower qualities leaves the others their weights relative to each other. The
  // quality is drawn first, then a relic of that quality.
  const odds = sys.getLuckyProbList(pool).list.filter(({ quality }) => quality >= least);
  const { quality } = random.weighted(odds, ({ weight }) => weight)!;
  return [relicItemOf(random.pick(sys.getReliqueListByQuality(quality))!.id), 1];
}

function drawNext({ relics }: Player, context: Context): Cost {
  // The draw counts itself before the comparison: with a protectNum of 50 and 49 draws without an
  // epic relic, the 50th is certain.
  const isCertain = ++relics.unlucky >= settings.protectNum;
  const prize = drawOne(RelicPool.draw, isCertain ? EPIC : 0, context);
  const row = sys.getReliqueCfg(sys.getReliqueIdByItem(prize[0]));
  // An epic relic won by luck starts the count afresh too.
  if (row!.quality >= EPIC) relics.unlucky = 0;
  return prize;
}

const HUNDRED = 100;

/** Takes what the draw costs, and says how many relics it brings. */
function payFor(player: Player, kind: number): { times: number; consumeItems: ItemChange[] } {
  const [one] = settings.drawConsume;
  const [five] = settings.moreDrawConsume;
  const { cycles } = player;
  switch (kind) {
    case DrawKind.one:
      return { times: 1, consumeItems: pay(player, one!) };
    case DrawKind.five:
      return { times: 5, consumeItems: pay(player, five!) };
    case DrawKind.hundred:
      // Costs one of the item for each draw, whatever the price of five draws is.
      if (held(player, five![0]) < HUNDRED) refuse('too few for a hundred draws');
      return { times: HUNDRED, consumeItems: pay(player, [five![0], HUNDRED]) };
    // Free, but counted: with a drawAd of 2, the third try of the day is refused.
    case DrawKind.ad: {
      const watched = cycles[CycleOperType.Day0_relique_ad] ?? 0;
      if (watched >= settings.drawAd) refuse('no more ads today');
      cycles[CycleOperType.Day0_relique_ad] = watched + 1;
      return { times: 1, consumeItems: [] };
    }
    default:
      return refuse('no such draw');
  }
}

const FIRST_LEVEL = openingLevel(Functions.RELICS);

/** Townsfolk have relics as somebody of their level has found them. */
function equip(player: Player): void {
  if (!isOpenTo(player, Functions.RELICS)) return;
  const { id, info, relics } = player;
  const grown = (info.level ?? 1) - FIRST_LEVEL;
  // Three slots at first and one more for every 10 levels: 25 levels on, it is 3 + 2 = 5. The
  // slice ends with the last slot there is.
  for (const slot of SLOTS.slice(0, 3 + Math.floor(grown / 10))) {
    const fitting = sys.getReliqueListByType(slot);
    // Depends on the id alone, so neighbours differ but each keeps to his choice: id 17 with 5
    // fitting relics gives 17 % 5, the one at index 2.
    const relic = fitting[id % fitting.length]!.id;
    // 25 levels on, this makes 1 + 3 = 4 stars, and the slot below gets level 26.
    relics.stars[relic] = 1 + Math.floor(grown / 8);
    relics.levels[slot] = 1 + grown;
    relics.plans[0]![slot - 1] = relic;
  }
}

/** Relics: draws, the slots and their levels, stars and plans. */
export default {
  begin(player) {
    // Relics that are there already stay untouched, so townsfolk are equipped once.
    if (player.relics) return;
    // The callback makes a separate array for each plan; a shared one would let a change to one
    // plan show in all.
    const plans = Array.from({ length: PLANS }, () => SLOTS.map(() => 0));
    // Has to be in place before equip, which writes into it.
    player.relics = { levels: {}, stars: {}, plans, names: {}, plan: 0, unlucky: 0, score: 0 };
    if (isTownsman(player)) equip(player);
  },
  login: ({ relics: { levels, stars, plans, names, plan, unlucky, score } }) => ({
    reliqueInfo: {
      idLvs: levels,
      idStars: stars,
      allGroup: JSON.stringify({ ...plans }),
      allGroupName: names,
      setGroupId: plan,
      minCount: unlucky,
      score,
    },
  }),
  attributes(player) {
    if (!player.relics) return {};
    const relics = relicsOf(player);
    const sources = [slotAttributes, starAttributes, masterAttributes, talentAttributes];
    return sumOf(sources.flatMap(source => source(relics, sys)));
  },
  buffs: player => (player.relics ? talentBuffs(relicsOf(player), sys) : []),
  shown(player) {
    const { levels, stars, worn } = relicsOf(player);
    // Empty slots are dropped only after numbering, so that type remains the slot: worn [0, 7]
    // gives a single entry of type 2.
    const entries = worn.map((id, i) => ({ id, type: i + 1, value: levels[i + 1], valueEx: stars[id] }));
    return { reliques: entries.filter(({ id }) => id > 0) };
  },
  needs: Functions.RELICS,
  // Relics can be won before their screen opens, and are the player's at once.
  otherNeeds: { 'connector.reliqueHandler.reliqueUnlock': null },
  services: [
    serve('connector.reliqueHandler.reliqueGet', (player, { type }, context) => {
      const { relics } = player;
      const { times, consumeItems } = payFor(player, type);
      // Drawn one by one, so that the count towards a certain epic relic runs on, and may start
      // afresh, within a single request.
      const won = Array.from({ length: times }, () => drawNext(player, context));
      relics.score += times * settings.drawScore;
      // An entry for each relic, each with the amount after it.
      const rewards = won.flatMap(prize => giveAll(player, [prize]));
      return { consumeItems, rewards, minCount: relics.unlucky, score: relics.score };
    }),
    serve('connector.reliqueHandler.scoreGet', (player, _, context) => {
      const { relics } = player;
      if (!privilege(player, PRIVILEGE_EFFECT.RELIQUE)) refuse('no card for draws with points');
      if (relics.score < settings.expend) refuse('too few points');
      relics.score -= settings.expend;
      // Comes from the pool for points and does not touch the count of unlucky draws.
      return { rewards: giveAll(player, [drawOne(RelicPool.score, 0, context)]), score: relics.score };
    }),
    serve('connector.reliqueHandler.reliqueUnlock', (player, { idList }) => {
      const isNew = (id: number) => sys.getReliqueCfg(id) && !player.relics.stars[id];
      // An id given twice would otherwise be paid for twice and bring one relic.
      const ids = [...new Set(numbersIn(idList))].filter(isNew);
      const consumeItems = ids.length > 0 ? pay(player, ...ids.map((id): Cost => [relicItemOf(id), 1])) : [];
      for (const id of ids) own(player, id);
      return { consumeItems };
    }),
    serve('connector.reliqueHandler.reliqueStarUp', (player, { id }) => {
      // An unlocked relic has at least 1 star, so a missing entry means that it is not his.
      const star = player.relics.stars[id] ?? refuse('not his relic');
      if (star >= sys.getMaxReliqueStarById(id)) refuse('the highest star');
      // The row of the present star holds the price of the next, paid in items of the same relic.
      const consumeItems = pay(player, [relicItemOf(id), sys.getReliqueStarCfg(id, star)!.consume]);
      player.relics.stars[id] = star + 1;
      return { consumeItems };
    }),
    serve('connector.reliqueHandler.reliquePosLvUp', (player, { pos, upLv }) => {
      // A slot has a level from its first relic on.
      const level = player.relics.levels[pos] ?? refuse('the slot is closed');
      if (upLv !== 1 || level >= sys.getMaxStrengthLvByType(pos)) refuse('no such level');
      // Here too the row of the present level holds the price of the next.
      const consumeItems = pay(player, sys.getReliqueStrengthCfg(pos, level)!.consume);
      player.relics.levels[pos] = level + 1;
      return { consumeItems, newLv: level + 1 };
    }),
    serve('connector.reliqueHandler.reliqueGroupSet', (player, { groupId, idList }) => {
      const plan = planOf(player, groupId);
      const worn = numbersIn(idList);
      // A relic has one type and so fits one position, which keeps it from being worn twice in a
      // plan. 0 leaves a slot empty.
      const fits = (id: number, i: number) =>
        id === 0 || (player.relics.stars[id] && sys.getReliqueCfg(id)?.type === i + 1);
      if (worn.length !== SLOTS.length || !worn.every(fits)) refuse('not his relics, or in the wrong slots');
      player.relics.plans[plan] = worn;
      return {};
    }),
    serve('connector.reliqueHandler.reliqueChangeGroupId', (player, { groupId }) => {
      // Only the number changes; relicsOf then reads the worn relics from the other plan.
      player.relics.plan = planOf(player, groupId);
      return {};
    }),
    serve('connector.reliqueHandler.reliqueSetGroupName', (player, { groupId, sName }) => {
      const plan = planOf(player, groupId);
      // Length counts UTF-16 units, so a character outside the basic plane, such as most emoji,
      // takes two of the six.
      if (sName === '' || sName.length > NAME_LENGTH) refuse('no such name');
      player.relics.names[plan] = sName;
      return {};
    }),
    serve('connector.reliqueHandler.reliqueGetAllGroup', ({ relics: { plans } }) => ({
      allGroup: JSON.stringify({ ...plans }),
    })),
  ],
} satisfies Feature;
