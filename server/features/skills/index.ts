/*
 * Runs a player's skills: learning, levels, stars, line-ups, rewards for sets and the making of
 * new skills out of spare copies. All of it works on player.skills, which begin sets up and, for
 * townsfolk, train fills. Next to levels and stars the record keeps what was really spent, in paid
 * and given, because levels can pass from one skill to another and a reset must return what went
 * in. Services check first, then pay, then write. login and getInfo send the whole state through
 * infoOf, the others the entries that they changed.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { SkillGrowth } from '#features/skills/skill-growth';
import type { SkillInfo } from '#messages/records/skill';
import { sumOf } from '#server/attributes';
import { careerRow, FIRST_CAREER, familyOf } from '#server/careers';
import { type Feature, numbersIn, refuse, serve } from '#server/feature';
import { type Cost, giveAll, held, itemRow, pay } from '#server/items';
import { LINE_UPS, nameOfLineUp } from '#server/line-ups';
import { isOpenTo } from '#server/open-functions';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import type { Random } from '#server/random';
import { tables } from '#server/tables';
import { reachedBy } from '#server/tasks';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { pairsOf } from '#state/utils/attr-record';
import { usableItem } from './pieces';

/**
 * A skill is owned when levels has an entry for it; learn sets level and star together.
 */
interface Skills {
  /** By skill id. */
  levels: Record<number, number>;
  stars: Record<number, number>;
  /** By group, the skill in each slot, 0 for none. */
  groups: Record<number, number[]>;
  /**
   * The group in use, whose slots replace changes.
   */
  group: number;
  names: Record<number, string>;
  /** Pieces of other skills that stars have cost, by skill and item: a reset gives them back. */
  given?: Record<number, Record<number, number>>;
  /** What the levels of skills have cost that took over those of others; all others have paid their own prices. */
  paid?: Record<number, number>;
  /** By recommended set, how many of its skills have been rewarded. */
  collected?: Record<number, number>;
}

declare module '#server/players' {
  interface Player {
    skills: Skills;
  }
}

const { ItemIdGold, ItemIdSkillLvExp } = ItemIdStatic;
const config = tables.skillConfigRef;
const growth = new SkillGrowth(tables);

/** Those of his career that a new player can do already. */
const FIRST_SKILLS = 3;

const rowOf = (id: number) => growth.findById(id) ?? refuse('no such skill');
/** What makes the skill. */
const piecesOf = (id: number): Cost => itemRow(rowOf(id).item ?? 0)?.sell ?? refuse('no pieces make it');
/**
 * The price of going from this level to the next one. A level without a row costs nothing.
 */
const costOf = (id: number, level: number) => growth.findByIdSkilllV(id, level)?.consume ?? 0;

function levelOf({ skills }: Player, id: number): number {
  return skills.levels[id] ?? refuse('not owned');
}

function learn({ skills }: Player, id: number): void {
  // Back at level 1 a skill pays its own prices again. An entry left here would make a later reset
  // return experience that has been returned before.
  delete skills.paid?.[id];
  skills.levels[id] = 1;
  skills.stars[id] = rowOf(id).star ?? 1;
}

/** The weakest first. */
function skillsOf({ info }: Player): SkillRow[] {
  const careers = tables.roleRef.find(({ id }) => id === (info.roleType ?? 1))?.areaCareerSkill ?? [];
  return growth.skilllist.filter(({ type, roleId = 0 }) => type === 1 && careers.includes(roleId));
}

/** The item of the next skill that the player can learn; none once he has them all. */
export function nextSkill(player: Player): Cost[] {
  // An item that is still in the bag counts as having the skill, so the same one is not offered
  // twice in a row.
  const isMissing = ({ Id, item = 0 }: SkillRow) => !player.skills.levels[Id] && held(player, item) === 0;
  const next = skillsOf(player).find(isMissing);
  return next?.item ? [[next.item, 1]] : [];
}

/** What a level has cost since the first one. */
function spentOn(id: number, level: number): number {
  let spent = 0;
  // Stops one step short of the level: level 3 has cost steps 1 and 2.
  for (let step = 1; step < level; step++) spent += costOf(id, step);
  return spent;
}

/** What a reset gives back. */
const paidFor = ({ skills }: Player, id: number): number =>
  skills.paid?.[id] ?? spentOn(id, skills.levels[id] ?? 1);

