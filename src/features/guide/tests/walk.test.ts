/*
 * Plays the game through a test bench and checks where the guide mask points, when it shows and
 * what ends it. Each test sets up state, lets time run, taps nodes by name or reference and reads
 * the mask. play, mask and head are shared and made anew before each test; comeHome reloads the
 * game in between and fetches the mask again. Some tests drive the mask directly through point,
 * others let the home screen or an event start the guide.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { Node } from '#engine/node';
import { Button } from '#engine/ui/button';
import { EquipView } from '#features/equipment/screen/equip-view';
import { type GuideMask, guideMask } from '#features/guide/guide-mask';
import { introductions } from '#features/guide/introductions';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { type Play, startPlay } from '#tests/play/bench';
import { unlockAll } from '#tests/play/unlock';
import { HomeInfo } from '#ui/home/info/home-info';
import { HomeGuide } from '#ui/home/slots';
import { viewManage } from '#ui/views/view-manage';

/**
 * Key in the memory of the game; while it is set, no guide shows.
 */
const OFF = 'skip_new_player_guide';
/**
 * Keys in guideData, where the progress of each guide is kept as a number.
 */
const [BETTER_DROP, AUTO_OPENING, PRACTICE] = [6, 13, 20];

let play: Play;
let mask: GuideMask;
let head: Node;

/** Somebody who has the first steps behind him. */
beforeEach(async () => {
  // The pattern names the one kind of error that a test here provokes on purpose: a guide to
  // something that can't be clicked.
  play = await startPlay({ errors: /引导了无法点击的对象/ });
  await play.run(2);
  // Guides would stay off if this key were left in place.
  play.memory.delete(OFF);
  Object.assign(playerData.guideData, { [GuideType.First]: 4, [AUTO_OPENING]: 2 });
  mask = guideMask()!;
  head = play.find('toxiang')!;
});

/**
 * The target has to be set before the guide opens, and the short run gives the mask time to act on
 * it. The arguments are those of setTargetNode; the third one forces the guide.
 */
async function point(...guide: Parameters<GuideMask['setTargetNode']>): Promise<void> {
  mask.setTargetNode(...guide);
  mask.openGuide();
  await play.run(0.1);
}

test('a guided tap is told once, and the button has its own handler again', async () => {
  const told = vi.fn(() => mask.close());
  const [binding] = head.getComponent(Button)!.clicks;
  const own = binding!.method;
  mask.clickCB = told;
  await point(head);
  // While the guide is up the binding carries another method name, which is how the tap gets to
  // the guide first.
  expect(binding!.method).not.toBe(own);
  await play.tap(head);
  const menu = play.find('homeView')!.getComponent(HomeInfo)!.menu.node;
  // One tap does both: the guide hears of it and the menu of the button opens.
  expect([told.mock.calls.length, binding!.method, menu.active, mask.isGuide]).toEqual([1, own, true, false]);
  // With the menu shut again, a second tap shows that the button still works and that the guide is
  // not told twice.
  menu.active = false;
  await play.tap(head);
  expect([told.mock.calls.length, menu.active]).toEqual([1, true]);
});

test('a forced guide lets nothing else be touched; another one goes with the next touch', async () => {
  await point(head);
  // The mask lies over the other button, so the bench refuses the tap and the guide stays.
  await expect(play.tap('自动开箱')).rejects.toThrow('covered by');
  expect(mask.isGuide).toBe(true);
  mask.close();
  expect(mask.node.active).toBe(false);

  await point(head, null, false);
  // A touch right after an unforced guide has opened leaves it up. The one a second later ends it
  // and still reaches the button below, so equip_auto opens.
  await play.tap('quest');
  expect(mask.isGuide).toBe(true);
  await play.run(1);
  await play.tap('自动开箱', 0.5);
  expect([mask.isGuide, play.views()]).toEqual([false, ['homeView', 'equip_auto']]);
});

