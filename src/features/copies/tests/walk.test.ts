/*
 * Plays copies from the tap that begins a fight to its rewards or its advice, and compares what
 * the server keeps of the player with what the client shows. Helpers unlock a copy, reload and
 * open it, and strike down whatever monsters come. Many tests start from three diamond tickets: a
 * victory takes one, while leaving, losing or failing to load takes none. Others hold back
 * answers, remove models or move the clock before they look again. The last one bypasses the views
 * and runs a team fight twice to compare the two courses.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { enemyCache } from '#battle/field/enemy-cache';
import { FF } from '#battle/field/ff';
import { veteran } from '#battle/testing/sample-fight';
import { SkillSlot } from '#battle/ui/skill-slot';
import { RandomX } from '#battle/units/damage/random-x';
import { game } from '#engine/game';
import { CopyHelper, openCopyFight } from '#features/copies/fight/copy-fight';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getServerOpenDay, showPropSourceView } from '#state/utils';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { closeAdvice } from '#tests/play/fighting';
import { CommonSourceItem } from '#ui/common/items/common-source-item';

const { CopyTypeDiamond } = CopyType;
const TICKET = 7002;

const fight = () => game.scene.getComponentsInChildren(CopyHelper)[0];

/** Monsters fall as soon as they come. */
async function win(play: Play): Promise<void> {
  // Held from here on, because fight() finds nothing any more once the fight has left the scene;
  // the field then tells by `valid` that it is over.
  const field = fight()!.getComponent(FF)!;
  await play.until(
    () => {
      if (!field.valid) return true;
      // Runs over a copy, since a death may take the unit out of B in the middle of the loop.
      // While the field is paused nobody is struck.
      if (!field.pause) for (const unit of [...field.B]) unit.dedHp(unit.hp);
      return false;
    },
    'the fight is over',
    60,
  );
}

async function openCopy(play: Play, functionId: FunctionOpenId): Promise<void> {
  // Unlocking and level are set before the reload, so that the client starts with both of them.
  play.unlock(functionId);
  play.player.info.level = 60;
  await play.reload();
  sysData.sysFuncOpen.goHome(functionId);
  await play.until(() => play.views().includes('jarCopy'), 'the copy is open');
  await play.run(0.2);
}

const openDiamonds = (play: Play) => openCopy(play, Functions.DIAMOND_COPY);

test('a copy is won wave by wave, costs a ticket and opens its next level; leaving costs nothing', async () => {
  const play = await startPlay();
  await openDiamonds(play);
  await play.tap('jarCopy/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins');
  // Set back to zero so that the tap on the way out must be what raises it again.
  playerData.lastClickTime = 0;
  await play.tap('退出', 1);
  // All three tickets are still there: beginning a fight takes none.
  expect([fight(), play.player.items[TICKET], playerData.lastClickTime > 0]).toEqual([undefined, 3, true]);

  await play.tap('jarCopy/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins again');
  await win(play);
  await play.until(() => !!play.find('rewardView'), 'the rewards show');
  // Three tickets less one for the victory. One level won means that the second is offered next.
  expect([play.player.items[TICKET], playerData.role._roleData.copyLevel]).toEqual([
    2,
    { [CopyTypeDiamond]: 1 },
  ]);
  expect(play.text('jarCopy')).toContain('第2层');
  expectAgreement(play);
});