/** By one level each, or none at all. */
function raise(player: Player, ids: readonly number[]) {
  // Prices are taken from the levels before the call. A skill at level 3 named twice would pay for
  // step 3 twice and rise by two.
  if (new Set(ids).size < ids.length) refuse('twice the same skill');
  const costs = ids.map((id): Cost => {
    const level = levelOf(player, id);
    if (growth.getMaxSkillLv(id, level, player.skills.stars[id] ?? 1)) refuse('as high as its star allows');
    return [ItemIdSkillLvExp, costOf(id, level)];
  });
  // One payment covers the whole list, after the last check and before the first level changes.
  // This is what makes the call all or nothing.
  const consumeItems = pay(player, ...costs);
  const { levels, paid } = player.skills;
  for (const id of ids) {
    // Compared with undefined because 0 is a real entry, left by replace. The price must be added
    // before the level goes up, or it would be that of the following step.
    if (paid?.[id] !== undefined) paid[id] += costOf(id, levels[id]!);
    levels[id]!++;
  }
  return { levels: Object.fromEntries(ids.map(id => [id, levelOf(player, id)])), consumeItems };
}

/** Groups count from 0. */
function checkGroup(groupId: number): void {
  // The highest group is LINE_UPS - 1.
  if (groupId >= LINE_UPS) refuse('no such group');
}

function setGroup(player: Player, groupId: number, slots: number[]) {
  checkGroup(groupId);
  const deployed = slots.filter(id => id > 0);
  const passed = reachedBy(player, TaskConditionType.value_stagePass);
  // A slot that the config does not have gives NaN, and no comparison with NaN holds. Thanks to
  // the negation such a slot is closed rather than open.
  const isClosed = slots.some((id, i) => id > 0 && !((config.slots[i]?.[0] ?? Number.NaN) <= passed));
  if (slots.length > config.slots.length || isClosed) refuse('the slot is closed');
  // Zeros are left out before, so [7, 0, 0] passes while [7, 7] is refused.
  if (new Set(deployed).size < deployed.length) refuse('twice the same skill');
  for (const id of deployed) levelOf(player, id);
  const own = skillsOf(player).map(({ Id }) => Id);
  // Owning a skill is not enough: after a change of career the old ones may still be in levels,
  // but they cannot be deployed.
  if (!deployed.every(id => own.includes(id))) refuse('a skill of another career');
  // The last step, so that a refusal above leaves the stored group as it was.
  player.skills.groups[groupId] = slots;
  return {};
}

function isPiece(itemId: number, quality: number): boolean {
  const row = itemRow(itemId);
  return row?.type === ItemType.ItemTypeSkillPiece && row.quality === quality;
}

/** Pieces that pay for a star: those of other skills, or ones that stand for them. Neither fewer nor more than it costs. */
function extraPieces(
  cost2: [quality: number, count: number][] = [],
  offered: Record<number, number>,
): Cost[] {
  // Counts of 0 or less are dropped here, so they neither lower the totals below nor reach pay.
  const costs = Object.entries(offered).flatMap(([itemId, count]): Cost[] =>
    count > 0 ? [[Number(itemId), count]] : [],
  );
  const total = (list: readonly Cost[]) => list.reduce((sum, [, count]) => sum + count, 0);
  const needs = new Map<number, number>();
  // Needs of the same quality are joined: 2 and 3 of quality 4 become 5. Checked one by one, they
  // would each be compared with the same pieces.
  for (const [quality, count] of cost2) needs.set(quality, (needs.get(quality) ?? 0) + count);
  for (const [quality, count] of needs) {
    if (total(costs.filter(([itemId]) => isPiece(itemId, quality))) !== count) refuse('other pieces');
  }
  // The loop sees just the qualities that are asked for. If 5 of quality 4 are needed and one
  // piece of another quality comes on top, the loop passes, but 6 is not 5.
  if (total(costs) !== total([...needs])) refuse('other pieces');
  return costs;
}

function remember({ skills }: Player, id: number, pieces: readonly Cost[]): void {
  // Adds to what earlier stars took: 2 of an item for one star and 3 for the next are kept as 5.
  // Spreading a missing record gives an empty one.
  const given = { ...skills.given?.[id] };
  for (const [itemId, count] of pieces) given[itemId] = (given[itemId] ?? 0) + count;
  skills.given = { ...skills.given, [id]: given };
}