test('the screen is as dark as the guide is urgent, and the hand points from where there is room', async () => {
  const button = play.find('箱子 Lv.1')!.parent!;
  // A forced guide has shade 185 with a fourth argument and 100 without, and an unforced one has
  // 1. A sixth argument sets the shade itself: 255 gives 255 even when the guide is not forced. A
  // hand of -1 is mirrored.
  const cases: [guide: Parameters<GuideMask['setTargetNode']>, shade: number, hand: number][] = [
    [[head, null, true, 139], 185, 1],
    [[button, null, true], 100, -1],
    [[head, null, false], 1, 1],
    [[head, null, false, 0, 0, 255], 255, 1],
  ];
  for (const [guide, shade, hand] of cases) {
    await point(...guide);
    expect([mask.shadow.opacity, mask.shou.scaleX]).toEqual([shade, hand]);
  }
});

test('a place that is no button needs a frame, and then takes the tap itself', async () => {
  const place = play.find('combat')!;
  await point(place);
  // Without a click binding and without a frame there is nothing to tap, so one error is noted and
  // no guide shows.
  expect([mask.isGuide, play.errors.length]).toEqual([false, 1]);
  const told = vi.fn(() => mask.close());
  mask.clickCB = told;
  // The fifth argument, 3, picks the frame. The hand is then hidden and node_hit takes the tap in
  // place of the target.
  await point(place, null, true, 139, 3);
  expect(mask.shou.active).toBe(false);
  await play.tap(mask.node_hit);
  expect([told.mock.calls.length, mask.isGuide]).toEqual([1, false]);
});

test('a guide ends when its place goes, and never shows when guides are off', async () => {
  const row = play.find('quest')!;
  await point(row);
  // Hiding the target is enough to end the guide; nobody calls close.
  row.active = false;
  await play.run(0.1);
  expect(mask.isGuide).toBe(false);
  row.active = true;
  // The place is visible again, so the key alone keeps the guide from showing.
  play.memory.set(OFF, '1');
  await point(row);
  expect(mask.isGuide).toBe(false);
});

test('a guide gives way to what opens over its place, and waits for the menu to close', async () => {
  await point(head);
  sysData.sysFuncOpen.openGameNoticeView();
  await play.run(1);
  // The notice has opened as a second view over the home screen, and the guide to head is gone.
  expect([mask.isGuide, play.views().length]).toEqual([false, 2]);
  await play.tap('close');

  // This opens the menu. Enough experience for the next level then gives exGuide a reason to show
  // a guide.
  await play.tap(head);
  playerData.bag.setPopNum(ItemIdStatic.ItemIdExp, sysData.sysHero.findByExpLevelRef(1)!.consume);
  play.find('homeView')!.getComponent(HomeGuide)!.exGuide();
  await play.run(2);
  expect(mask.isGuide).toBe(false);
  // exGuide is not called again: the guide asked for while the menu was open shows by itself once
  // it closes.
  play.find('homeView')!.getComponent(HomeInfo)!.menu.onclickClose();
  await play.run(2);
  expect(mask.isGuide).toBe(true);
});

test('beginners are shown what there is to do whenever they rest', async () => {
  play.find('homeView')!.getComponent(HomeGuide)!.exGuide();
  for (let rest = 0; rest < 2; rest++) {
    // Seven seconds after the tap there is no guide yet, and three more bring an unforced one. The
    // second round shows that a tap ends it and that the waiting starts over.
    await play.tap('箱子 Lv.1', 7);
    expect(mask.isGuide).toBe(false);
    await play.run(3);
    expect([mask.isGuide, mask.force, mask.pTargetNode?.name]).toEqual([true, false, 'startNode']);
  }
});

test('the task shows the way also in the middle of a fight', async () => {
  await play.tap('quest');
  expect(mask.pTargetNode?.name).toBe('boxButton');
  // Closed by hand so that the next target can come from the second tap on the quest alone.
  mask.close();
  await play.tap('出战', 3);
  await play.tap('quest');
  expect(mask.pTargetNode?.name).toBe('strikeNode');
});

