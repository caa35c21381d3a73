/*
 * Lets players wear, level, refine, enhance and unlock halos, and passes the resulting attributes,
 * buffs and looks on to the rest of the server. Everything is kept in player.halo, which begin
 * creates before anything else reads it. A handler checks ownership or level, then pays, then
 * writes the new state, so a refused request changes nothing. Prices and limits come from one
 * shared SysHalo over the tables. Townsfolk get a halo that fits their level without paying.
 */
import { LINES, type Line, SysHalo } from '#features/halos/sys-halo';
import {
  buffsInUse,
  enhance,
  enhanceableBy,
  haloAttributes,
  lineLevel,
  ownsLook,
  refinedTotal,
  starsOf,
  withEntry,
} from '#features/halos/values';
import type { ItemChange } from '#messages/records/item-change';
import type { HaloRecord } from '#messages/records/mount';
import { type Feature, refuse, serve } from '#server/feature';
import { type Cost, giveAll, held, pay } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { isTownsman } from '#server/people/townsfolk';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import type { Random } from '#server/random';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { HALO_STONE } from '#state/public-def/materials';
import { pairsOf } from '#state/utils/attr-record';

declare module '#server/players' {
  interface Player {
    /**
     * Not optional, since begin fills it for each player who has none.
     */
    halo: HaloRecord;
  }
}

const sys = new SysHalo(tables);
const { HaloRefining, HaloEnhancement, strengtheningExperience } = sys.haloParameter;

/** Level from which townsfolk have halos. */
const FIRST_LEVEL = openingLevel(Functions.HALOS);

/** Townsfolk are about as far as players of their level. */
function grow(player: Player): void {
  const level = player.info.level ?? 1;
  if (level < FIRST_LEVEL) return;
  // Two halo levels for each level above the first: five levels above it give 1 + 2 * 5 = 11, up
  // to the highest.
  const n_lv = Math.min(sys.getMaxNormalLv(), 1 + 2 * (level - FIRST_LEVEL));
  wear(player, sys.getNormalInfoByLv(n_lv)!.appearanceId);
  Object.assign(player.halo, { n_lv });
  // The id picks the look, so the same person gets the same one while the list stays as it is. An
  // empty list gives undefined, which the next line catches.
  const look = sys.getAdvancedHaloList()[player.id % sys.getAdvancedHaloList().length];
  if (level < 2 * FIRST_LEVEL || !look) return;
  Object.assign(player.halo, { adv_info: [{ id: look.id, iLv: 2 }], use_id_skill: look.id });
  // Replaces the look of the normal level that was put on above.
  wear(player, look.id);
}

/** Others see it too. 0 takes it off. */
function wear(player: Player, id: number): { id: number } {
  // The worn id is kept twice, here and in gearLooks, and both must change together. Ownership is
  // not checked here, so callers do that first.
  player.halo.use_m_id = id;
  player.gearLooks = { ...player.gearLooks, [SkinType.mount]: id };
  return { id };
}

/** Spends stones up to the next level at most. */
function upgrade(player: Player, most: number) {
  const { n_lv = 1, n_exp = 0 } = player.halo;
  if (n_lv >= sys.getMaxNormalLv()) refuse('the highest level');
  const { exp: need } = sys.getNormalInfoByLv(n_lv)!;
  // With 3 of 5 gathered and 1000 stones offered, only 2 are paid. The lower bound of 1 makes a
  // request without stones fail at the payment instead of passing for nothing.
  const costList = pay(player, [HALO_STONE, Math.max(1, Math.min(most, need - n_exp))]);
  // Amounts of spent items are negative, so subtracting them adds: 3 - (-2) = 5.
  const exp = n_exp - (costList[0]?.amount ?? 0);
  const hasRisen = exp >= need;
  Object.assign(player.halo, hasRisen ? { n_lv: n_lv + 1, n_exp: 0 } : { n_exp: exp });
  return { iLv: player.halo.n_lv, iExp: player.halo.n_exp, costList };
}

/** One attempt; the line that has risen, if it went well. */
function refine(player: Player, random: Random): { costList: ItemChange[]; risen: Line | undefined } {
  const { halo } = player;
  // Lines at their highest level drop out, so a success is never wasted on one.
  const lines = LINES.filter(line => lineLevel(halo, line) < sys.getRefineAttrMaxLevel());
  if (lines.length === 0) refuse('the highest level');
  // Chance and price follow the sum of all lines, so they can change after each success.
  const { successRate, consumeNum } = sys.getRefineTotalLevelCfg(refinedTotal(halo))!;
  // Paid before the draw: a failed attempt costs as much as a good one.
  const costList = pay(player, [HaloRefining, consumeNum]);
  // Each line that can still rise has the same chance.
  const risen = random.hits(successRate) ? lines[random.below(lines.length)] : undefined;
  if (risen) halo[`lh_${risen}_lv`] = lineLevel(halo, risen) + 1;
  return { costList, risen };
}

/** A halo gets experience, which may raise its enhancement. */
export function strengthen({ halo }: Player, id: number, gain: number) {
  const { iLv = 0, iExp = 0 } = halo.enhanced_info?.find(each => each.id === id) ?? {};
  // Old and new experience go in together, and what is left after the levels gained comes back as
  // exp.
  const { level, exp } = enhance(iLv, iExp + gain, sys);
  halo.enhanced_info = withEntry(halo.enhanced_info, { id, iLv: level, iExp: exp });
  return { id, iLv: level, iExp: exp };
}

