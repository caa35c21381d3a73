/*
 * Plays the skill part of a simulated player's routine: take up new skills, buy stars, fill the
 * slots, raise levels, then turn leftover pieces into others. Each step is a request to the
 * server, and choices are made from the player's live skill data. What a star is paid with is
 * decided by sparePieces.
 */
import { tables } from '#server/tables';
import { ItemType } from '#state/public-def/items';
import { best, type Habit, repeat, rowsOf } from '#tests/pace/habit';
import type { KeenPlayer } from '#tests/pace/keen-player';

const SKILLS = 6;

const learns: Habit = hero => {
  const { skills } = hero.player;
  hero.ask('connector.skillNewHandler.active', {});
  const ids = Object.keys(skills.levels).map(Number);
  const star = (id: number) => skills.stars[id] ?? 1;
  // A star weighs as much as ten levels: level 5 with 2 stars scores 25, level 12 with 1 star only
  // 22.
  const chosen = best(ids, id => skills.levels[id]! + 10 * star(id)).slice(0, SKILLS);
  for (const id of [...chosen, ...ids]) {
    const { cost2 = [] } = tables.skillStarRef?.find(row => row.Id === id && row.star === star(id)) ?? {};
    hero.ask('connector.skillNewHandler.starUp', { id, extendItems: sparePieces(hero, cost2) });
  }
  const use = (idList: number[]) =>
    hero.ask('connector.skillNewHandler.setSkillGroup', {
      groupId: skills.group,
      idList: JSON.stringify(idList),
    });
  // As many as there are open slots.
  for (let count = chosen.length; count > 0 && !use(chosen.slice(0, count)); ) count--;
  for (const id of chosen) repeat(() => hero.ask('connector.skillNewHandler.levelUp', { id }));
  // Pieces of skills that are as good as they get become others.
  for (const id of ids) repeat(() => hero.ask('connector.skillHandler.skillCompose', { idList: `[${id}]` }));
};

const pieces = rowsOf(ItemType.ItemTypeSkillPiece);

/** Pieces of any skill that pay for a star. */
function sparePieces(hero: KeenPlayer, costs: readonly (readonly [quality: number, count: number])[]) {
  const given: Record<number, number> = {};
  for (const [quality, count] of costs) {
    let left = count;
    for (const { id } of pieces.filter(each => each.quality === quality)) {
      // What is already given is taken off, so no piece is offered twice. For a cost of 10 with 7
      // and 5 held, it takes 7, then 3; if too few are held, the result falls short.
      const amount = Math.min(left, hero.held(id) - (given[id] ?? 0));
      if (amount > 0) given[id] = (given[id] ?? 0) + amount;
      left -= Math.max(0, amount);
    }
  }
  return given;
}

export default [learns];
