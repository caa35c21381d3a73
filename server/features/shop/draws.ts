/*
 * Sells draws of skills and pets for tickets, for a currency that replaces missing tickets, or for
 * watched ads. A request is paid for or counted as an ad first, then `drawPrizes` gives the prizes
 * and `learn` adds the draws as experience. Both work on the level kept in the player's info, so
 * prizes have to be drawn before learning: a request is drawn at the level that it began with. The
 * `draws` table holds all that differs between the two types.
 */
import type { ProbabilityRow } from '#features/shop/rows';
import type { ItemChange } from '#messages/records/item-change';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { type Cost, giveAll, held, pay, tellSpent } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';

const { ItemIdExtractSkill, ItemIdExtractPet, ItemIdSkillPiece_7 } = ItemIdStatic;
type Counts = Readonly<Record<number, number>>;

const config = tables.extractRef;
const MOST_DRAWS = 35;
const FIRST_DRAWS = 15;

/**
 * Keyed by the `type` of the request. The keys in `costs` are the only numbers of draws that
 * tickets can buy. `as const` keeps `level` and `experience` as exact names, so they can index the
 * player's info. The prize functions can be named here before their place in the file because
 * function declarations are hoisted.
 */
const draws = {
  1: {
    ticket: ItemIdExtractSkill,
    costs: { 15: config.extractSkillCost15, 35: config.extractSkillCost35 } as Counts,
    ads: CycleOperType.Day0_extractSkillAd,
    mostAds: config.extractSkillVideo,
    level: 'extractSkillLv',
    experience: 'extractSkillExp',
    prizes: skillsByQuality,
  },
  2: {
    ticket: ItemIdExtractPet,
    costs: { 15: config.extractCompanionCost15, 35: config.extractCompanionCost35 } as Counts,
    ads: CycleOperType.Day0_extractCompanionAd,
    mostAds: config.extractCompanionVideo,
    level: 'extractCompanionLv',
    experience: 'extractCompanionExp',
    prizes: petsByQuality,
  },
} as const;

type Draw = (typeof draws)[1 | 2];

/** As many pieces as make a skill. */
const PIECES = 10;

/** Those of the player's career. Of the best, each branch has its own: before he has chosen one, he wins pieces for any. */
function skillsByQuality({ info }: Player, quality: number): Cost[] {
  const careers = tables.roleRef.find(({ id }) => id === (info.roleType ?? 1))?.areaCareerSkill ?? [];
  // An item fits if a skill that it belongs to has a role among the player's careers.
  const isFitting = (item: number) =>
    tables.skillRef?.some(skill => skill.item === item && careers.includes(skill.roleId ?? 0));
  const items = tables.itemRef.filter(row => row.type === ItemType.ItemTypeSkill && row.quality === quality);
  const own = items.filter(({ id }) => isFitting(id)).map(({ id }): Cost => [id, 1]);
  // Applies to any quality without a fitting skill, so the list is never empty and a pick from it
  // always finds something.
  return own.length > 0 ? own : [[ItemIdSkillPiece_7, PIECES]];
}

/**
 * Pets do not depend on the player; he is a parameter only so that both prize functions have the
 * same shape.
 */
function petsByQuality(_player: Player, quality: number): Cost[] {
  return tables.companionStarRef.filter(row => row.quality === quality).map(({ id }) => [id, 1]);
}

const levelRow = (type: number, level: number): ProbabilityRow =>
  tables.extractProbabilityRef.find(row => row.type === type && row.level === level) ??
  refuse('no such draw');

/** One entry for each prize, in the order of the draw. Each tells how many there are after it. */
function drawPrizes(player: Player, type: 1 | 2, times: number, { random }: Context): ItemChange[] {
  const { prizes, level } = draws[type];
  const { weight } = levelRow(type, player.info[level] ?? 1);
  // Weights are listed by quality from 1 up, so the third one belongs to quality 3. The candidates
  // are gathered once for all draws of the request.
  const tiers = weight.map((chance, i) => ({ chance, items: prizes(player, i + 1) }));
  return Array.from({ length: times }, () => {
    const { items } = random.weighted(tiers, ({ chance }) => chance) ?? refuse('nothing to draw');
    return giveAll(player, [random.pick(items)!]);
  }).flat();
}

