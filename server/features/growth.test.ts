/*
 * Checks how skills, pets and stage bosses make a player grow, through requests to a server with a
 * test client. Each test puts items, levels or stages straight onto the player, asks for one step
 * after another, and compares error codes and what is left in the bag. Exact counts matter here:
 * they show that a step takes its price and that a reset returns it.
 */
import { expect, it } from 'vitest';
import type { RouteName } from '#messages/routes';
import type { Body } from '#startup/game-api';
import { ItemIdStatic } from '#state/public-def/items';
import type { Player } from '../players';
import { tables } from '../tables';
import { startTestClient } from '../testing/test-client';

const { ItemIdGold, ItemIdSkillLvExp, ItemIdSkillPiece_4 } = ItemIdStatic;

/** A player who is logged in with these things, and a way to ask the server for something. */
function start(items: Record<number, number>) {
  const game = startTestClient();
  game.start();
  const player = game.server.players.list[0]!;
  Object.assign(player.items, items);
  /** The error code of a refusal, or 0. */
  const ask = <R extends RouteName>(route: R, body: Body<R>): number => {
    // No reply at all gives -1, so that it cannot pass for success, which is 0.
    const reply: { errorCode?: number } | undefined = game.answer(route, body);
    return reply ? (reply.errorCode ?? 0) : -1;
  };
  return { ...game, player, ask };
}

/** How many of these items the player has. */
const held = ({ items }: Player, ...ids: number[]) => ids.map(id => items[id] ?? 0);

const SPIN = 1101;
const PIECE = 31_101;
const LEVEL_UP = 'connector.skillNewHandler.levelUp';
const STAR_UP = 'connector.skillNewHandler.starUp';

it('levels and stars of a skill are paid for, and come back with a reset', () => {
  // Enough for three stars, with five pieces of the skill to spare. The last two kinds can stand
  // in for others of the third star's price.
  const { player, ask } = start({
    [ItemIdSkillLvExp]: 10_000,
    [PIECE]: 75,
    [ItemIdSkillPiece_4]: 9,
    31107: 1,
  });
  // Nineteen steps, from level 1 to 20.
  for (let level = 1; level < 20; level++) expect(ask(LEVEL_UP, { id: SPIN })).toBe(0);
  // So far the first star allows it.
  expect(ask(LEVEL_UP, { id: SPIN })).not.toBe(0);
  expect(ask(STAR_UP, { id: SPIN })).toBe(0);
  // The second star has raised the limit, so level 21 can be reached.
  expect(ask(LEVEL_UP, { id: SPIN })).toBe(0);
  expect(ask(STAR_UP, { id: SPIN })).toBe(0);
  const universal = { [ItemIdSkillPiece_4]: 9 };
  // The nine alone are not enough. One piece of another skill has to be added, as the last try
  // does.
  expect(ask(STAR_UP, { id: SPIN, extendItems: universal })).not.toBe(0);
  // Neither more than it costs, nor anything else.
  expect(ask(STAR_UP, { id: SPIN, extendItems: { ...universal, 31107: 1, [PIECE]: 1 } })).not.toBe(0);
  expect(ask(STAR_UP, { id: SPIN, extendItems: { ...universal, 31107: 1 } })).toBe(0);
  // Level 1 + 19 + 1 = 21, and star 1 + 3 = 4. The refused tries have changed nothing.
  expect([player.skills.levels[SPIN], player.skills.stars[SPIN]]).toEqual([21, 4]);
  expect(held(player, PIECE, ItemIdSkillPiece_4, 31_107)).toEqual([5, 0, 0]);

  const RESET = 'connector.skillNewHandler.starReset';
  expect(ask(RESET, { id: SPIN })).toBe(0);
  expect([player.skills.levels[SPIN], player.skills.stars[SPIN]]).toEqual([1, 1]);
  // The pieces used as substitutes come back as what they were, not as pieces of this skill.
  expect(held(player, PIECE, ItemIdSkillLvExp, ItemIdSkillPiece_4, 31_107)).toEqual([75, 10_000, 9, 1]);
  // The second one of the day has a price.
  expect(ask(RESET, { id: SPIN })).not.toBe(0);
  player.items[ItemIdGold] = 60;
  // The price is 50: of 60 gold 10 are left.
  expect([ask(RESET, { id: SPIN }), held(player, ItemIdGold)]).toEqual([0, [10]]);
});

