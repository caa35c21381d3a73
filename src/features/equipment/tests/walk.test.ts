/*
 * Walks through opening boxes as a player does: one by one, automatically, and while he is away. A
 * test taps the box, waits for the popup with the drop and decides about it, with openBox and
 * decide as the common steps. Many tests read the client's side from playerData and the server's
 * from play.player, and let both be compared at the end. Others change just one side, or plan a
 * fault for the next answer, to see how the client finds its way back.
 */
import { expect, onTestFinished, test } from 'vitest';
import { AutoSelectItem } from '#features/equipment/auto/auto-select-item';
import { ClayPotSkinItem } from '#features/equipment/box-looks/clay-pot-skin-item';
import { EquipPop } from '#features/equipment/popup/equip-pop';
import type { EquipPopView } from '#features/equipment/popup/equip-pop-view';
import { AttrGroupType } from '#features/equipment/rows';
import { EquipView } from '#features/equipment/screen/equip-view';
import { LuckyBox } from '#features/equipment/screen/lucky-box';
import { AttrGroup } from '#features/equipment/stats/equip-stats';
import type { Fault } from '#server/connection/faults';
import { unlockLook } from '#server/looks';
import { reachedBy } from '#server/tasks';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { EquipButton, Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';
import { StatsItemCore } from '#ui/widgets/stats-item';

const { ItemIdBox, ItemIdCoin } = ItemIdStatic;

/**
 * The amount the client believes in, which may differ from the server's.
 */
const boxes = () => playerData.bag.getAmount(ItemIdBox);
/**
 * Gives a function, as until asks again and again; for an answer at once it is called a second
 * time.
 */
const isPopUp = (play: Play) => () => play.views().includes('equipPop');

async function openBox(play: Play): Promise<void> {
  // The button's label holds the amount, so it is read at the moment of the tap.
  await play.tap(`开箱 x${boxes()}`);
  await play.until(isPopUp(play), 'the drop shows');
  await play.run(0.5);
}

/** Says yes to the question whether something better may be sold. */
async function decide(play: Play, button: '装备' | '出售'): Promise<void> {
  await play.tap(`equipPop/${button}`, 0.3);
  // The question comes only for some drops, so its absence is no failure.
  if (play.find('confirmwindow')) await play.tap('confirmwindow/继续');
  await play.run(0.5);
}

test('boxes are opened one by one, and what drops is worn or sold', async () => {
  const play = await startPlay();
  await play.run(1);
  // Taken before the first piece, so the score has to rise by it.
  const before = playerData.attr.getFightScore();
  await openBox(play);
  await decide(play, '装备');
  expect(play.views()).toEqual(['homeView']);
  expect(playerData.equip.getEquipSlot1().length).toBe(1);
  await play.run(2);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(before);

  const coins = playerData.bag.getAmount(ItemIdCoin);
  await openBox(play);
  await decide(play, '出售');
  expect(playerData.bag.getAmount(ItemIdCoin)).toBeGreaterThan(coins);
  // The sold piece is gone from the server too, and the worn one is the only one left.
  expect(play.player.equips.length).toBe(1);
  expectAgreement(play);
});

test('a piece changes the fight score by what it has promised', async () => {
  const play = await startPlay();
  await play.run(1);
  const parts = sysData.sysEquip.partRef.length;
  // Also some that take the place of others.
  for (let i = 0; i < parts + 6; i++) {
    await openBox(play);
    // Read while the drop is still waiting: after the decision slot 0 no longer holds it, and the
    // score has moved.
    const before = playerData.attr.getFightScore();
    const promised = playerData.equip.combatCompare(playerData.equip.getEquipSlot0Id()[0]!).num;
    await decide(play, '装备');
    await play.run(1);
    // Less than 2 apart is allowed, for rounding on either side.
    expect(Math.abs(playerData.attr.getFightScore() - before - promised)).toBeLessThan(2);
  }
});

test('a piece that is replaced comes back when the player keeps old ones', async () => {
  const play = await startPlay();
  await play.run(1);
  // The current piece shows only when a drop meets a part that is already taken. Until then each
  // drop is worn, so a repeat must come at the latest when every part is filled.
  while (!play.find('当前装备')) {
    if (isPopUp(play)()) await decide(play, '装备');
    await openBox(play);
  }
  // The tap takes the tick off, so the replaced piece is not sold by itself.
  await play.tap('替换后自动出售旧装备');
  await decide(play, '装备');
  // The popup is up again, now for the old piece. Selling it leads back to the home screen.
  expect(isPopUp(play)()).toBe(true);
  await decide(play, '出售');
  expect(play.views()).toEqual(['homeView']);
  expectAgreement(play);
});

test('the buttons stay in place from drop to drop, and the wiser one is golden', async () => {
  const play = await startPlay();
  await play.run(1);
  const piece = { equip_id: 101, quality: 1, skin_sort: 1 };
  // Drawn and worn on the client alone, so the comparison does not hang on what a box gives.
  playerData.equip.drawEquip([{ ...piece, id: 1, attr: { 1: 50 } }]);
  playerData.equip.wearEquip(1);
  // Shows a drop with these attributes, notes where the wear button is and how it looks, then
  // sells the drop and closes the popup so that the next look starts afresh.
  const look = async (attr: Record<number, number>) => {
    playerData.equip.drawEquip([{ ...piece, id: 2, attr }]);
    EquipView.instance!.toequipPopAny();
    await play.run(1);
    const popup = play.find('equipPop')!.getComponent(EquipPop)!;
    const { wearGround } = popup;
    const place = Math.round(wearGround.node.worldPosition.y);
    playerData.equip.sellEquip([2]);
    popup.close();
    await play.run(0.5);
    return { place, wear: wearGround.frame?.name };
  };
  // Against the worn 50, a piece with 10 makes wearing the plain choice, and one with more of
  // everything makes it golden.
  const worse = await look({ 1: 10 });
  const better = await look({ 1: 100, 2: 900, 3: 50, 4: 10, 14: 500, 15: 500, 27: 500 });
  expect([worse.wear, better.wear]).toEqual(['kit/button_blue', 'kit/button_gold']);
  // One attribute against seven: the text grows, but the button must not move with it.
  expect(Math.abs(better.place - worse.place)).toBeLessThan(2);
});

test('two quick taps decide about one drop', async () => {
  const play = await startPlay();
  await play.run(1);
  // Four drops at once, so that a tap which slips through would hit the next one.
  EquipView.instance!.openBox(4);
  await play.until(isPopUp(play), 'the drops show');
  await play.run(0.5);
  const waiting = () => playerData.equip.getEquipSlot0Id().length;
  // With the answer held back, the second tap falls into the time in which the first is still
  // undecided.
  play.server.faults.plan('connector.equipHandler.equipDress', { delay: 400 });
  await play.tap('equipPop/装备');
  await decide(play, '装备');
  // Four drops have become three and not two: both taps were about the same one.
  expect([waiting(), isPopUp(play)()]).toEqual([3, true]);
  play.server.faults.plan('connector.equipHandler.equipSell', { delay: 400 });
  await play.tap('equipPop/出售');
  if (play.find('confirmwindow')) await play.tap('confirmwindow/继续');
  await decide(play, '出售');
  // The same holds for selling, from three to two.
  expect([waiting(), isPopUp(play)()]).toEqual([2, true]);
  // The coins cover nothing of the next drop.
  expect(play.find('equipPop/behind')!.children.length).toBeGreaterThan(0);
  expectAgreement(play);
});

test('a drop comes up once by itself, and not while the player is shown what to tap', async () => {
  const play = await startPlay();
  await play.run(1);
  await openBox(play);
  // Closed without a decision, so the drop still waits.
  await play.tap('equipPop/close');
  await play.tap('自动开箱', 1);
  // Coming back from another view is a moment at which waiting drops could show. This one has been
  // shown already and stays away.
  await play.tap('equip_auto/close', 2);
  expect(play.views()).toEqual(['homeView']);
  await openBox(play);
  await decide(play, '装备');

  const guide = viewManage.guideMask!;
  await play.tap(`开箱 x${boxes()}`, 0.5);
  // Set after the tap and before the popup is up, so the drop arrives while the guide is on.
  guide.isGuide = true;
  await play.run(4);
  expect(play.views()).toEqual(['homeView']);
  // The drop was only held back: it shows without another tap.
  guide.isGuide = false;
  await play.until(isPopUp(play), 'the drop shows');
});

test('a drop that the player has decided about does not come up again', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.tap(`开箱 x${boxes()}`, 0.5);
  // As when another view closes.
  EquipView.instance!.toequipPopAny();
  await play.run(0.5);
  await decide(play, '装备');
  await play.run(2);
  expect(play.views()).toEqual(['homeView']);
  await openBox(play);
});