/** Neither levels nor stars are left, so that copies are good for nothing but a new skill. */
function makesOthers(player: Player, row: SkillRow): boolean {
  const { levels, stars } = player.skills;
  const star = stars[row.Id] ?? 1;
  // Both the star and the level must be at their end. A skill that is not owned goes in with level
  // 0.
  const isGrown =
    star >= growth.getSkillMaxStar(row.Id) && growth.getMaxSkillLv(row.Id, levels[row.Id] ?? 0, star);
  return isGrown && growth.madeOf(row, skillsOf(player)).length > 0;
}

function composed(player: Player, row: SkillRow, random: Random): Cost {
  // A missing pick means that no skill can be made from this one.
  const { item = 0 } = random.pick(growth.madeOf(row, skillsOf(player))) ?? refuse('nothing to win');
  return [item, 1];
}

/** Levels after which townsfolk have learned another skill. */
const LEVELS_A_SKILL = 6;

/** They fight with the best that they have. */
function train(player: Player): void {
  const { skills, info } = player;
  const { level = 1 } = info;
  // At level 13 this is 3 + 2 = 5 skills, the first five of the list.
  const known = skillsOf(player).slice(0, FIRST_SKILLS + Math.floor(level / LEVELS_A_SKILL));
  for (const { Id } of known) {
    learn(player, Id);
    // At level 13 the skills get level 1 + 6 = 7, unless their star caps them lower. learn has to
    // run first, since the cap depends on the star that it sets.
    skills.levels[Id] = Math.min(1 + Math.floor(level / 2), growth.getSkillMaxLevel(Id, skills.stars[Id]!));
  }
  if (!isOpenTo(player, Functions.SKILLS)) return;
  const passed = reachedBy(player, TaskConditionType.value_stagePass);
  const slots = config.slots.filter(([stage]) => stage <= passed);
  // The list begins with the weakest, so its end is taken: of 5 known skills and 3 open slots, the
  // third to the fifth are deployed.
  skills.groups[0] = known.slice(-slots.length).map(({ Id }) => Id);
}

/**
 * collected is an optional field, so a player without it sends an empty record.
 */
const infoOf = ({ skills: { levels, stars, groups, group, names, collected = {} } }: Player): SkillInfo => ({
  skillIdLvs: levels,
  skillIdStar: stars,
  allGroup: JSON.stringify(groups),
  skillGroupId: group,
  groupNames: names,
  collectGets: collected,
});