test('nobody can lose a victory while the server has yet to hear of it', async () => {
  const play = await startPlay();
  await openDiamonds(play);
  await play.tap('jarCopy/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins');
  const battle = fight()!;
  // Planned only once the fight runs, so its beginning is not slowed down. The delay opens a gap
  // between the last death and the server's answer.
  play.server.faults.plan('connector.copyHandler.copyFight', { delay: 1000 }, 100);
  // win() would wait until the field is gone, which is too late here. This loop stops as soon as
  // the fight is settled, while the answer is still on its way.
  await play.until(
    () => {
      if (!battle.ff.pause) for (const unit of [...battle.ff.B]) unit.dedHp(unit.hp);
      return battle.isSettle;
    },
    'the last monster falls',
    60,
  );
  // Both ways of ending a fight early are tried inside that gap, and the level must count all the
  // same.
  battle.copyFightView.jumpCb?.();
  battle.copyFightView.timeOverCb?.();
  await play.until(() => !!play.find('rewardView'), 'the rewards show');
  expect(play.player.info.copyLevel).toEqual({ [CopyTypeDiamond]: 1 });
});

test.each([
  ['copyEnd', 'cut'],
  ['copyEnd', 'drop'],
  ['copyFight', 'cut'],
] as const)('a victory counts, and once, when the answer to %s is lost by "%s"', async (request, fault) => {
  const play = await startPlay();
  await openDiamonds(play);
  await play.tap('jarCopy/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins');
  play.server.faults.plan(`connector.copyHandler.${request}`, fault);
  await win(play);
  // Leaves time for whatever is sent again after the lost answer; a victory counted twice would
  // show by now as one ticket and level 2.
  await play.run(5);
  expect([play.player.items[TICKET], play.player.info.copyLevel]).toEqual([2, { [CopyTypeDiamond]: 1 }]);
  expect(play.text('jarCopy')).toContain('第2层');
  expect(fight()).toBeUndefined();
  expectAgreement(play);
});

test('a fight that is lost or cannot be loaded leaves the way free for the next one', async () => {
  // The pattern covers the errors that this test brings about itself.
  const play = await startPlay({ errors: /载入战斗失败|jarFight|monster/ });
  await openDiamonds(play);
  play.missing = /jarFight/;
  await play.tap('jarCopy/挑战', 1);
  expect(fight()).toBeUndefined();
  // Nor does a fight begin without one of its monsters, though others would come first.
  const last = sysData.sysCopy.getLevelRef(CopyTypeDiamond, 1)!.baseCamp.at(-1)!;
  // An entry of a camp starts with the monster's id. The last entry of the last camp is the one
  // that the fight would need latest.
  const [bossId] = sysData.sysMonster.findCampById(last).Monstercamp!.at(-1)!;
  // A monster kept from an earlier fight could be taken without loading its model, and the gap
  // would go unnoticed.
  enemyCache.clear();
  play.missing = new RegExp(`monster/${sysData.sysMonster.findMonsterById(bossId)!.modle}`);
  await play.tap('jarCopy/挑战', 1);
  expect([fight(), play.text('tipsNode')]).toEqual([undefined, expect.stringContaining('战斗载入失败')]);
  play.missing = undefined;
  await play.tap('jarCopy/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins');
  await play.run(2);
  const hero = fight()!.ff.main!;
  // Ten times his health, so that one blow is enough.
  hero.dedHp(hero.hp * 10);
  await play.until(() => !!play.find('battleFail'), 'there is advice');
  expect([fight(), play.player.items[TICKET]]).toEqual([undefined, 3]);
  await play.run(0.5);
  await closeAdvice(play);
  await play.tap('jarCopy/挑战', 1);
  await play.until(() => !!fight(), 'the next fight begins');
  await play.run(2);
  const { ff } = fight()!;
  ff.main!.dedHp(ff.main!.hp * 10);
  // Waits for the pause only and not for the advice, so that the tap on the exit falls between the
  // defeat and the advice.
  await play.until(() => ff.pause, 'that is lost, too');
  await play.tap('退出', 1);
  expect([fight(), !!play.find('battleFail')], 'who does not wait is told all the same').toEqual([
    undefined,
    true,
  ]);
});