test('precious pieces have a light as large as their card', async () => {
  const play = await startPlay();
  await play.run(1);
  const opening = new Promise<EquipPopView>(resolve =>
    viewManage.shortLoad(DRD.viewObject.equipPopView, resolve),
  );
  const view = await play.wait(opening);
  view.show();
  const { card } = view;
  // Shows a piece of this quality on the same card and lists the lights under its frame, hidden
  // ones included.
  const lights = async (quality: number) => {
    card.show({ id: 1, equip_id: 101, quality, skin_sort: 1 }, '');
    await play.run(0.2);
    return card.frame.node.children.map(({ name, active }) => `${name} ${active}`);
  };
  // The order of these calls counts. Quality 5 gets its light, quality 1 hides it, quality 4 adds
  // one of its own, and at 5 the first light is used again instead of a third being made.
  expect(await lights(5)).toEqual(['ka_beiguang_5 true']);
  const { scaleX, scaleY } = card.frame.node;
  // The light takes its size from the scale of the frame, so 184 by 386 times that scale must give
  // the size of the card.
  expect([184 * scaleX, 386 * scaleY]).toEqual([card.node.width, card.node.height]);
  expect(await lights(1)).toEqual(['ka_beiguang_5 false']);
  expect(await lights(4)).toEqual(['ka_beiguang_5 false', 'ka_beiguang_4 true']);
  expect(await lights(5)).toEqual(['ka_beiguang_5 true', 'ka_beiguang_4 false']);
});

