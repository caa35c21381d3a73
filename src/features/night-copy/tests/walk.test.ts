/*
 * Plays the night copy from its view to the rewards, against the test server. openNight prepares a
 * player and opens the view; the tests then fight a whole level, check which levels open, and
 * sweep. The last one also sends requests as a second player, past the interface, to see what the
 * server refuses.
 */
import { expect, onTestFinished, test } from 'vitest';
import { FF } from '#battle/field/ff';
import { MonsterType } from '#battle/field/monster-rows';
import { game } from '#engine/game';
import { CopyHelper } from '#features/copies/fight/copy-fight';
import { CopyYyfxView } from '#features/night-copy/copy-yyfx-view';
import { CopyYyfxBag } from '#features/night-copy/night-fight';
import { Friend } from '#server/testing/friend';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { unlock } from '#tests/play/unlock';

const { CopyTypeSingle } = CopyType;
const TICKET = 7008;
const VIEW = 'copy_yyfx_view';

/**
 * Undefined while no fight is loaded, which the waits and the last check of the first test rely
 * on.
 */
const fight = () => game.scene.getComponentsInChildren(CopyHelper)[0];

/**
 * Tickets, progress and functions are set on the server's player before the reload, so that the
 * client starts with them.
 */
async function openNight(tickets: number, cleared = 0): Promise<Play> {
  const play = await startPlay();
  play.unlock(Functions.NIGHT_COPY);
  play.unlock(Functions.SWEEP);
  play.player.items[TICKET] = tickets;
  play.player.info.copyLevel = { [CopyTypeSingle]: cleared };
  await play.reload();
  sysData.sysFuncOpen.intoFb(Functions.NIGHT_COPY);
  await play.until(() => !!play.find(VIEW), 'the night is open');
  await play.run(0.5);
  return play;
}

test('camp after camp falls, special monsters drop their bags, and the boss ends it', async () => {
  const play = await openNight(1);
  await play.tap(`${VIEW}/挑战`, 1);
  await play.until(() => !!fight(), 'the fight is loaded');
  // What the server has laid up for level 1, as pairs of item and amount.
  const loot = play.player.nightLoot![1]!;
  await play.tap('退出', 1);
  // Whoever comes again meets the same monsters with the same bags.
  await play.tap(`${VIEW}/挑战`, 1);
  await play.until(() => !!fight(), 'the fight is loaded again');
  // The single ticket bears both entries: leaving early does not use it up, and only after the win
  // are 0 left.
  expect(play.player.nightLoot![1]).toEqual(loot);
  const battle = fight()!;
  const field = battle.getComponent(FF)!;
  const bag = field.node.getComponentInChildren(CopyYyfxBag)!;
  const seen = new Set<number>();
  const waves = new Set<string>();
  let marked = 0;
  // One round of the fight: notes the wave and the types on the field, then strikes everybody
  // down. It returns true once the field is gone, and must not touch the bag's label after that.
  const fell = () => {
    if (!field.valid) return true;
    waves.add(bag.guaiwuboci.text);
    // A copy of the list, as units may leave it while they fall. During a pause nobody is struck.
    for (const unit of field.pause ? [] : [...field.B]) {
      const type = unit.monster?.monsterType ?? 0;
      if (type !== MonsterType.boss && unit.tsbuff) marked++;
      seen.add(type);
      unit.dedHp(unit.hp);
    }
    return false;
  };
  // Stops at the first dropped bag, so that the tap on it happens while the fight still runs.
  await play.until(() => fell() || bag.items.children.length > 0, 'a bag is dropped', 60);
  // What a tap on a drop tells would open unseen under the fight.
  const views = play.views();
  await play.run(0.5);
  await play.tap(bag.items.children[0]!, 1);
  expect(play.views()).toEqual(views);
  await play.until(fell, 'the fight is over', 120);
  // Three marked monsters besides the boss: an elite in the first camp, an elite and a captain in
  // the second.
  expect([[...seen].sort(), marked, waves.has('3/3')]).toEqual([[1, 2, 3, 6], 3, true]);
  await play.until(() => !!play.find('rewardView'), 'the rewards show');
  await play.run(0.5);
  const { player } = play;
  expect([player.info.copyLevel, player.items[TICKET]]).toEqual([{ [CopyTypeSingle]: 1 }, 0]);
  // At least that much, because the level's own rewards may hold the same items.
  for (const [itemId, amount] of loot) expect(player.items[itemId]).toBeGreaterThanOrEqual(amount);
  expect(player.nightLoot).toEqual({});
  expectAgreement(play);
  await play.tap('rewardView/确定', 0.5);
  await play.tap(`${VIEW}/挑战`, 1);
  // With the ticket gone, the same tap loads no fight and opens the ticket view.
  expect([fight(), play.views()]).toEqual([undefined, expect.arrayContaining(['copyTeamTicketView'])]);
});

test('once a level waits for no day, all of them can be chosen', async () => {
  const rows = sysData.sysCopy.getCopyRefById(CopyTypeSingle)!.copyLevelRefs;
  const { unlockingConditions } = rows[2]!;
  // The rows are shared table data. Restoring is arranged before the deletion, so it happens even
  // if the test fails.
  onTestFinished(() => void Object.assign(rows[2]!, { unlockingConditions }));
  delete rows[2]!.unlockingConditions;
  // With 2 cleared, rows[2] is the next level, the one whose condition was removed.
  await openNight(1, 2);
  const [view] = game.scene.getComponentsInChildren(CopyYyfxView);
  expect(view!.maxLevel).toBe(rows.length);
});

test('cleared levels are swept for a ticket, and nobody is paid who cannot have beaten the boss', async () => {
  const play = await openNight(1, 2);
  // The button has this caption because the view opens on the highest level.
  await play.tap(`${VIEW}/扫荡上一层`, 1);
  expect(play.find('rewardView')).toBeDefined();
  expect(play.player.items[TICKET]).toBe(0);
  const bob = new Friend(play, 'bob');
  bob.player.items[TICKET] = 1;
  unlock(bob.player, Functions.NIGHT_COPY);
  const copy = { copyType: CopyTypeSingle, copyLevel: 1 };
  bob.ask('connector.copyHandler.enterCopy', copy);
  // A good answer carries no errorCode, so undefined means that the end was accepted.
  const end = () => bob.ask('connector.copyHandler.copyEnd', { ...copy, scoreLv: 0, isSweep: 0 }).errorCode;
  expect(end()).toBeGreaterThan(0);
  play.clock.advance(10_000);
  // Read from left to right: after ten seconds the first end is accepted, and a second one for the
  // same entry is refused.
  expect([end(), end()! > 0]).toEqual([undefined, true]);
});
