/*
 * Plays the relic feature through its own screens: drawing, wearing, strengthening, raising stars,
 * switching plans and paying with tickets, ads or points. The tests prepare and read the server's
 * record in `play.player`, while `playerData` is what the client believes, so many checks look at
 * both. What is written straight into `play.player` is followed by `reload()` before the client is
 * expected to know it, and the relic view is then opened again. Taps name a view and a label or
 * node in it, and the waits after them give answers and animations time to arrive.
 */
import { expect, test, vi } from 'vitest';
import { skipsEffect } from '#features/relics/draw/draw';
import { relicItemOf } from '#features/relics/items';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { RELIC_DUST } from '#state/public-def/materials';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { heroBuffs } from '#state/slots/hero-buffs';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils/server-time';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';

const { LIFE_CARD } = PRIVILEGE_CARD_ID;
const { ItemReliqueCoin: COIN, ItemIdGold: GOLD } = ItemIdStatic;

/** A relic of type 4 whose talent is a buff. */
const FURY = 13;
const FROST = 14;
const SLOT = 4;

/**
 * The record is filled before the reload, since the client would not see it otherwise. `items` is
 * merged into what the bench already gave, so other items stay. The last tap opens the relic view,
 * where the tests go on.
 */
async function start(items: Record<number, number> = {}, unlucky = 0): Promise<Play> {
  const play = await startPlay({ errors: /reliqueHandler/ });
  play.unlock(Functions.RELICS);
  Object.assign(play.player.items, items);
  play.player.relics.unlucky = unlucky;
  await play.reload();
  await play.tap('符文', 1);
  return play;
}

/**
 * A buff without a reference yields undefined instead of throwing, so the list can be searched for
 * a name in any state of the hero.
 */
const buffs = () => heroBuffs().map(({ __skillbuffRef }) => __skillbuffRef?.name);
const score = () => playerData.attr.getFightScore();

test('the last draw before the guarantee brings an epic relic, which is the player’s at once', async () => {
  // With 49 draws counted, one more is left until the guarantee, which the text below must say.
  // The two tickets pay for this draw and for the one made later from the result view.
  const play = await start({ [COIN]: 2 }, 49);
  await play.tap('relique_view/寻找符文', 1);
  expect(play.text('reliqueLuckyDraw')).toMatch(/再寻找<[^>]*><[^>]*>1</);
  await play.tap('reliqueLuckyDraw/寻找1次');
  await play.until(() => play.views().includes('reliqueGainView'), 'the relic shows', 6);
  // The account starts without relics, so the first key is the relic just drawn. Object keys are
  // strings, hence the conversion.
  const [id] = Object.keys(play.player.relics.stars).map(Number);
  expect(sysData.sysRelique.getReliqueCfg(id!)!.quality).toBeGreaterThanOrEqual(6);
  // The counter starts over after the epic relic, and one of the two tickets is gone.
  expect([playerData.reliqueData.minCount, playerData.bag.getAmount(COIN)]).toEqual([0, 1]);
  expect(playerData.reliqueData.isReliqueActive(id!)).toBe(true);
  await play.run(3);
  // What is drawn is left to chance and this view need not appear, so it is closed only if it is
  // there.
  if (play.views().includes('reliqueBigReward')) await play.tap('reliqueBigReward/点击任意处关闭', 0.5);
  await play.tap('reliqueGainView/寻找1次', 4);
  expect([play.views().at(-1), playerData.bag.getAmount(COIN)]).toEqual(['reliqueGainView', 0]);
  expectAgreement(play);
});