test.each<Fault>([{ delay: 0 }, 'cut'])(
  'a look that is bought while it is tried on stays (%s)',
  async fault => {
    const play = await startPlay({ errors: /外观/ });
    const look = sysData.sysSet.getDressSumById(13_003)!;
    // The look is tried on and ends 20 seconds from now.
    unlockLook(play.player, look, getSecond() + 20);
    await play.reload();
    await play.give(...look.default!);
    viewManage.open('view/clayPotSkinView', view => view.init());
    await play.run(0.5);
    // Searched by name at every call, so that what is read is the item as it is shown now.
    const item = () =>
      play
        .find('clayPotSkinView')!
        .getComponentsInChildren(ClayPotSkinItem)
        .find(({ lookName }) => lookName.text === look.name)!;
    // On trial the look can still be bought, and the time left is shown beside it.
    expect([item().unlockButton.active, item().timeLeft.text]).toEqual([
      true,
      expect.stringContaining('剩余'),
    ]);
    play.server.faults.plan('connector.equipHandler.skinActive', fault);
    await play.tap(item().unlockButton, 10);
    const isShown = () => [item().unlockButton.active, item().seat.locked];
    expect(isShown()).toEqual([false, false]);
    // With the 10 seconds after the tap this goes past the 20 of the trial, so a look that is
    // still unlocked was really bought.
    await play.run(12);
    expect([...isShown(), playerData.role.getIsUnlock(SkinType.box, look.id)]).toEqual([false, false, true]);
    // The home screen draws the box as the player has chosen it, even if he hears of that by the next login alone.
    play.server.faults.plan('connector.equipHandler.skinSortSet', fault);
    await play.tap(item().wearButton, 10);
    expect([item().wornMark.active, EquipView.instance!.boxPicture.frame?.name]).toEqual([true, look.icon]);
  },
);

test('all that the hero is worth is listed by kinds', async () => {
  const play = await startPlay();
  await play.run(1);
  const { fin_atk, fin_hp, fin_def } = playerData.getAttr();
  // The home screen shows attack, life and defence in this order.
  expect(EquipView.instance!.stats.map(({ text }) => text)).toEqual([fin_atk, fin_hp, fin_def].map(String));
  EquipView.instance!.onclickButton(null, String(EquipButton.Stats));
  const { attr } = sysData.sysEquip;
  const special = attr.filter(({ type }) => type === AttrGroupType.special);
  // Rows with show at 1 are left out, so the whole special group becomes empty. The table is
  // shared by all tests and has to be put back to 0.
  for (const row of special) row.show = 1;
  onTestFinished(() => {
    for (const row of special) row.show = 0;
  });
  await play.run(4);
  const groups = play.find('equipStats')!.getComponentsInChildren(AttrGroup);
  // A group without rows is switched off, which is why its title is missing below.
  const titles = groups.filter(({ node }) => node.active).map(({ title }) => title.text);
  expect(titles).toEqual(['最终属性', '稀有属性', '基础属性']);
  const listed = groups.flatMap(({ rows }) => rows.getComponentsInChildren(StatsItemCore));
  const shown = attr.filter(({ show }) => show !== 1);
  // Sorted, as only the set counts: every row that may be shown is there once, and no other.
  expect(listed.map(({ id }) => id.text).sort()).toEqual(shown.map(({ name }) => name).sort());
});

