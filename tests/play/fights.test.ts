/*
 * Checks that the client's battle plays a recorded fight to the end the server gave it, and that a
 * battle survives the loss of its parts. The first test gathers records from duels and from fights
 * against monsters, then replays each and compares the winning side. The second loads crowded
 * fights and destroys random nodes between frames until a thousand are gone. Fixed seeds make its
 * choices the same on each run.
 */
import { expect, test } from 'vitest';
import type { FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import { veteran } from '#battle/testing/sample-fight';
import { FightScreen } from '#battle/ui/fight-screen';
import { RandomX } from '#battle/units/damage/random-x';
import { game } from '#engine/game';
import { GameRoute } from '#messages/game-route';
import type { FightRecord } from '#messages/records/fight-record';
import { fight, monsterFighter } from '#server/fight-records';
import { townsfolkOf } from '#server/people/townsfolk';
import { Random } from '#server/random';
import { gameApi } from '#startup/game-api';
import { replay } from '../../src/debug/replay';
import { startPlay } from './bench';

test('fights end as the server says, between players and against monsters', async () => {
  const play = await startPlay();
  // Stronger than some of them, weaker than others.
  play.player.info.level = 75;
  const records: FightRecord[] = [];
  const townsfolk = townsfolkOf(play.server, play.player);
  for (const { id: targetId } of townsfolk) {
    const duel = gameApi.ask(GameRoute.area_arenaHandler_detailFight, { targetId, serverId: 0 });
    records.push((await play.wait(duel))!.record!);
  }
  const { dtMill, leftFights: heroes = [] } = records.at(-1)!;
  const again = { targetId: play.player.id, dtMill: dtMill! };
  const read = gameApi.ask(GameRoute.area_arenaHandler_detailFightRead, again);
  // Asked for by opponent and dtMill, the last duel must come back just as it was first sent.
  expect((await play.wait(read))!.record).toEqual(records.at(-1));

  const random = new Random(1);
  for (const [id, level] of [
    [1003, 1],
    [2001, 1],
    [2003, 60],
  ] as const) {
    records.push(fight(heroes, [monsterFighter(id, level)!], random));
  }
  for (const record of records) {
    expect((await play.wait(replay(record))).winSide).toBe(record.winSide);
  }
  const winners = records.map(({ winSide }) => winSide);
  const [duels, others] = [winners.slice(0, townsfolk.length), winners.slice(townsfolk.length)];
  // Each group must hold wins of both sides. Otherwise a replay that named the same winner every
  // time would pass as well.
  for (const each of [duels, others]) expect(new Set(each)).toEqual(new Set([0, 1]));
});

/** Two heroes and a boss against two heroes and their like. */
const crowd = (dtMill: number): FightRecord => ({
  leftFights: [1, 2, 3].map(role => veteran(role, role)),
  rightFights: [veteran(4, 1), veteran(5, 3), monsterFighter(2001, 5)!],
  dtMill,
  winSide: -1,
});

/** Something that can go at any moment: whoever fights, what flies, the screen, or all of it. */
function anythingOf(field: FF, random: RandomX) {
  const { node, sprineNode } = field;
  const [screen] = node.getComponentsInChildren(FightScreen);
  // One number stands for the whole field and one for the screen; the others pick something from
  // sprineNode. If the screen is gone, 1 picks from there too, and if nothing is left there, the
  // field goes.
  const choice = random.seedRandom(0, 39);
  if (choice === 0) return node;
  if (choice === 1 && screen) return screen.node;
  return sprineNode.children[random.seedRandom(0, sprineNode.children.length - 1)] ?? node;
}

test('does no harm when anything goes at any moment', async () => {
  const play = await startPlay();
  const random = new RandomX(3);
  // gone counts across all fights while each fight gets a new seed. The last fight is still played
  // out, so the count may pass 1000.
  for (let gone = 0, seed = 1; gone < 1000; seed++) {
    const field = await play.wait(ffManage.load(crowd(seed), 0));
    field.pause = false;
    field.autoCamera = false;
    while (field.valid) {
      // Up to 40 frames of a sixtieth of a second pass, so the loss comes at a different point of
      // the fight each time.
      for (let i = random.seedRandom(1, 40); i > 0; i--) game.step(1 / 60);
      anythingOf(field, random).destroy();
      gone++;
      // One more frame straight after the loss lets whatever still refers to the destroyed node
      // run into the gap.
      game.step(1 / 60);
    }
    await play.run(0.5);
  }
});