it('copies of a skill without a step left make new ones, and those of others its pieces', () => {
  const COMPOSE = 'connector.skillHandler.skillCompose';
  const { player, ask } = start({ 21101: 3, 21102: 1 });
  // Puts the skill where no step is left, so that its copies have no use but to make a new skill.
  Object.assign(player.skills.levels, { [SPIN]: 60 });
  Object.assign(player.skills.stars, { [SPIN]: 5 });
  expect(ask('connector.skillNewHandler.active', {})).toBe(0);
  // The copies of the finished skill stay as they are, while the one of 21102 turns into ten
  // pieces.
  expect(held(player, 21_101, 21_102, 31_102)).toEqual([3, 0, 10]);
  // That skill has no copies left to work with.
  expect(ask(COMPOSE, { idList: '[1102]', operType: 0 })).not.toBe(0);
  expect(ask(COMPOSE, { idList: `[${SPIN}]`, operType: 0 })).toBe(0);
  // One of the two of the next quality.
  const [copies = 0, ...won] = held(player, 21_101, 21_103, 21_104);
  // Either of the two may come, so their counts are added up: the three copies are gone and one
  // new copy is there.
  expect([copies, won.reduce((sum, count) => sum + count, 0)]).toEqual([0, 1]);
});

it('a recommended set pays once for so many skills', () => {
  const CLAIM = 'connector.skillNewHandler.getCollectReward';
  const { player, ask } = start({});
  expect(ask(CLAIM, { id: 11 })).not.toBe(0);
  // A single skill of the set is enough for this reward, which the next claim gets and the one
  // after it no longer does.
  Object.assign(player.skills.levels, { 1105: 1 });
  expect([ask(CLAIM, { id: 11 }), held(player, ItemIdSkillLvExp)]).toEqual([0, [300]]);
  expect(ask(CLAIM, { id: 11 })).not.toBe(0);
  // That of another family.
  expect(ask(CLAIM, { id: 21 })).not.toBe(0);
});

// Each case is a title and the skill ids by slot. In the last one 0 leaves the first two slots
// empty, so that the skill falls into the third.
it.each([
  ['of a skill that the player lacks', [1112]],
  ['of one skill twice', [SPIN, SPIN]],
  ['in a slot that is closed', [0, 0, SPIN]],
])('a group %s is refused', (_, slots) => {
  const { player, ask } = start({});
  const body = { groupId: 0, idList: JSON.stringify(slots) };
  expect(ask('connector.skillNewHandler.setSkillGroup', body)).not.toBe(0);
  // A refused group must leave no trace, not even an empty entry.
  expect(player.skills.groups).toEqual({});
});

it('the bosses of every second stage teach what the player cannot do yet', () => {
  const { player, ask } = start({});
  for (const stageId of [10_001, 10_002, 10_004]) {
    // Sets the state in which the boss can be passed, so no stage has to be played.
    Object.assign(player.info, { stageId, stageBoss: 1 });
    expect(ask('connector.mainlineHandler.passBoss', {})).toBe(0);
  }
  // Three bosses fall but two copies come, for stages 10_002 and 10_004. 21103 is passed over.
  expect(held(player, 21_103, 21_104, 21_105, 21_106)).toEqual([0, 1, 1, 0]);
});

it('monsters gain on a player who is far ahead of the others', () => {
  const { answer, player } = start({});
  // Moves the player to a stage and reads the gain there. A reply without one counts as 0.
  const gainAt = (stageId: number) => {
    player.info.stageId = stageId;
    return answer('connector.mainlineHandler.getInfo', {})?.add ?? 0;
  };
  // On the first day most have reached level 10, and up to level 20 nothing changes.
  const [, , level] = tables.lordLevelRef.find(({ id }) => id === 10_030)!.baseCamp;
  // Each level above 20 adds 250, so level 24 would give (24 - 20) * 250 = 1000.
  expect([10_001, 10_030].map(gainAt)).toEqual([0, (level - 20) * 250]);
});

it('a star of a pet costs others of its kind, which a reset gives back', () => {
  // One pet at three successive stars, each with an item id of its own.
  const [FOX, FOX_1, FOX_2] = [11_107, 11_108, 11_109];
  const { player, ask } = start({ [FOX]: 3 });
  const UP = 'connector.companionHandler.onCompanionUpgradeOne';
  // Of three foxes one rises and one is used up, which leaves one.
  expect([ask(UP, { id: FOX_1 }), held(player, FOX, FOX_1)]).toEqual([0, [1, 1]]);
  // The next star takes the last plain fox, so three went into this one pet.
  expect([ask(UP, { id: FOX_2 }), held(player, FOX, FOX_1, FOX_2)]).toEqual([0, [0, 0, 1]]);
  // Nothing is left to pay for a further star.
  expect(ask(UP, { id: FOX_2 + 1 })).not.toBe(0);
  const RESET = 'connector.companionNewHandler.onCompanionReset';
  // All three plain foxes come back, the pet itself among them.
  expect([ask(RESET, { id: FOX_2 }), held(player, FOX, FOX_2)]).toEqual([0, [3, 0]]);
  // A pet without a star has nothing to give back.
  expect(ask(RESET, { id: FOX })).not.toBe(0);
});