test('a relic that is worn, strengthened and raised makes the hero stronger, and so does a plan', async () => {
  // One Fury item turns into the relic at star 1, and the others are left to pay for raising it.
  // Frost gives the slot a second relic to choose from.
  const play = await start({ [relicItemOf(FURY)]: 5, [relicItemOf(FROST)]: 1, [RELIC_DUST]: 20 });
  const { reliqueData } = playerData;
  expect([reliqueData.getReliqueLV(SLOT), reliqueData.getReliqueStarLv(FURY)]).toEqual([1, 1]);
  let before = score();
  // `before` moves up after a successful check, so a step has to beat the one before it and not
  // just the start.
  const risen = async (what: string) => {
    await play.run(1);
    expect(score(), what).toBeGreaterThan(before);
    before = score();
  };
  // Slot 4 is still empty, so the upgrade view picks the first relic in its list that is owned,
  // and that is the one put on here.
  await play.tap('relique_view/战斗', 1);
  await play.tap('relique_upgrade/装备', 1);
  expect(buffs()).toContain('怒意符文');
  await risen('worn');
  viewManage.open('view/reliqueStrengthenMaster', view => view.initView());
  await play.run(0.5);
  expect(play.text('reliqueStrengthenMaster')).toContain('Lv.1');
  await play.tap('reliqueStrengthenMaster/close', 0.5);
  await play.tap('relique_upgrade/btn_uplv', 1);
  expect(reliqueData.getReliqueLV(SLOT)).toBe(2);
  await risen('strengthened');
  await play.tap('relique_upgrade/升星', 0.5);
  await play.tap('relique_upgrade/btnUpStar', 1);
  expect(play.views()).toContain('reliqueUpstarView');
  await risen('raised');
  expectAgreement(play);

  // A second player asks the server, so this proves what is stored and not what the client shows.
  // Slot level and star have both gone from 1 to 2 by now.
  const details = await new Friend(play, 'bob').ask('area.areaHandler.getPlayerDetailShow', {
    targetId: play.player.id,
    serverId: play.player.serverId,
  });
  expect(details.reliques).toEqual([{ id: FURY, type: SLOT, value: 2, valueEx: 2 }]);

  await play.tap('reliqueUpstarView', 0.5);
  viewManage.closeAllView();
  // Closing the views took the relic view away too, so it has to be opened again before the next
  // taps.
  sysData.sysFuncOpen.goHome(Functions.RELICS);
  await play.run(1);
  await play.tap('relique_view/方案', 0.5);
  await play.tap('relique_view/方案2', 0.5);
  // Choosing plan 2 only shows it; the plan in use stays 0 until the button for using it is
  // pressed. Plans count from 0, so the second one has id 1.
  expect(playerData.reliqueData.reliqueData.setGroupId).toBe(0);
  await play.tap('relique_view/使用', 1);
  expect(buffs()).not.toContain('怒意符文');
  await play.run(1);
  // Nothing was put into the second plan, so Fury's buff is gone and the score falls.
  expect(score()).toBeLessThan(before);
  await play.reload();
  expect(playerData.reliqueData.reliqueData.setGroupId).toBe(1);
  expectAgreement(play);
});

test('a relic is the player’s at once, also before its screen opens; one that waits, when he looks', async () => {
  const play = await startPlay();
  // The feature is not unlocked yet at this point, and still the item must become a relic on both
  // sides.
  await play.give(relicItemOf(FURY), 1);
  await play.run(1);
  expect([play.player.relics.stars, playerData.reliqueData.idStars]).toEqual([{ [FURY]: 1 }, { [FURY]: 1 }]);

  play.unlock(Functions.RELICS);
  // Written straight into the bag, the item waits there until opening the relic view redeems it.
  play.player.items[relicItemOf(FROST)] = 1;
  await play.reload();
  // The plans need not come with every answer.
  vi.spyOn(gameApi.reliqueApi, 'getReliqueAllGroup').mockResolvedValueOnce({});
  sysData.sysFuncOpen.goHome(Functions.RELICS);
  await play.run(1);
  expect(play.player.relics.stars).toEqual({ [FURY]: 1, [FROST]: 1 });
  expectAgreement(play);
});

test('one press strengthens the lowest slots as far as the material lasts', async () => {
  // Three relics open slots 1, 2 and 3 at level 1. The 16 dust lifts slots 1 and 2 to level 2 and
  // does not reach slot 3, which shows that the order is lowest first.
  const items = { [relicItemOf(1)]: 1, [relicItemOf(5)]: 1, [relicItemOf(9)]: 1, [RELIC_DUST]: 16 };
  const play = await start(items);
  await play.tap('relique_view/一键强化', 1);
  expect(play.player.relics.levels).toEqual({ 1: 2, 2: 2, 3: 1 });
  expectAgreement(play);
});

test('a draw whose answer is lost is made good, and the buttons are free again', async () => {
  const play = await start({ [COIN]: 6 });
  await play.tap('relique_view/寻找符文', 1);
  // The server carries out the draw and only its answer is lost: five of six tickets are spent, so
  // the client must come to 1 without having been told.
  play.server.faults.plan('connector.reliqueHandler.reliqueGet', 'cut');
  await play.tap('reliqueLuckyDraw/寻找5次');
  await play.until(() => playerData.bag.getAmount(COIN) === 1, 'the client knows what it cost', 40);
  await play.run(32);
  // Which relics five draws bring is left to chance, so the count is read from the server and
  // compared, while the score is exactly 5.
  const owned = Object.keys(play.player.relics.stars).length;
  expect(owned).toBeGreaterThan(0);
  expect([playerData.reliqueData.getReliqueNum(), play.player.relics.score]).toEqual([owned, 5]);
  expectAgreement(play);
  // The sixth ticket pays for one more draw, which works only if the lost answer has not left the
  // buttons locked.
  await play.tap('reliqueLuckyDraw/寻找1次');
  await play.until(() => play.views().includes('reliqueGainView'), 'the relic shows', 6);
  expect(play.player.relics.score).toBe(6);
});

