/*
 * Keeps a player's skills and turns items into new skills, levels and stars. The state lies in
 * player.skills, which begin must have set up before the services can work on it. Prices and caps
 * are looked up through one shared SkillGrowth, and items move through pay and giveAll. Ownership
 * is checked with levelOf; a service then changes levels, stars or groups and answers with the
 * entries concerned, while login sends the whole state. The attributes of a player are the sum of
 * what his levels and stars give.
 */
import type { SkillRow } from '#battle/units/f-skill-data';
import { SkillGrowth } from '#features/skills/skill-growth';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { sumOf } from '../attributes';
import { type Feature, refuse, serve } from '../feature';
import { type Cost, giveAll, held, itemRow, pay } from '../items';
import type { Player } from '../players';
import { tables } from '../tables';

/**
 * A skill is owned when levels has an entry for it. learn writes its star at the same time, and
 * readers take a missing star as 1.
 */
interface Skills {
  /** By skill id. */
  levels: Record<number, number>;
  stars: Record<number, number>;
  /** By group, the skill in each slot, 0 for none. */
  groups: Record<number, number[]>;
  /**
   * The group in use, on which replace works.
   */
  group: number;
  names: Record<number, string>;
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
 * The price of the step from this level to the next; a level without a row costs nothing.
 */
const costOf = (id: number, level: number) => growth.findByIdSkilllV(id, level)?.consume ?? 0;

function levelOf({ skills }: Player, id: number): number {
  return skills.levels[id] ?? refuse('not owned');
}

/**
 * Serves new skills and also starReset, which uses it to put an owned skill back to its first
 * level and star.
 */
function learn({ skills }: Player, id: number): void {
  skills.levels[id] = 1;
  skills.stars[id] = rowOf(id).star ?? 1;
}

/** The weakest first. */
function skillsOf(roleType = 1): SkillRow[] {
  const careers = tables.roleRef.find(({ id }) => id === roleType)?.areaCareerSkill ?? [];
  return growth.skilllist.filter(({ type, roleId = 0 }) => type === 1 && careers.includes(roleId));
}

/** The item of the next skill that the player can learn; none once he has them all. */
export function nextSkill(player: Player): Cost[] {
  // A skill whose item still lies in the bag does not count as missing, since the active service
  // can turn that item into the skill.
  const isMissing = ({ Id, item = 0 }: SkillRow) => !player.skills.levels[Id] && held(player, item) === 0;
  const next = skillsOf(player.info.roleType).find(isMissing);
  return next?.item ? [[next.item, 1]] : [];
}

/** What a level has cost since the first one. */
function spentOn(id: number, level: number): number {
  let spent = 0;
  // The step up from the last level is not yet paid: level 4 sums the prices of steps 1, 2 and 3,
  // and level 1 gives 0.
  for (let step = 1; step < level; step++) spent += costOf(id, step);
  return spent;
}

function raise(player: Player, id: number) {
  const level = levelOf(player, id);
  // Used as a yes or no: a truthy answer means that the level has reached the cap of this star.
  if (growth.getMaxSkillLv(id, level, player.skills.stars[id] ?? 1)) refuse('as high as its star allows');
  // Payment comes before the new level is written, so that a level does not rise if pay throws.
  const consumeItems = pay(player, [ItemIdSkillLvExp, costOf(id, level)]);
  player.skills.levels[id] = level + 1;
  return consumeItems;
}

function setGroup(player: Player, groupId: number, idList: string) {
  const slots: number[] = JSON.parse(idList);
  // Empty slots hold 0 and are left out, since they may repeat and need no owner.
  const deployed = slots.filter(id => id > 0);
  const passed = player.info.taskConditions?.[TaskConditionType.value_stagePass] ?? 0;
  // The comparison is negated on purpose: a slot that the config lacks yields NaN, for which every
  // comparison is false, so it counts as closed. Written as "greater than passed" it would count
  // as open.
  const isClosed = slots.some((id, i) => id > 0 && !((config.slots[i]?.[0] ?? Number.NaN) <= passed));
  if (slots.length > config.slots.length || isClosed) refuse('the slot is closed');
  if (new Set(deployed).size < deployed.length) refuse('twice the same skill');
  // Called for its refusal alone, when a skill is not owned.
  for (const id of deployed) levelOf(player, id);
  // Stored after the last check, so a refused list leaves the old group in place.
  player.skills.groups[groupId] = slots;
  return {};
}

function isPiece(itemId: number, quality: number): boolean {
  const row = itemRow(itemId);
  return row?.type === ItemType.ItemTypeSkillPiece && row.quality === quality;
}

/** Pieces that pay for a star: those of other skills, or ones that stand for them. */
function extraPieces(
  cost2: [quality: number, count: number][] = [],
  offered: Record<number, number>,
): Cost[] {
  const costs = Object.entries(offered).map(([itemId, count]): Cost => [Number(itemId), count]);
  for (const [quality, count] of cost2) {
    const fitting = costs.filter(([itemId]) => isPiece(itemId, quality));
    // Several items of one quality may add up: 3 of one and 2 of another meet a need of 5.
    if (fitting.reduce((sum, [, each]) => sum + each, 0) < count) refuse('too few pieces');
  }
  return costs;
}

export default {
  begin(player) {
    // Skills that exist are kept, so a further call does not reset them.
    if (player.skills) return;
    player.skills = { levels: {}, stars: {}, groups: {}, group: 0, names: {} };
    // learn writes into player.skills, so the empty record has to be there first.
    for (const { Id } of skillsOf(player.info.roleType).slice(0, FIRST_SKILLS)) learn(player, Id);
  },
  login: ({ skills: { levels, stars, groups, group, names } }) => ({
    skillInfo: {
      ...{ skillIdLvs: levels, skillIdStar: stars, allGroup: JSON.stringify(groups) },
      ...{ skillGroupId: group, groupNames: names },
    },
  }),
  attributes({ skills }) {
    // Without a skills record there is nothing to add up.
    if (!skills) return {};
    const gained = Object.entries(skills.levels).flatMap(([key, level]) => {
      const id = Number(key);
      // The level and the star of a skill each bring attributes of their own; the same attribute
      // may occur many times until sumOf joins them.
      return [...growth.findByIdSkillAttr(id, level), ...growth.findSkillStarAttr(id, skills.stars[id] ?? 1)];
    });
    return sumOf(gained.map(({ id, num }) => [id, num]));
  },
  services: [
    // Items of new skills become the skills, all others pieces.
    serve('connector.skillNewHandler.active', player => {
      const { skills } = player;
      const came = growth.skilllist.filter(({ item = 0 }) => held(player, item) > 0);
      // Has to be settled before learn runs, because afterwards these skills look like owned ones.
      const first = came.filter(({ Id }) => !skills.levels[Id]);
      for (const { Id } of first) learn(player, Id);
      const spare = came.flatMap(row => {
        const [piece, count] = piecesOf(row.Id);
        // One copy of a new skill is used up by learning it. With 3 copies and 10 pieces for each,
        // a new skill leaves 2 × 10 = 20 pieces, an owned one 3 × 10 = 30.
        const left = held(player, row.item!) - (first.includes(row) ? 1 : 0);
        return left > 0 ? [[piece, left * count] as const] : [];
      });
      // Each copy is taken, the learned one included. Amounts are read here, before pay changes
      // what is held.
      const costs = came.map(({ item = 0 }): Cost => [item, held(player, item)]);
      const valuesOf = (values: Record<number, number>) =>
        Object.fromEntries(first.map(({ Id }) => [Id, values[Id]!]));
      return {
        ...{ skillIdLvs: valuesOf(skills.levels), skillIdStar: valuesOf(skills.stars) },
        ...{ consumeItems: pay(player, ...costs), rewards: giveAll(player, spare) },
      };
    }),
    serve('connector.skillNewHandler.activeByPiece', (player, { id }) => {
      if (player.skills.levels[id]) refuse('owned already');
      const consumeItems = pay(player, piecesOf(id));
      learn(player, id);
      return { skillIdLvs: { [id]: 1 }, skillIdStar: { [id]: player.skills.stars[id]! }, consumeItems };
    }),
    serve('connector.skillNewHandler.levelUp', (player, { id }) => {
      const consumeItems = raise(player, id);
      return { skillIdLvs: { [id]: levelOf(player, id) }, consumeItems };
    }),
    serve('connector.skillHandler.skillLvUp', (player, { idList }) => {
      const ids: number[] = JSON.parse(idList);
      const consumeItems = ids.flatMap(id => raise(player, id));
      // The levels are read after the last raise, so the answer shows where each skill ended up.
      return { upIdLvs: Object.fromEntries(ids.map(id => [id, levelOf(player, id)])), consumeItems };
    }),
    serve('connector.skillNewHandler.starUp', (player, { id, extendItems }) => {
      levelOf(player, id);
      const star = player.skills.stars[id] ?? 1;
      if (star >= growth.getSkillMaxStar(id)) refuse('all stars');
      // The row of the present star holds the price of the next one. The check above keeps the
      // highest star from getting here.
      const { cost1 = 0, cost2 } = growth.getSkillStarCfg(id, star)!;
      // Just the item is taken from piecesOf; the amount comes from cost1, not from what making
      // the skill costs.
      const consumeItems = pay(player, [piecesOf(id)[0], cost1], ...extraPieces(cost2, extendItems));
      player.skills.stars[id] = star + 1;
      return { skillIdStar: { [id]: star + 1 }, consumeItems };
    }),
    serve('connector.skillNewHandler.starReset', (player, { id }) => {
      // Kept now, because learn sets the level back to 1 and the refund is reckoned from the old
      // one.
      const level = levelOf(player, id);
      const first = rowOf(id).star ?? 1;
      const stars = growth.getSkillStarList(id).filter(({ star }) => star >= first);
      // The rows whose prices have been paid: from first star 1 to star 4 these are the rows 1, 2
      // and 3.
      const won = stars.filter(({ star }) => star < (player.skills.stars[id] ?? first));
      const resets = player.cycles[CycleOperType.Day0_skillStarReset] ?? 0;
      // The first skillStarConsumeNum resets of a day are free, the next ones take their prices
      // from the list in turn. With 1 free and 2 prices, the fourth reset finds undefined and is
      // refused.
      const price =
        resets < config.skillStarConsumeNum ? 0 : config.skilStarConsume[resets - config.skillStarConsumeNum];
      if (price === undefined) refuse('no more today');
      const consumeItems = price > 0 ? pay(player, [ItemIdGold, price]) : [];
      player.cycles[CycleOperType.Day0_skillStarReset] = resets + 1;
      learn(player, id);
      const refund: Cost[] = [
        [ItemIdSkillLvExp, spentOn(id, level)],
        [piecesOf(id)[0], won.reduce((sum, { cost1 = 0 }) => sum + cost1, 0)],
      ];
      const rewards = giveAll(
        player,
        refund.filter(([, amount]) => amount > 0),
      );
      return { skillIdLvs: { [id]: 1 }, skillIdStar: { [id]: first }, consumeItems, rewards };
    }),
    // The new skill takes over the level; what it had cost itself comes back.
    serve('connector.skillNewHandler.replace', (player, { id, pos, isExtend }) => {
      // Positions count from 1. The slots are copied, so the stored group stays untouched if
      // setGroup refuses.
      const { levels, stars, groups, group } = player.skills;
      const slots = [...(groups[group] ?? [])];
      // An empty slot holds 0 and is refused like one that does not exist, which is why this is
      // not a check for undefined alone.
      const old = slots[pos - 1] || refuse('nothing to replace');
      const [own, taken] = [levelOf(player, id), levelOf(player, old)];
      slots[pos - 1] = id;
      setGroup(player, group, JSON.stringify(slots));
      // The skills have changed places by now; what follows concerns levels. Replacing a skill by
      // itself also ends here, as both levels are equal.
      if (isExtend === 0 || taken <= own) return { skillIdLvs: { [id]: own, [old]: taken } };
      const cap = growth.getSkillMaxLevel(id, stars[id] ?? 1);
      levels[id] = Math.min(taken, cap);
      levels[old] = 1;
      // Say each step costs 10, the new skill has level 2, the old one 6, and the cap is 5. Then
      // 10 + 50 - 40 = 20 come back, and 40 stay in the new skill.
      const back = spentOn(id, own) + spentOn(old, taken) - spentOn(old, levels[id]);
      const rewards = back > 0 ? giveAll(player, [[ItemIdSkillLvExp, back]]) : [];
      return { skillIdLvs: { [id]: levels[id], [old]: 1 }, rewards };
    }),
    serve('connector.skillNewHandler.setSkillGroup', (player, { groupId, idList }) =>
      setGroup(player, groupId, idList),
    ),
    serve('connector.skillHandler.setSkillGroup', (player, { groupId, idList }) =>
      setGroup(player, groupId, idList),
    ),
    serve('connector.skillHandler.changeSkillGroupId', (player, { groupId }) => {
      // The group may not have been filled yet; replace then reads it as an empty list and finds
      // nothing to replace.
      player.skills.group = groupId;
      return {};
    }),
    serve('connector.skillHandler.setSkillGroupName', (player, { groupId, sName }) => {
      player.skills.names[groupId] = sName;
      return {};
    }),
  ],
} satisfies Feature;