test('whoever looks where to get diamonds is led to their copy', async () => {
  const play = await startPlay();
  play.unlock(Functions.DIAMOND_COPY);
  await play.reload();
  showPropSourceView(ItemIdStatic.ItemIdGold);
  await play.until(() => !!play.find('勾玉副本'), 'the sources show');
  await play.run(0.5);
  const sources = game.scene.getComponentsInChildren(CommonSourceItem);
  await play.tap(sources.find(({ txt_name }) => txt_name.text === '勾玉副本')!.btn_go, 0.5);
  expect(play.views()).toContain('jarCopy');
});

test('the box copy asks for no ticket, though there may be some for it, and says when its next level opens', async () => {
  const play = await startPlay();
  const box = sysData.sysCopy.getCopyRefById(CopyType.CopyTypeBox)!;
  // The table is shared and outlives this test, so the item is taken off again even when an
  // expectation fails. It is registered before the change for the same reason.
  onTestFinished(() => void delete box.item);
  box.item = TICKET;
  play.player.items[TICKET] = 0;
  await openCopy(play, Functions.BOX_COPY);
  await play.tap('jarCopy/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins');
  // Finds the first level that opens later than today; one without a condition counts as day 0 and
  // is open. The index is also the number of levels before it: with days 0, 0 and 2 on day 1 it is
  // 2, so two levels count as won and the third, a day away, is next.
  const next = box.copyLevelRefs.findIndex(({ unlockingConditions: day = 0 }) => day > getServerOpenDay());
  play.player.info.copyLevel = { [CopyType.CopyTypeBox]: next };
  await openCopy(play, Functions.BOX_COPY);
  await play.tap('jarCopy/挑战', 1);
  expect([fight(), play.text('tipsNode')]).toEqual([undefined, expect.stringMatching(/1天后开放/)]);
});

test('tickets that have come since the login are there when the copy opens', async () => {
  const play = await startPlay();
  play.player.items[TICKET] = 0;
  play.player.info.copyLevel = { [CopyTypeDiamond]: 3 };
  // In seconds, while the clock counts milliseconds: the next ticket is due ten minutes from now.
  play.player.ticketTimes = { [CopyTypeDiamond]: Math.floor(play.clock.server.now() / 1000) + 600 };
  await openDiamonds(play);
  expect(play.text('jarCopy')).toContain('0/3');
  await play.tap('jarCopy/back', 1);
  // Exactly the ten minutes until the ticket. The copy is then opened again without a reload, so
  // the client cannot have the ticket from its login.
  play.clock.advance(600_000);
  sysData.sysFuncOpen.goHome(Functions.DIAMOND_COPY);
  await play.run(1);
  expect(play.text('jarCopy')).toContain('1/3');
  // A card that comes meanwhile makes room for more.
  vi.spyOn(playerData.activityRechargeData, 'cardBonus').mockReturnValue(1);
  overallEventTarget.emit('UpdateActivityRecharge');
  // Each card now adds 1, and two cards count for the diamond copy, so the limit rises from 3 to 5
  // while the one ticket stays.
  expect(play.text('jarCopy')).toContain('1/5');
  // The level that he looks at stays, whatever is counted elsewhere.
  await play.tap('jarCopy/btn_left');
  // Three levels are won, so the copy opened at the fourth, and one step to the left is the third.
  // Drawing anew on this event must not jump back.
  overallEventTarget.emit('CycleTimeChange', 0);
  expect(play.text('jarCopy')).toContain('第3层');
});