test('automatic opening is set up by lists that hang at their settings, and begins when the server has heard', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.tap('自动开箱', 0.5);
  // The label lies two levels below the setting that takes the tap.
  const setting = play.find('【普通】或以上')!.parent!.parent!;
  await play.tap(setting, 0.5);
  const { panel } = play.find('autoSelect_item')!.getComponent(AutoSelectItem)!;
  // Half the height below the middle is the lower edge, where the top of the list has to hang: for
  // a middle at 300 and a height of 40 that is 280.
  const foot = setting.worldPosition.y - setting.height / 2;
  expect([panel.worldPosition.x, panel.worldPosition.y]).toEqual([setting.worldPosition.x, foot]);
  await play.tap('autoSelect_item/【精良】', 0.5);
  play.server.faults.plan('connector.equipHandler.autoSetting', 'drop');
  await play.tap('equip_auto/开始', 10);
  // Without an answer the settings stay open and nothing begins, so the player can tap again.
  expect([play.views(), playerData.role.getAutoData().autoType]).toEqual([['homeView', 'equip_auto'], false]);
  await play.tap('equip_auto/开始', 0.5);
  expect([play.views(), playerData.role.getAutoData().autoType]).toEqual([['homeView'], true]);
  // The chosen quality has reached the server as 3.
  expect(play.player.wishes.quality).toBe(3);
});

test('the speed-up of automatic opening opens more boxes while the month card lasts, and none after it', async () => {
  // Counts the boxes opened in the same 120 seconds for a month card bought so many days ago.
  const openedWith = async (daysAgo: number) => {
    const play = await startPlay();
    const buyTime = play.server.now - daysAgo * DAY;
    play.player.privileges = { [PRIVILEGE_CARD_ID.MONTH_CARD]: { buyTime, buyReward: 0, buyCount: 1 } };
    // More than can be opened in that time, so the supply does not decide the result.
    play.player.items[ItemIdBox] = 10_000;
    await play.reload();
    await play.run(1);
    await play.tap('自动开箱', 0.5);
    await play.tap('equip_auto/开始');
    // Switched on in both runs, so the card makes the difference.
    playerData.role.getAutoData().accelerate = true;
    // No drop stops him.
    play.player.wishes.quality = 99;
    await play.run(120);
    return reachedBy(play.player, TaskConditionType.alone_openBox);
  };
  // After 99 days the card has run out, after one day it still lasts.
  const [usual, hurried] = [await openedWith(99), await openedWith(1)];
  // A fifth more at least: 100 boxes without the card ask for more than 120 with it.
  expect(hurried).toBeGreaterThan(1.2 * usual);
});

test('automatic opening stops for what is better, and when the boxes are used up', async () => {
  const play = await startPlay();
  play.player.info.boxLevel = 16;
  await play.reload();
  await play.run(1);
  await play.tap('自动开箱', 0.5);
  await play.tap('equip_auto/开始');
  playerData.role.getAutoData().num = 10;
  const isOver = () => play.find('获取途径') !== undefined;
  while (!isOver()) {
    // Ends for a popup or for the end of the boxes, so the next line has to ask which it was.
    // Without that, the comparison would look for a drop that is not there.
    await play.until(() => isPopUp(play)() || isOver(), 'a drop is worth a decision', 300);
    if (isOver()) break;
    // A popup during automatic opening must be about something better.
    expect(playerData.equip.combatCompare(playerData.equip.getEquipSlot0Id()[0]!).type).toBe(true);
    await decide(play, '装备');
  }
  // Having no boxes left also switches automatic opening off.
  expect([boxes(), playerData.role.getAutoData().autoType]).toEqual([0, false]);
  expectAgreement(play);
});