test('who can strengthen his equipment is shown so, once there is a way to do it', async () => {
  playerData.equip.drawEquip([{ id: 1, equip_id: 101, quality: 1, skin_sort: 1, attr: {} }]);
  playerData.equip.wearEquip(1);
  playerData.role._roleData.boxLevel = 3;
  // Stands for a game in which there is no way to strengthen anything: the same event shows
  // nothing now and a guide once the mock is gone.
  const has = vi.spyOn(sysData.sysFuncOpen, 'hasScreen').mockReturnValue(false);
  overallEventTarget.emit('GuideStrengMsg');
  has.mockRestore();
  expect(mask.isGuide).toBe(false);
  overallEventTarget.emit('GuideStrengMsg');
  await play.run(0.1);
  expect(mask.isGuide).toBe(true);
  await play.tap(mask.pTargetNode!);
  // A function, as the progress has to be read anew after each tap.
  const step = () => playerData.guideData[GuideType.StrengEquip];
  expect(step()).toBe(1);
  const pointed: string[] = [];
  // Taps whatever is pointed at until the progress reaches the given number, and notes the names
  // on the way. A guide with a frame takes its tap on node_hit, others on the target.
  const followTo = async (last: number) => {
    while (step() !== last) {
      await play.until(() => mask.isGuide, 'the next place is shown');
      await play.run(0.5);
      pointed.push(mask.pTargetNode!.name);
      await play.tap(mask.rectId ? mask.node_hit : mask.pTargetNode!, 0.3);
    }
  };
  await followTo(3);
  expect(pointed).toEqual(['strengthButton', 'parts', 'rect_mid', 'node_streng']);

  // What the attempt would take is missing: its sources show until the player has read them.
  await play.run(0.5);
  playerData.equipUpgrades.updateEquipUpgradeInfo(1, { type: 1, lv: 5 });
  viewManage.getTopView()!.close();
  // Emptied in place, as followTo goes on writing to the same array.
  pointed.length = 0;
  await followTo(4);
  expect(pointed).toEqual(['gemTab', 'stone_up', 'stone_down']);
});

test('the first better drop is to be worn; the settings of automatic opening lead to the start', async () => {
  const piece = { equip_id: 101, quality: 1, skin_sort: 1 };
  const [worn, better] = [
    { ...piece, id: 1, attr: {} },
    { ...piece, id: 2, attr: { 1: 50 } },
  ];
  // The same two pieces go into play.player and playerData: the worn one in slot 1, the better one
  // in slot 0.
  play.player.equips.push({ ...worn, slot: 1 }, { ...better, slot: 0 });
  playerData.equip.drawEquip([worn]);
  playerData.equip.wearEquip(1);
  playerData.equip.drawEquip([better]);
  EquipView.instance!.toequipPopAny();
  await play.until(() => mask.isGuide, 'the wear button is shown');
  await play.run(0.5);
  await play.tap(mask.pTargetNode!, 1);
  // The tap on the guided button has put piece 2 in the place of piece 1 and moved the progress
  // from nothing to 1.
  expect([playerData.guideData[BETTER_DROP], playerData.equip.getEquipSlot1().map(({ id }) => id)]).toEqual([
    1,
    [2],
  ]);

  // Undoes the value 2 from the setup, so that the guide to automatic opening runs once more.
  // Pressing start brings it back to 2.
  playerData.guideData[AUTO_OPENING] = 0;
  await play.tap('自动开箱', 1);
  await play.tap(mask.node_hit, 0.5);
  expect([mask.isGuide, mask.pTargetNode?.name]).toEqual([true, 'nodeOpen']);
  await play.tap('equip_auto/开始', 0.5);
  expect([mask.isGuide, playerData.guideData[AUTO_OPENING]]).toEqual([false, 2]);
});

test('the home screen shows the first guide that applies, or else tells others that it is free', async () => {
  const free = vi.fn();
  // The mock is handler and owner at once, which lets offOwner remove it at the end.
  overallEventTarget.on('GuideStrengMsg', free, free);
  const guide = play.find('homeView')!.getComponent(HomeGuide)!;
  // During a review exGuide neither points at anything nor tells others that it is free.
  playerData.isReview = true;
  guide.exGuide();
  playerData.isReview = false;
  expect(free).not.toHaveBeenCalled();
  guide.exGuide();
  expect([free.mock.calls.length, mask.isGuide]).toEqual([1, false]);

  playerData.bag.setPopNum(ItemIdStatic.ItemIdExp, sysData.sysHero.findByExpLevelRef(1)!.consume);
  guide.exGuide();
  // Now a guide applies, so the count stays at 1 from the call before.
  expect([free.mock.calls.length, mask.isGuide, mask.pTargetNode?.name]).toEqual([1, true, 'touxian_node']);
  // While one shows there is no other, and nobody is told anything.
  guide.exGuide();
  expect(free.mock.calls.length).toBe(1);
  overallEventTarget.offOwner(free);
});