test('in the halo copy the hero wins a buff before each wave, and fights with all of them', async () => {
  const play = await startPlay();
  await openCopy(play, Functions.HALO_COPY);
  await play.tap('jarCopy/挑战', 3);
  const hero = fight()!.ff.main!;
  // The hero may bring buffs of his own, so only the growth of their number is compared.
  const before = hero.getAllBuff().length;
  // No monster comes before the choice is made.
  expect(fight()!.ff.B).toEqual([]);
  await play.tap(fight()!.copyFightView.choice.buffItems[0]!.node, 1);
  expect([hero.getAllBuff().length > before, fight()!.ff.B.length > 0]).toEqual([true, true]);
  expect(fight()!.copyFightView.wonBuffs.children).toHaveLength(1);
  // The newest buff is last in the list. It is held here to see after the second choice that it is
  // still the same living one and was not made anew.
  const [won] = hero.getAllBuff().slice(-1);
  for (const unit of [...fight()!.ff.B]) unit.dedHp(unit.hp);
  await play.until(() => fight()!.copyFightView.choice.isOver, 'the next buffs are offered');
  await play.tap(fight()!.copyFightView.choice.buffItems[0]!.node, 1);
  // What the first one has gathered so far stays.
  expect([won!.valid, fight()!.copyFightView.wonBuffs.children.length]).toEqual([true, 2]);
  await win(play);
  await play.until(() => !!play.find('rewardView'), 'the rewards show');
});

test('whoever chooses his skills himself casts each of them once, and not before it has cooled', async () => {
  const play = await startPlay();
  await openDiamonds(play);
  await play.tap('jarCopy/挑战', 3);
  const { ff, copyFightView: view } = fight()!;
  // So much health that no monster dies and the fight cannot end while the skill is watched.
  for (const monster of ff.B) monster.setHealth(1e9);
  await play.tap('自动', 0.1);
  const [slot] = view.node.getComponentsInChildren(SkillSlot);
  const skill = ff.main!.skills!.find(({ skillItem }) => skillItem === slot)!;
  // The skill must be ready before the spy is set; otherwise the quiet seconds that follow would
  // prove only that it was cooling.
  await play.until(() => skill.time <= 0, 'it has cooled', 30);
  const casts = vi.spyOn(skill, 'useSkill');
  await play.run(3);
  expect(casts).toHaveBeenCalledTimes(0);
  await play.tap(slot!.node, 3);
  // It is cooling now.
  await play.tap(slot!.node, 3);
  // Two taps, one cast: the second came while the skill was cooling.
  expect([casts.mock.calls.length, skill.auto]).toEqual([1, false]);
});

test('a team sees the same fight on each of its clients, however long that takes to load', async () => {
  const play = await startPlay();
  const fights: string[] = [];
  for (const own of [1, 2]) {
    vi.spyOn(playerData, 'getPlayerId').mockReturnValue(own);
    // Made anew with the same seed for each client, so both get the same sequence of numbers.
    const dice = new RandomX(0);
    const opening = openCopyFight({
      title: '幽暗城池',
      seconds: 120,
      monsterGroups: [20_012, 20_021],
      level: 10,
      hasEntrances: false,
      team: [veteran(1, 1), veteran(2, 3)],
      // The first roll picks the side and the second the distance: 80 and then 1 gives 8, 30 and
      // then 1 gives -8. Both clients agree only if they ask for places in the same order.
      place: () => (dice.seedRandom(0, 100) > 50 ? 1 : -1) * (7 + dice.seedRandom(0, 2)),
    });
    // Only the first client has to load the monsters.
    const running = (await play.wait(opening))!;
    const { ff, copyFightView: view } = running;
    const states: number[] = [];
    while (ff.valid) {
      // Paused frames are left out, because their number depends on how long loading takes.
      if (!ff.pause) states.push(...ff.A.map(({ hp }) => hp), ...ff.B.map(({ hp }) => hp));
      await play.run(1 / 30);
    }
    // Both groups of monsters have had their turn.
    expect(running.baseCampIndex).toBe(2);
    // Equal neighbours are dropped, so 50, 50, 40 becomes 50, 40, and the time on the view's clock
    // goes in front.
    fights.push(`${view.getTime()}: ${states.filter((hp, i) => hp !== states[i - 1]).join()}`);
  }
  // Two records with next to nothing in them would also be equal, so the first must have some
  // length.
  expect(fights[0]!.length).toBeGreaterThan(100);
  expect(fights[1]).toBe(fights[0]);
});