test('automatic opening stops when the arena tickets are full, and goes on by the wishes of this device', async () => {
  const play = await startPlay();
  await play.run(1);
  Object.assign(playerData.role.getAutoData(), { quality: 3, scroll: true });
  // One drawing goes through with these wishes before the server's copy is changed behind the
  // client's back.
  await play.wait(EquipView.instance!.autoRun.drawBox());
  play.player.wishes.quality = 1;
  await play.reload();
  await play.run(1);
  // Opening goes on after the login, and the server has the 3 of this device again instead of its
  // own 1.
  expect([playerData.role.getAutoData().autoType, play.player.wishes.quality]).toEqual([true, 3]);
  // With a limit of 0 the tickets count as full at once.
  Object.assign(playerData, { arenaData: { maxTickets: 0 } });
  await play.until(
    () => play.find('挑战卷已满，是否前往竞技场挑战') !== undefined,
    'the arena is offered',
    60,
  );
  expect(playerData.role.getAutoData().autoType).toBe(false);
});

const OPEN = 'connector.equipHandler.openBox';

test.each<[string, Fault]>([
  ['lost', 'drop'],
  ['garbled', 'garble'],
  ['cut off with the connection', 'cut'],
])('a drop whose answer is %s is not lost', async (_, fault) => {
  const play = await startPlay();
  await play.run(1);
  play.server.faults.plan(OPEN, fault);
  await play.tap(`开箱 x${boxes()}`);
  await play.until(isPopUp(play), 'the drop shows all the same', 30);
  await play.run(1);
  // One piece and one box less: asking again after the fault must bring the same drop and not open
  // a second box.
  expect([play.player.equips.length, boxes()]).toEqual([1, 99]);
  expectAgreement(play);
  await decide(play, '装备');
  // The next box opens as usual, so nothing of the fault remains.
  await openBox(play);
});

test('a drop whose popup cannot be loaded shows with the next tap', async () => {
  const play = await startPlay({ missing: /view\/equipPop\./, errors: /equipPop/ });
  await play.run(1);
  // The box is opened on the server, but the popup's file is missing.
  await play.tap(`开箱 x${boxes()}`, 8);
  expect(isPopUp(play)()).toBe(false);
  play.missing = undefined;
  await play.tap(`开箱 x${boxes()}`);
  await play.until(isPopUp(play), 'the drop shows');
  // The second tap showed the drop that was waiting. Had it opened another box, there would be two
  // pieces.
  expect(play.player.equips.length).toBe(1);
});

test('boxes that the server does not have lead to where there are some', async () => {
  const play = await startPlay();
  await play.run(1);
  // Only the server knows this; the client still shows its old amount, which the next tap uses as
  // label.
  play.player.items[ItemIdBox] = 0;
  await play.tap(`开箱 x${boxes()}`);
  // The refused opening corrects the client's amount, so the label changes to 0.
  await play.until(() => boxes() === 0, 'the box shows how many there are');
  await play.tap('开箱 x0');
  await play.until(() => play.find('获取途径') !== undefined, 'the sources show');
  expectAgreement(play);
});

test('a drop that is gone from the server goes from the screen', async () => {
  const play = await startPlay();
  await play.run(1);
  await openBox(play);
  // Taken away while the popup is open, so wearing it must fail on the server.
  play.player.equips = [];
  await decide(play, '装备');
  expect(play.views()).toEqual(['homeView']);
  expectAgreement(play);
  // The client has let go of the lost drop and can open the next box.
  await openBox(play);
});

/** With what opens boxes while the player is away: his levels, and the score of a piece or two. */
async function startWhereBoxesOpenAlone(): Promise<Play> {
  const play = await startPlay();
  Object.assign(play.player.info, { boxLevel: 5, level: 30 });
  play.unlock(Functions.IDLE_REWARDS);
  await play.reload();
  // Comes after the reload with the new levels; the piece that is worn gives the hero a score.
  await openBox(play);
  await decide(play, '装备');
  await play.run(1);
  return play;
}