export default {
  begin(player) {
    // A player who has skills keeps them.
    if (player.skills) return;
    player.skills = { levels: {}, stars: {}, groups: {}, group: 0, names: {} };
    for (const { Id } of skillsOf(player).slice(0, FIRST_SKILLS)) learn(player, Id);
    // Comes after the empty record exists, as train writes into it; the first skills are learned
    // once more there, now with levels to match.
    if (isTownsman(player)) train(player);
  },
  login: player => ({ skillInfo: infoOf(player) }),
  attributes({ skills }) {
    // Players without a skills record gain nothing from it.
    if (!skills) return {};
    const gained = Object.entries(skills.levels).flatMap(([key, level]) => {
      const id = Number(key);
      return [...growth.findByIdSkillAttr(id, level), ...growth.findSkillStarAttr(id, skills.stars[id] ?? 1)];
    });
    return sumOf(pairsOf(gained));
  },
  needs: Functions.SKILLS,
  services: [
    serve('connector.skillNewHandler.getInfo', player => ({ skillInfo: infoOf(player) })),
    // Items of new skills become the skills, all others pieces. Those that can still make new skills stay.
    serve('connector.skillNewHandler.active', player => {
      const { skills } = player;
      // Just the skills of his present career are looked at, so items of other careers stay in the
      // bag.
      const came = skillsOf(player).filter(
        row => held(player, row.item ?? 0) > 0 && !makesOthers(player, row),
      );
      // Taken before learn runs, which would make these skills look owned from the start.
      const first = came.filter(({ Id }) => !skills.levels[Id]);
      for (const { Id } of first) learn(player, Id);
      const spare = came.flatMap(row => {
        const [piece, count] = piecesOf(row.Id);
        // Learning uses up one copy. Of 4 copies at 5 pieces each, a new skill leaves 15 pieces
        // and an owned one 20.
        const left = held(player, row.item!) - (first.includes(row) ? 1 : 0);
        return left > 0 ? [[piece, left * count] as const] : [];
      });
      // What is held is read before pay, and covers the copy that became the skill as well as the
      // spare ones.
      const costs = came.map(({ item = 0 }): Cost => [item, held(player, item)]);
      const valuesOf = (values: Record<number, number>) =>
        Object.fromEntries(first.map(({ Id }) => [Id, values[Id]!]));
      return {
        skillIdLvs: valuesOf(skills.levels),
        skillIdStar: valuesOf(skills.stars),
        consumeItems: pay(player, ...costs),
        rewards: giveAll(player, spare),
      };
    }),
    serve('connector.skillNewHandler.activeByPiece', (player, { id }) => {
      if (player.skills.levels[id]) refuse('owned already');
      const own = growth.skillsFrom(player.info.roleType ?? FIRST_CAREER, careerRow);
      if (!own.some(({ Id }) => Id === id)) refuse('a skill of another career');
      // Owner and career have been checked by now, so a refusal for either costs nothing.
      const consumeItems = pay(player, piecesOf(id));
      learn(player, id);
      return { skillIdLvs: { [id]: 1 }, skillIdStar: { [id]: player.skills.stars[id]! }, consumeItems };
    }),
    serve('connector.skillNewHandler.levelUp', (player, { id }) => {
      const { levels, consumeItems } = raise(player, [id]);
      return { skillIdLvs: levels, consumeItems };
    }),
    serve('connector.skillHandler.skillLvUp', (player, { idList }) => {
      const { levels, consumeItems } = raise(player, numbersIn(idList));
      return { upIdLvs: levels, consumeItems };
    }),
    serve('connector.skillNewHandler.starUp', (player, { id, extendItems }) => {
      // The level is not needed; the call refuses a skill that is not owned.
      levelOf(player, id);
      const star = player.skills.stars[id] ?? 1;
      if (star >= growth.getSkillMaxStar(id)) refuse('all stars');
      // The row of a star holds the price of the next star, so the highest one has been turned
      // away above.
      const { cost1 = 0, cost2 } = growth.getSkillStarCfg(id, star)!;
      // The offer is checked before anything is paid.
      const pieces = extraPieces(cost2, extendItems);
      const consumeItems = pay(player, [piecesOf(id)[0], cost1], ...pieces);
      // Noted after payment, so that a reset gives back just what was taken.
      remember(player, id, pieces);
      player.skills.stars[id] = star + 1;
      return { skillIdStar: { [id]: star + 1 }, consumeItems };
    }),
    serve('connector.skillNewHandler.starReset', (player, { id }) => {
      // Needed for its refusal: paidFor would take a skill that is not owned as level 1.
      levelOf(player, id);
      // Must be read before learn, which drops the paid entry and sets the level to 1.
      const experience = paidFor(player, id);
      const first = rowOf(id).star ?? 1;
      const stars = growth.getSkillStarList(id).filter(({ star }) => star >= first);
      // One row for each star gained. From first star 2 up to star 5 these are the rows 2, 3 and
      // 4.
      const won = stars.filter(({ star }) => star < (player.skills.stars[id] ?? first));
      const resets = player.cycles[CycleOperType.Day0_skillStarReset] ?? 0;
      // Free until skillStarConsumeNum resets have been made today, then the prices of the list in
      // order. With 2 free resets the third takes the first price; past the end of the list the
      // price is undefined and the reset refused.
      const price =
        resets < config.skillStarConsumeNum ? 0 : config.skilStarConsume[resets - config.skillStarConsumeNum];
      if (price === undefined) refuse('no more today');
      const consumeItems = price > 0 ? pay(player, [ItemIdGold, price]) : [];
      player.cycles[CycleOperType.Day0_skillStarReset] = resets + 1;
      learn(player, id);
      // Three parts: the experience of the levels, the skill's own pieces for its stars, and the
      // pieces of others that remember has noted. The last go through usableItem, which decides
      // the item to hand out.
      const refund: Cost[] = [
        [ItemIdSkillLvExp, experience],
        [piecesOf(id)[0], won.reduce((sum, { cost1 = 0 }) => sum + cost1, 0)],
        ...Object.entries(player.skills.given?.[id] ?? {}).map(
          ([itemId, count]): Cost => [usableItem(player, Number(itemId)), count],
        ),
      ];
      // The refund list has been built by now. Without this, the next reset would give the same
      // pieces again.
      delete player.skills.given?.[id];
      const rewards = giveAll(
        player,
        refund.filter(([, amount]) => amount > 0),
      );
      return { skillIdLvs: { [id]: 1 }, skillIdStar: { [id]: first }, consumeItems, rewards };
    }),
    // The new skill takes over the level; what it had cost itself comes back.
    serve('connector.skillNewHandler.replace', (player, { id, pos, isExtend }) => {
      const { levels, stars, groups, group } = player.skills;
      // A copy, so that a refusal in setGroup does not leave the new skill in the stored slots.
      const slots = [...(groups[group] ?? [])];
      // Both an empty slot, which holds 0, and a position outside the group are refused. Positions
      // count from 1.
      const old = slots[pos - 1] || refuse('nothing to replace');
      const [own, taken] = [levelOf(player, id), levelOf(player, old)];
      slots[pos - 1] = id;
      setGroup(player, group, slots);
      // Here the slot has already changed hands. Levels stay if the client asks for that, or if
      // the old skill is not higher, which also covers a skill that replaces itself.
      if (isExtend === 0 || taken <= own) return { skillIdLvs: { [id]: own, [old]: taken } };
      const cap = growth.getSkillMaxLevel(id, stars[id] ?? 1);
      // What both skills have cost is read before levels and paid are written, since paidFor
      // depends on them.
      const paid = paidFor(player, old);
      // The cap may cut the level, and then just the price up to the cap passes on. The old skill
      // may have paid less than its own prices, having taken over a level itself, so no more than
      // it paid can pass.
      const passedOn = Math.min(paid, spentOn(old, Math.min(taken, cap)));
      // Nothing is lost or gained: if the new skill has cost 10 and the old one 50, of which 40
      // pass on, 20 come back, and 40 + 20 is again 60.
      const back = paidFor(player, id) + paid - passedOn;
      levels[id] = Math.min(taken, cap);
      levels[old] = 1;
      // The old skill is at level 1 with nothing spent. Its 0 is an entry on which later raises
      // build.
      player.skills.paid = { ...player.skills.paid, [id]: passedOn, [old]: 0 };
      const rewards = back > 0 ? giveAll(player, [[ItemIdSkillLvExp, back]]) : [];
      return { skillIdLvs: { [id]: levels[id], [old]: 1 }, rewards };
    }),
    serve('connector.skillNewHandler.getCollectReward', (player, { id }) => {
      const { skills, info } = player;
      const row = growth.getSkillRecommendCfg(familyOf(info.roleType ?? 1), id) ?? refuse('no such set');
      const owned = row.position.filter(skill => skills.levels[skill]).length;
      const paid = skills.collected?.[id] ?? 0;
      // Takes the first reward whose count lies above the one last taken, so the rows have to
      // rise. With rewards at 2, 4 and 6 skills and 2 taken, the one for 4 is next.
      const [count = 0, itemId = 0, amount = 0] =
        row.award.find(([count = 0]) => count > paid) ?? refuse('all rewards have been taken');
      if (owned < count) refuse('too few skills');
      // Stores the count that the reward asked for, not how many skills are owned, so that rewards
      // in between are not skipped.
      skills.collected = { ...skills.collected, [id]: count };
      return { rewards: giveAll(player, [[itemId, amount]]) };
    }),
    serve('connector.skillHandler.skillCompose', (player, { idList }, { random }) => {
      const rows = numbersIn(idList).map(rowOf);
      const { levels, stars } = player.skills;
      const isFull = ({ Id }: SkillRow) => growth.getMaxSkillLv(Id, levels[Id] ?? 0, stars[Id] ?? 1);
      if (!rows.every(isFull)) refuse('still growing');
      // Each entry of the list costs craftnum copies of its item and wins one skill item, so an id
      // named twice pays twice and wins twice.
      const consumeItems = pay(player, ...rows.map(({ item = 0 }): Cost => [item, growth.craftnum]));
      const won = rows.map(row => composed(player, row, random));
      return { consumeItems, rewardItems: giveAll(player, won) };
    }),
    serve('connector.skillNewHandler.setSkillGroup', (player, { groupId, idList }) =>
      setGroup(player, groupId, numbersIn(idList)),
    ),
    serve('connector.skillHandler.setSkillGroup', (player, { groupId, idList }) =>
      setGroup(player, groupId, numbersIn(idList)),
    ),
    serve('connector.skillHandler.changeSkillGroupId', (player, { groupId }) => {
      checkGroup(groupId);
      // A group without slots may be chosen; replace reads it as empty.
      player.skills.group = groupId;
      return {};
    }),
    serve('connector.skillHandler.setSkillGroupName', (player, { groupId, sName }) => {
      // Keeps names from piling up under groups that cannot be used.
      checkGroup(groupId);
      player.skills.names[groupId] = nameOfLineUp(sName);
      return {};
    }),
  ],
} satisfies Feature;