/** Each draw is experience for the next level, whose draws are better. */
function learn({ info }: Player, type: 1 | 2, times: number, context: Context) {
  // Only draws of pets count for this task.
  if (type === 2) context.count(TaskConditionType.total_extractCompanionNew, times);
  const { level, experience } = draws[type];
  let newLevel = info[level] ?? 1;
  let newExp = (info[experience] ?? 0) + times;
  const hasNext = () =>
    tables.extractProbabilityRef.some(row => row.type === type && row.level === newLevel + 1);
  // Experience beyond a level is carried on, and one request can bring several levels. If levels
  // need 20 and then 30, 10 + 35 = 45 leaves 25 at the next level, where it stops. At the last
  // level there is no next row, so experience just adds up.
  while (hasNext() && newExp >= levelRow(type, newLevel).extractLevelupTimes) {
    newExp -= levelRow(type, newLevel).extractLevelupTimes;
    newLevel++;
  }
  info[level] = newLevel;
  info[experience] = newExp;
  return { newLevel, newExp };
}

/** Tickets, and with `autoBuy` what the missing ones cost. */
function ticketCosts(player: Player, { ticket, costs }: Draw, times: number, autoBuy: number): Cost[] {
  const needed = costs[times] ?? refuse('no such draw');
  // Held tickets go first and only the rest is bought: with 35 needed and 20 held, 15 are paid for
  // at the price of one.
  const tickets = Math.min(needed, held(player, ticket));
  if (tickets === needed) return [[ticket, needed]];
  const price = tables.ItemPriceRef.find(({ itemId }) => itemId === ticket);
  if (autoBuy !== 1 || !price) refuse('too few tickets');
  const costsOfRest: Cost = [price.costItemId, (needed - tickets) * price.price[0]![1]];
  // Leaves out the ticket entry when none are held, so that no cost of zero is paid.
  return tickets > 0 ? [[ticket, tickets], costsOfRest] : [costsOfRest];
}

/** Draws of skills and pets in the shop, for tickets and for ads. */
export default {
  begin({ info }) {
    info.extractSkillLv ??= 1;
    info.extractCompanionLv ??= 1;
  },
  services: [
    serve('connector.shopHandler.extract', (player, { type, times, autoBuy, isAd }, context) => {
      if (type !== 1 && type !== 2) refuse('no such draw');
      const draw = draws[type];
      if (isAd !== 1) {
        // Has to be counted before `pay` takes the tickets away. An unknown number of draws gives
        // 0 here and is refused in `ticketCosts`, before anything is paid.
        const missing = Math.max(0, (draw.costs[times] ?? 0) - held(player, draw.ticket));
        const consumeItems = pay(player, ...ticketCosts(player, draw, times, autoBuy));
        // Those that were bought on the way have been used up too.
        tellSpent(player, draw.ticket, missing);
        const rewards = drawPrizes(player, type, times, context);
        return { consumeItems, rewards, ...learn(player, type, times, context) };
      }
      // Two counters are at work: this one limits the ads of a day, while `adDraws` is not limited
      // here and makes later ads worth more.
      const watched = player.cycles[draw.ads] ?? 0;
      if (watched >= draw.mostAds) refuse('no more ads today');
      player.cycles[draw.ads] = watched + 1;
      const { adDraws } = player.purchases;
      // The first ad brings 15 draws, the second 16, and from the 21st on it stays at 35. The
      // count is read before this ad is added to it.
      const won = Math.min(FIRST_DRAWS + (adDraws[type] ?? 0), MOST_DRAWS);
      adDraws[type] = (adDraws[type] ?? 0) + 1;
      const rewards = drawPrizes(player, type, won, context);
      return { rewards, ...learn(player, type, won, context) };
    }),
  ],
} satisfies Feature;