test('whoever comes back after a night finds the best of what his boxes held', async () => {
  const play = await startWhereBoxesOpenAlone();
  // Eight hours in milliseconds, passed before the reload, so that the login comes after them.
  play.clock.sleep(8 * 3600 * 1000);
  await play.reload();
  // These two reports come first and in this order; the drops show after both are closed.
  for (const button of ['equip_offline_challenge/太棒了', 'outboardView/领取']) {
    await play.until(() => play.find(button) !== undefined, `${button} shows`);
    await play.run(0.5);
    await play.tap(button);
  }
  await play.until(isPopUp(play), 'the drops show');
  await play.run(0.5);
  // Those he had, and what the night brought.
  const [, opened] = play.text('equipPop').match(/离线期间，已自动开启\*(\d+)个/) ?? [];
  // If the text did not match, opened is undefined and becomes NaN, which fails here too. The 99
  // are the boxes left after the first one.
  expect(Number(opened)).toBeGreaterThanOrEqual(99);
  // The drops come one after the other until none waits.
  while (isPopUp(play)()) await decide(play, '装备');
  expect(playerData.equip.getEquipSlot1().length).toBeGreaterThan(5);
  expectAgreement(play);
});

test('whoever wears better than all that the night brought is told what it was sold for, if need be later', async () => {
  const play = await startWhereBoxesOpenAlone();
  const best = { quality: 6, level: 99, slot: 1, skin_sort: 6, attr: { 1: 9_000_000 } };
  // One piece for each of the ten parts, equip_id 106 to 1006, so nothing from the night can be
  // better.
  play.player.equips = Array.from({ length: 10 }, (_, i) => ({
    id: 100 + i,
    equip_id: i * 100 + 106,
    ...best,
  }));
  play.clock.sleep(8 * 3600 * 1000);
  // The first request for the night's result is refused, so the report has to come with a later
  // one.
  play.server.faults.plan('connector.equipHandler.boxMultiInfo', { refuse: 1 });
  await play.reload();
  const told: string[] = [];
  // The home screen is always among the views, so a second one means that something is told.
  const isTold = () => play.views().length > 1;
  // Closes whatever is on top and waits for the next. The condition is checked before a name is
  // noted, so the final report itself is not in the list.
  for (await play.until(isTold, 'something is told'); !play.views().includes('luckyBagTips'); ) {
    told.push(play.views().at(-1)!);
    viewManage.getTopView()!.close();
    await play.until(isTold, 'something more is told', 90);
  }
  expect(told).toEqual(['equip_offline_challenge', 'outboardView']);
  expect(play.text('luckyBagTips')).toMatch(/离线期间，已自动开启\s*\*\d+个/);
});

test('a lucky box crosses the screen three times for players with many boxes', async () => {
  const play = await startPlay();
  await play.run(1);
  play.player.info.boxLevel = 3;
  await play.reload();
  // Looked up at each call, since the reload below may bring another screen.
  const luckyBox = () => EquipView.instance!.node.getComponentInChildren(LuckyBox)!;
  await play.until(() => luckyBox().node.active, 'it comes', 10);
  await play.tap('出战', 3);
  for (const button of ['speedUpBtn', '回城']) {
    const { y, height } = play.find(button)!.worldBox;
    // Compared with the top edge of the button, so the two do not overlap in battle either.
    expect(luckyBox().node.worldBox.y, `it flies above ${button}`).toBeGreaterThan(y + height);
  }
  const crossed: number[] = [];
  for (let i = 0; i < 3; i++) {
    // Beyond 400 the crossing is as good as done.
    await play.until(
      () => luckyBox().node.active && luckyBox().node.x > 400,
      'it has crossed the screen',
      30,
    );
    crossed.push(luckyBox().flyCunt);
    // Long enough for the box to leave that place, so one crossing is not noted twice.
    await play.run(2);
  }
  // flyCunt counts from 0, so three crossings give 0, 1 and 2. Then it rests, and the whole visit
  // counts as one.
  expect([crossed, luckyBox().isFlying, playerData.luckyTimes]).toEqual([[0, 1, 2], false, 1]);
  // After a new login only the server knows how long the next one is still to come.
  await play.reload();
  await play.run(130);
  // The login must not bring the next box early: the server still counts one.
  expect([luckyBox().isFlying, play.player.luckyBags.count]).toEqual([false, 1]);
  expect(gameApi.refusals, 'the client has no reason to fetch everything anew').toBe(0);
  // Moves the start of the wait back by 900 instead of letting that time pass.
  play.player.luckyBags.since -= 900;
  await play.until(() => luckyBox().node.active, 'the second one comes', 90);
  expect(playerData.luckyTimes).toBe(2);
});