/** A look gets its next star, which is the first one of a locked look. */
function raise(player: Player, id: number, price: Cost | undefined) {
  const { halo } = player;
  const stars = starsOf(halo, id);
  // A missing price means that the table has no further star to sell.
  if (!price || stars >= sys.getAdvanceMaxLevel(id)) refuse('the highest star');
  const costList = pay(player, price);
  // Read with the old number of stars, so the gift for unlocking stands in the row for 0.
  const gift = sys.getAdvanceCfgByLv(id, stars)?.lvGift;
  halo.adv_info = withEntry(halo.adv_info, { id, iLv: stars + 1 });
  return { id, iLv: stars + 1, costList, reward: gift ? giveAll(player, [gift]) : [] };
}

export default {
  begin(player) {
    player.halo ??= { n_lv: 1 };
    // A townsman who already wears something is left alone, so what he has is not reset at each
    // begin.
    if (isTownsman(player) && !player.halo.use_m_id) grow(player);
  },
  login: ({ halo }) => ({ mountData: JSON.stringify(halo) }),
  attributes(player) {
    // While halos are closed to him they add nothing, whatever the record holds.
    const totals = isOpenTo(player, Functions.HALOS) ? haloAttributes(player.halo, sys) : [];
    return Object.fromEntries(pairsOf(totals));
  },
  buffs: ({ halo }) => buffsInUse(halo, sys).map(id => [id] as const),
  shown({ halo: { n_lv, adv_info, use_id_skill, skill_lv } }) {
    return { mount: { n_lv, adv_info, use_id_skill, skill_lv } };
  },
  needs: Functions.HALOS,
  otherNeeds: {
    'connector.mountHandler.onMountEnhancement': Functions.ENHANCEMENT,
  },
  services: [
    serve('connector.mountHandler.onMountInfo', ({ halo }) => halo),
    serve('connector.mountHandler.onMountWear', (player, { id }) => {
      if (!ownsLook(player.halo, id, sys)) refuse('no such halo');
      return wear(player, id);
    }),
    serve('connector.mountHandler.onMountDisboard', player => wear(player, 0)),
    serve('connector.mountHandler.onUpgradeOne', player => upgrade(player, 1)),
    serve('connector.mountHandler.onUpgradeAll', player => upgrade(player, held(player, HALO_STONE))),
    serve('connector.mountHandler.onMountRefine', (player, _, { random }) => {
      const { costList, risen } = refine(player, random);
      return risen
        ? { iSuccess: 1, iPos: risen, iLv: lineLevel(player.halo, risen), costList }
        : { iSuccess: 0, costList };
    }),
    serve('connector.mountHandler.onMountRefineAll', (player, _, { random }) => {
      const costList: ItemChange[] = [];
      const info: { iPos: number; iLv: number }[] = [];
      // The first attempt runs unchecked, so that refine itself refuses if nothing can be done.
      // Later ones need canRefine, as a refusal then would end the request without a reply on the
      // earlier attempts.
      do {
        const attempt = refine(player, random);
        costList.push(...attempt.costList);
        if (attempt.risen) info.push({ iPos: attempt.risen, iLv: lineLevel(player.halo, attempt.risen) });
      } while (canRefine(player));
      return { costList, info };
    }),
    serve('connector.mountHandler.onMountEnhancement', (player, { id, num }) => {
      if (!ownsLook(player.halo, id, sys)) refuse('no such halo');
      const { iLv = 0, iExp = 0 } = player.halo.enhanced_info?.find(each => each.id === id) ?? {};
      if (num < 1 || iLv >= sys.getMaxHaloStrengthenLv()) refuse('nothing to enhance');
      // What the highest level has no use for stays in the bag.
      const used = Math.min(num, Math.ceil(enhanceableBy(iLv, iExp, sys) / strengtheningExperience));
      // If 25 experience are missing and an item gives 10, three are paid, even if num is 1000.
      const costList = pay(player, [HaloEnhancement, used]);
      return { ...strengthen(player, id, used * strengtheningExperience), costList };
    }),
    serve('connector.mountHandler.onMountUnlock', (player, { id }) => {
      // A halo without an unlock item cannot be unlocked this way and counts as unknown.
      const item = sys.getHaloAppearanceById(id)?.unlockItem ?? refuse('no such halo');
      if (starsOf(player.halo, id) > 0) refuse('unlocked already');
      return raise(player, id, [item, 1]);
    }),
    serve('connector.mountHandler.onUpgradeAdvMount', (player, { id }) => {
      const stars = starsOf(player.halo, id);
      if (stars === 0) refuse('still locked');
      // At the highest star there may be no row and so no price, which raise refuses.
      return raise(player, id, sys.getAdvanceCfgByLv(id, stars)?.consumeItem);
    }),
    serve('connector.mountHandler.onSetMountSkill', (player, { id }) => {
      if (starsOf(player.halo, id) === 0) refuse('still locked');
      // The skill is chosen apart from the look, so he can wear one halo and use the skill of
      // another.
      player.halo.use_id_skill = id;
      return { id };
    }),
    serve('connector.mountHandler.onSkillLevelUp', player => {
      const { skill_lv = 0 } = player.halo;
      // The row of the present level holds the price of the next one.
      const price = sys.getSpskillCfg(skill_lv)?.consumeItem ?? refuse('the highest level');
      const costList = pay(player, price);
      player.halo.skill_lv = skill_lv + 1;
      return { skill_lv: skill_lv + 1, costList };
    }),
  ],
} satisfies Feature;

/**
 * Must agree with the refusals in refine. With three lines of at most 10 the sum reaches 30 only
 * when every line is full, which is when refine has no line left.
 */
function canRefine(player: Player): boolean {
  const { halo } = player;
  const total = refinedTotal(halo);
  const cost = sys.getRefineTotalLevelCfg(total)?.consumeNum ?? 0;
  return total < LINES.length * sys.getRefineAttrMaxLevel() && held(player, HaloRefining) >= cost;
}