test('a hundred tickets make a hundred draws, after which the effect may be skipped; ads pay for three a day', async () => {
  const play = await start({ [COIN]: 100 });
  // The ad reports success at once, so no real one has to run.
  vi.spyOn(cvSdk, 'showRewardedVideoAd').mockImplementation((_, ended) => ended(pe_adPlayState.success));
  await play.tap('relique_view/寻找符文', 1);
  await play.tap('reliqueLuckyDraw/跳过动画', 0.5);
  // No draw has been made yet, so the press on the skip button must have no effect.
  expect(skipsEffect()).toBe(false);
  await play.tap('reliqueLuckyDraw/寻找5次', 1);
  expect(play.views()).toContain('rewardView');
  // With 100 tickets this one press draws a hundred times, not five, and the result comes as a
  // reward list.
  expect(play.player.relics.score).toBe(100);
  await play.tap('rewardView/确定', 0.5);
  await play.tap('reliqueLuckyDraw/跳过动画', 0.5);
  expect(skipsEffect()).toBe(true);
  // The fourth round must add nothing, which gives 100 + 3 = 103. It may show no result view
  // either, hence the optional close.
  for (let i = 0; i < 4; i++) {
    await play.tap('reliqueLuckyDraw/btn_ads', 1);
    await play.run(3);
    viewManage.getViewByName<ViewObject>('ReliqueGainView')?.close();
    await play.run(0.5);
  }
  expect(play.player.relics.score).toBe(103);
  expectAgreement(play);
});

test('who lacks tickets buys them on the spot, as many as a day has', async () => {
  const play = await start({ [COIN]: 2, [GOLD]: 100 });
  await play.tap('relique_view/寻找符文', 1);
  await play.tap('reliqueLuckyDraw/购买寻符令', 0.5);
  expect(play.text('confirmwindow')).toContain('60勾玉购买3张');
  await play.tap('confirmwindow/购买', 0.5);
  // Three tickets for 60: 2 + 3 = 5 tickets, and 100 - 60 = 40 gold. That was the day's supply, so
  // the button goes away.
  expect([COIN, GOLD].map(id => play.player.items[id])).toEqual([5, 40]);
  expect(play.find('reliqueLuckyDraw/购买寻符令')?.activeInScene).toBeFalsy();
  expectAgreement(play);
  await play.tap('reliqueLuckyDraw/寻找5次');
  await play.until(() => play.views().includes('reliqueGainView'), 'the relics show', 6);
  await play.run(3);
  if (play.views().includes('reliqueBigReward')) await play.tap('reliqueBigReward/点击任意处关闭', 0.5);
  // The five tickets are spent and the day's supply is used up, so this tap must neither open
  // another view nor bring a ticket.
  await play.tap('reliqueGainView/购买寻符令', 0.5);
  expect([play.views().at(-1), play.player.items[COIN]]).toEqual(['reliqueGainView', 0]);
});

test('points pay for a better relic once the player has the card', async () => {
  const play = await start();
  // Without the card the points buy nothing, and a window names the card instead. With it the
  // exchange costs 60, so 70 becomes 10.
  play.player.relics.score = 70;
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.RELICS);
  await play.run(1);
  await play.tap('relique_view/寻找符文', 1);
  await play.tap('reliqueLuckyDraw/btn_score', 1);
  expect(play.text('confirmwindow')).toContain('终身卡');
  await play.tap('confirmwindow/取消', 0.5);
  play.player.privileges[LIFE_CARD] = { buyTime: getSecond(), buyCount: 1, buyReward: 0 };
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.RELICS);
  await play.run(1);
  await play.tap('relique_view/寻找符文', 1);
  await play.tap('reliqueLuckyDraw/btn_score');
  await play.until(() => play.views().includes('reliqueGainView'), 'the relic shows', 6);
  expect([play.player.relics.score, play.text('reliqueGainView')]).toEqual([
    10,
    expect.stringContaining('积分'),
  ]);
  expectAgreement(play);
});