test('the view of the level explains itself in steps, each of them once', async () => {
  const step = () => playerData.guideData[GuideType.UpLevel];
  playerData.guideData[GuideType.UpLevel] = 1;
  const { consume } = sysData.sysHero.findByExpLevelRef(1)!;
  // Set on both sides, in play.player and in the bag, as the level is paid for through the server.
  play.player.items[ItemIdStatic.ItemIdExp] = consume;
  playerData.bag.setPopNum(ItemIdStatic.ItemIdExp, consume);
  await play.tap('touxian_node', 1);
  // Opening the view has moved the progress from 1 to 2 and shows text 137.
  expect([step(), mask.isGuide, mask.desId]).toEqual([2, true, 137]);
  await play.tap(mask.node_hit, 1);
  // However long the answer takes, he is not led to a second level that he cannot pay.
  play.server.faults.plan('connector.playerHandler.onLevelUp', { delay: 800 });
  await play.tap(mask.pTargetNode!, 0.5);
  // Half a second after the tap the answer, delayed by 800 ms, is still out and no guide shows.
  // After one more second the progress is 5.
  expect(mask.isGuide).toBe(false);
  await play.run(1);
  expect([step(), mask.pTargetNode?.name]).toEqual([5, 'titleGround']);
  mask.close();
  viewManage.getTopView()!.close();
});

/** He comes back to a home screen of which he knows all but what stands under this key. */
async function comeHome(newTo: number): Promise<void> {
  const { First, Skill, Pet, SoulGame, StrengEquip } = GuideType;
  // Object.keys gives strings, so they are turned into numbers; otherwise the comparison with
  // newTo would never match and its guide would count as known too.
  const all = [...Object.keys(introductions).map(Number), First, Skill, Pet, SoulGame, StrengEquip];
  play.player.guides = Object.fromEntries(all.filter(key => key !== newTo).map(key => [key, 9]));
  await play.reload();
  // The reload builds a new mask, and the one from the setup would no longer tell anything.
  mask = guideMask()!;
  await play.until(() => mask.isGuide, 'he is led on, before anything is offered to him');
  await play.run(0.5);
}

test('the way to the practice room leads through the park, and ends when a halo practises', async () => {
  for (const id of [Functions.HOME_PARK, Functions.PRACTICE]) play.unlock(id);
  await comeHome(PRACTICE);
  // Four guides in a row, each reached by tapping the one before; those with a frame take the tap
  // on node_hit.
  for (const place of ['park_enter', 'park_entry', 'point', 'rect_node']) {
    expect(mask.pTargetNode?.name).toBe(place);
    await play.tap(mask.rectId ? mask.node_hit : mask.pTargetNode!, 2);
  }
  await play.tap('开始修炼', 2);
  expect(play.views()).toContain('practiceView');
  viewManage.closeAllView();
  await play.run(3);
  // What is on has waited for the end of the way.
  expect([play.views(), mask.isGuide]).toEqual([['homeView', 'activityActiveManorTipsView'], false]);
});

test('the way to the trial shows though it lies in a drawer, and a gift is offered after it', async () => {
  unlockAll(play.player);
  await comeHome(GuideType.Shilian);
  // Just the home screen is open, so nothing has been offered before the guide.
  expect([play.views(), mask.pTargetNode?.name]).toEqual([['homeView'], 'shilian_enter']);
  await play.tap(mask.pTargetNode!, 2);
  expect(play.views()).toContain('dungeon_view');
  viewManage.closeAllView();
  await play.until(() => play.views().includes('discountTipsView'), 'the gift is offered');
});

test('a new player of the soul sprites is led to them and through their first calls', async () => {
  play.unlock(Functions.SOUL_SPRITES);
  await comeHome(GuideType.SoulGame);
  // The same buttons are pointed at twice, once for each of the two calls.
  for (const place of ['sprite_way', 'callButtons', 'callButtons']) {
    expect(mask.pTargetNode?.name).toBe(place);
    await play.tap(mask.pTargetNode!, 2);
  }
  // Two are there, and a hand shows how to merge them.
  expect([mask.isGuide, play.find('move1') !== undefined]).toEqual([false, true]);
});
