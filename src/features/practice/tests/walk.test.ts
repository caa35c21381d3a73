/*
 * Plays the practice rooms through the real views against a server in the same process. The player
 * acts by taps on the screen, while his friend bob sends requests straight to the server. Planned
 * faults make requests fail, get lost or come late, and the clock is moved by hand where a
 * protection or a pause has to pass. start brings a player into his room for most of the tests,
 * and expectAgreement then checks that client and server still tell the same story.
 */
import { expect, test, vi } from 'vitest';
import { ArenaFightView } from '#battle/ui/arena-fight-view';
import { game } from '#engine/game';
import { invitations } from '#features/chat/cards/invitations';
import { guideMask } from '#features/guide/guide-mask';
import { Session } from '#server/connection/session';
import { Friend } from '#server/testing/friend';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { lift, moveFinger, press } from '#tests/play/screen';
import { unlock } from '#tests/play/unlock';
import { CommonShopItem } from '#ui/common/shop/common-shop-item';
import { GUIDES_OFF } from '#ui/home/info/weak-guides';
import { viewManage } from '#ui/views/view-manage';
import { PraticeIncomView } from '../income/pratice-incom-view';
import { PraticeView } from '../room/pratice-view';
import { PraticeZhenView } from '../room/pratice-zhen-view';
import { PROTECTED, ROB_PAUSE } from '../rules';
import { praticeCdType } from '../shown-room';

const { ItemIdPratice: COIN, ItemIdPraticeQiyu: STONE } = ItemIdStatic;
const HALO = 101;

/**
 * Leads a player into his own room and returns once it is loaded. Unlocks, items, levels and the
 * friendship are written to the server's records first, and the reload after them lets the client
 * read them all at once.
 */
async function start(items: Record<number, number> = {}) {
  const play = await startPlay();
  const { player } = play;
  for (const id of [Functions.HOME_PARK, Functions.PRACTICE]) play.unlock(id);
  Object.assign(player.items, items);
  player.halo.n_lv = 15;
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 40;
  player.friends = [bob.player.id];
  await play.reload();
  // Looked up at each call, since visits and fights close the room and open it anew. A component
  // kept from before would be a dead one.
  const view = () => play.find('practiceView')!.getComponent(PraticeView)!;
  // Positions count from 1 and the items of the yard from 0.
  const point = (pos: number) => view().yard.items[pos - 1]!;
  await play.tap('家园', 1);
  await play.tap('park_view/练功房', 1);
  // The view opens before its data is there, and a tap on a point needs the data.
  await play.until(() => playerData.pratice.room !== undefined, 'the room is there');
  await play.run(0.5);
  return { play, player, bob, view, point };
}

test('a halo practises, and brings home what it has earned', async () => {
  const { play, player, point, view } = await start();
  await play.tap(point(1), 1);
  // A refusal must leave the view open, for the same button is tapped again further down.
  play.server.faults.plan('area.homePractiseHandler.onStartMyPractise', { refuse: 500 });
  await play.tap('array_view/开始修炼', 1);
  expect(play.find('array_view'), 'he may try it again').toBeDefined();
  // This time the client gets no plain answer and has to find out whether the practice began. It
  // did, so the halo stands at the point and no failure may be told.
  play.server.faults.plan('area.homePractiseHandler.onStartMyPractise', 'cut');
  await play.tap('array_view/开始修炼', 1);
  await play.until(() => !play.find('array_view'), 'it is known whether it practises', 40);
  expect([point(1).vo?.mid, play.find('无法在这里修炼')]).toEqual([HALO, undefined]);
  expectAgreement(play);
  // Half an hour in milliseconds. At 6 a minute this earns the 180 coins expected below.
  play.clock.advance(1800 * 1000);
  await play.run(2);
  await play.tap(point(2), 1);
  expect(play.find('array_view')!.getComponent(PraticeZhenView)!.tmLb.text).toContain('30分钟');
  await play.tap('array_view/close', 0.5);
  // With the first answer lost the label stays empty, and shows 6/m once the client has asked
  // again.
  play.server.faults.plan('area.homePractiseHandler.onReqPractiseReward', 'drop');
  await play.tap(point(1), 1);
  const rate = () => play.find('praticeIncomeView')!.getComponent(PraticeIncomView)!.incomeLabel[0]!.text;
  expect(rate()).toBe('');
  await play.until(() => rate() === '6/m', 'the answer was lost, and it is asked again', 60);
  await play.tap('praticeIncomeView/领取', 0.5);
  // The halo may already be home on the server when the line breaks. The reward still has to be
  // counted once, so both the server's items and the client's bag must hold 180.
  play.server.faults.plan('area.homePractiseHandler.onEndPractise', 'cut');
  await play.tap('confirmwindow/确定', 1);
  await play.until(() => point(1).vo === undefined, 'it is home', 60);
  await play.run(0.5);
  expect(play.find('praticeIncomeView'), 'nobody can ask for it again').toBeUndefined();
  expect(player.items[COIN]).toBe(180);
  expect(playerData.bag.getAmount(COIN)).toBe(180);
  expectAgreement(play);

  // From home the player also collects what practises elsewhere.
  await play.wait(playerData.pratice.goLocalHome(1));
  await play.run(0.5);
  // Others may practise here, so the test takes the first point that is shown and has nobody on
  // it.
  await play.tap(view().yard.items.find(({ vo, node }) => node.active && !vo)!, 1);
  await play.tap('array_view/开始修炼', 1);
  await play.tap('practiceView/回我的练功房', 1);
  // The first entry of the list is the halo left elsewhere, as the one in his own room has come
  // home. Once it is collected the list is empty and noZhen shows.
  await play.tap(view().zhenContent.content.children[0]!, 1);
  await play.tap('praticeIncomeView/领取', 0.5);
  await play.tap('confirmwindow/确定', 1);
  expect(view().noZhen.active).toBe(true);
  // Not again at once.
  expect(playerData.pratice.isInCding(1, praticeCdType.local)).toBeGreaterThan(0);
  expect(playerData.pratice.isInCding(player.id, praticeCdType.myself)).toBeLessThanOrEqual(0);
  expectAgreement(play);
});

test('a guest pays, is robbed elsewhere, and robs', async () => {
  const { play, player, bob, point, view } = await start({ [COIN]: 1000 });
  // Set before the visit, so that the client loads the room with limit 2 and a rate.
  bob.ask('area.homePractiseHandler.onManagerSet', { open: 1, limit: 2, rate: 10 });
  bob.player.friends = [player.id];
  await play.tap('practiceView/拜访', 1);
  await play.tap('rooms_view/好友', 1);
  await play.tap('rooms_view/前往', 1);
  const { pratice } = playerData;
  // Changes the limit in the client's copy alone and asks whether a guest would pay.
  const pays = (limit: number) => {
    pratice.otherPraticeData!.limit = limit;
    return pratice.needPayManagerCost();
  };
  // All, the guild, friends, friends of the guild; he is a friend.
  expect([0, 1, 3, 4, 2].map(pays)).toEqual([true, false, false, false, true]);
  await play.tap(point(1), 1);
  await play.tap('array_view/开始修炼', 1);
  // Closing the price without paying must leave the choice of the halo open, or the next tap would
  // find no button.
  await play.tap('praticeCostView/close', 0.5);
  await play.tap('array_view/开始修炼', 1);
  await play.tap('praticeCostView/缴费修炼', 1);
  expect(play.find('array_view')).toBeUndefined();
  // The point belongs to the guest, with the owner of the room as its helper.
  expect(point(1).vo).toMatchObject({ pid: player.id, helpuid: bob.player.id, mopen: 1 });
  expectAgreement(play);
  await play.tap('practiceView/回我的练功房', 1);

  bob.player.halo.n_lv = 15;
  const there = { uid: player.id, pos: 1 };
  // Point 1 of the player's room is free, because his own halo practises at bob's.
  bob.ask('area.homePractiseHandler.onStartOtherPractise', { ...there, mid: HALO, mcost: 0, mflag: 0 });
  await play.until(() => point(1).vo?.pid === bob.player.id, 'the guest is seen');
  await play.tap(point(1), 1);
  await play.tap('praticeIncomeView/抢夺', 0.5);
  // A guest who has just begun is protected. The tap must not start an attack on the server until
  // PROTECTED seconds have passed.
  expect(player.practiceAttack).toBeUndefined();
  play.clock.advance(PROTECTED * 1000);
  await play.run(1);
  await play.tap('praticeIncomeView/抢夺', 1);
  expect(player.practiceAttack).toBeDefined();
  // While the attack runs, bob cannot take his halo home and so escape it: the server answers 703.
  expect(bob.ask('area.homePractiseHandler.onEndPractise', { mid: HALO }).errorCode).toBe(703);
  // Nobody skips this fight, so it is given up to 200 to play out, and the room has to open again
  // by itself.
  await play.until(() => player.practiceAttack === undefined, 'the fight is over', 200);
  await play.until(() => play.find('practiceView') !== undefined, 'the room is there again', 20);
  await play.run(1);
  expect(playerData.pratice.sPraticeData?.debuff).toBe(1);
  await play.tap(view().zhenContent.content.children[0]!, 1);
  // The robber's pause is told in the view of his own halo too.
  expect(play.text('praticeIncomeView')).toContain('掠夺冷却');
  expectAgreement(play);
});

test('who is away from home hears how his halo and his raid have ended', async () => {
  const { play, player, bob, point } = await start();
  bob.player.halo.n_lv = 15;
  await play.tap(point(1), 1);
  await play.tap('array_view/开始修炼', 1);
  // Bob's halo begins in his own room before the player's visit, so one step of the clock ends the
  // protection of both.
  bob.ask('area.homePractiseHandler.onStartMyPractise', { mid: HALO, pos: 1 });
  await play.tap('practiceView/拜访', 1);
  await play.tap('rooms_view/好友', 1);
  await play.tap('rooms_view/前往', 1);
  play.clock.advance(PROTECTED * 1000);
  await play.run(1);

  // Level 60 against 15 makes bob the stronger side. The raid takes two requests: the first
  // creates practiceAttack, the second settles it. The hp is set to 0 between them, so that the
  // halo is lost for certain.
  bob.player.halo.n_lv = 60;
  const there = { uid: player.id, pos: 1, curHp: 0 };
  bob.ask('area.homePractiseHandler.onPlunderOtherStart', there);
  bob.player.practiceAttack!.hp = 0;
  bob.ask('area.homePractiseHandler.onPlunderOther', there);
  await play.run(1);
  // The news of the lost halo has to reach the client while it shows another room, and must not
  // throw the player out of that room.
  expect(playerData.pratice.isIncomeing(HALO)).toBeUndefined();
  expect(playerData.pratice.otherPraticeData?.uid).toBe(bob.player.id);

  // The server handles the request and loses just the answer, which is why practiceAttack exists
  // for the next steps although the client has not heard of it.
  play.server.faults.plan('area.homePractiseHandler.onPlunderOtherStart', 'drop');
  await play.tap(point(1), 1);
  await play.tap('praticeIncomeView/抢夺', 1);
  player.practiceAttack!.hp = 0;
  await play.until(() => play.views().includes('rewardView'), 'the loot shows', 300);
  // The loot came by way of the server, so the client's bag is compared with the server's count
  // and not with a fixed number.
  expect(playerData.bag.getAmount(COIN)).toBe(player.items[COIN]);
  expectAgreement(play);
});

test('a robbery counts as it was seen, and its loot shows though the news of it is lost', async () => {
  const { play, player, bob, point } = await start();
  const report = 'area.homePractiseHandler.onPlunderOther';
  // Taken before the spy replaces it, as the replacement still has to send the other messages.
  const { push } = Session.prototype;
  bob.player.halo.n_lv = 60;
  bob.ask('area.homePractiseHandler.onStartMyPractise', { mid: HALO, pos: 1 });
  play.clock.advance(PROTECTED * 1000);
  await play.tap('practiceView/拜访', 1);
  await play.tap('rooms_view/好友', 1);
  await play.tap('rooms_view/前往', 1);
  // Returns when the fight can be skipped. jumpCb is set some time after the view appears, and
  // skip calls it without a check.
  const rob = async () => {
    await play.tap(point(1), 1);
    await play.tap('praticeIncomeView/抢夺', 1);
    await play.until(() => !!fight()?.jumpCb, 'the fight has begun');
  };
  // Declared after rob, which is fine because rob first runs further down.
  const fight = () => game.scene.getComponentsInChildren(ArenaFightView)[0];
  const skip = () => fight()!.jumpCb!();
  await rob();
  expect(player.practiceAttack!.hp).toBeGreaterThan(0);
  // Plants a number on the server that differs from the fight on the screen. The halo must come
  // out with more than 50, so the 1 has not been taken for the result.
  player.practiceAttack!.hp = 1;
  skip();
  await play.until(() => !!play.find('抢夺失败'), 'the player is told');
  await play.until(() => !play.find('praticeIncomeView'), 'it is known what is left of the halo');
  expect(point(1).vo?.curHp).toBeGreaterThan(50);
  expectAgreement(play);

  // Without this step the second robbery would fall into the pause after the first. The levels are
  // swapped as well, so now the player wins and the server starts with hp 0.
  play.clock.advance(ROB_PAUSE * 1000);
  bob.player.halo.n_lv = 15;
  player.halo.n_lv = 60;
  await play.run(1);
  await rob();
  expect(player.practiceAttack!.hp).toBe(0);
  // A plain function, because push needs the session it was called on and an arrow function has no
  // this of its own.
  vi.spyOn(Session.prototype, 'push').mockImplementation(function (this: Session, name, body) {
    if (name !== 'onPractisePlunderEnd') push.call(this, name, body);
  });
  // Now the report breaks off and the news of its end is held back as well. What remains is the
  // log, from which the client has to learn of the loot.
  play.server.faults.plan(report, 'cut');
  skip();
  await play.until(() => play.views().includes('rewardView'), 'the log has told of it', 60);
  expect(point(1).vo).toBeUndefined();
  expect(playerData.bag.getAmount(COIN)).toBe(player.items[COIN]);
  expectAgreement(play);
});

test('the room is decorated', async () => {
  const { play, player, view } = await start({ [STONE]: 500 });
  await play.tap('practiceView/装扮', 1);
  await play.tap('dress_view/翠玉台', 0.5);
  // A piece that is still locked can be looked at, with a hint where the button to show it would
  // be.
  expect(play.find('dress_view/解锁后可展示')).toBeDefined();
  await play.tap('dress_view/解锁', 1);
  await play.tap('dress_view/展示', 1);
  await play.tap('dress_view/摆件', 0.5);
  await play.tap('dress_view/解锁', 1);
  await play.tap('dress_view/展示', 1);
  // Settles the piece in the hand by a button of its own. Each piece has to be put down before the
  // dress view is opened for the next.
  const put = () => play.tap(view().yard.hand.children[0]!.find('buttons/image')!, 1);
  await put();
  for (const name of ['盆栽', '灯笼']) {
    await play.tap('practiceView/装扮', 1);
    await play.tap('dress_view/摆件', 0.5);
    await play.tap(`dress_view/${name}`, 0.5);
    await play.tap('dress_view/解锁', 1);
    await play.tap('dress_view/展示', 1);
    await put();
  }
  const { fixed, decorations } = player.practice;
  // The first fixed place has taken the new decoration 11, and the three loose pieces all stand in
  // the room.
  expect([fixed[0], [51, 52, 53].map(id => decorations[id]?.pos)]).toEqual([11, [1, 1, 1]]);
  expectAgreement(play);

  // One that is held comes along with the same finger.
  const [held] = view().yard.decorations.children;
  const { x, y } = press(held!);
  // The finger rests for 1.2 seconds, long enough for the press to count as holding and to take
  // the piece into the hand.
  await play.run(1.2);
  moveFinger(x + 40, y + 40);
  // Read after the first move, so a jump at the start of the drag does not count. From x + 40 to x
  // + 90 the piece must follow by 50.
  const before = held!.position.x;
  moveFinger(x + 90, y + 40);
  lift(x + 90, y + 40);
  expect([view().yard.hand.children, held!.position.x]).toEqual([[held], before + 50]);
  await play.tap(held!.find('buttons')!.children[1]!, 0.5);
  expectAgreement(play);
});

test('a new player is led to his first practice', async () => {
  const { play, player, point } = await start();
  await play.tap('practiceView/back', 0.5);
  // The guides are off in play until this key is gone. It is removed outside the room, so that the
  // next entry starts the guide.
  play.memory.delete(GUIDES_OFF);
  await play.tap('park_view/练功房', 1);
  // The client's step first, then the server's. After the tap on the point they are 1 and 2, and
  // when the practice has begun both are 2.
  const steps = () => [playerData.guideData[20], player.guides[20]];
  await play.until(() => !!guideMask()?.isGuide, 'a free point is shown');
  await play.tap(point(1), 1);
  expect(steps()).toEqual([1, 2]);
  await play.until(() => !!guideMask()?.isGuide, 'he chooses a halo');
  // Taps what the mask leaves open, so the test fails if the guide points at something that does
  // not lead on.
  await play.tap(guideMask()!.node_hit, 0.5);
  await play.tap('array_view/开始修炼', 1);
  expect([guideMask()!.isGuide, point(1).vo?.pid, ...steps()]).toEqual([false, player.id, 2, 2]);
});

test('who looks for what its shop sells is led into the shop', async () => {
  const { play } = await start({ [COIN]: 5000 });
  viewManage.closeAllView();
  // Takes the way that a search for the source of item 75 offers, and must end with the shop on
  // top.
  const { openId, goods } = sysData.sysItem.getItemSource(75)!;
  sysData.sysFuncOpen.goHome(openId, goods);
  await play.run(1);
  expect(play.views().at(-1)).toBe('shop_view');
  // What is sold out keeps its price, and says so.
  const cells = play.find('shop_view')!.getComponentsInChildren(CommonShopItem);
  const drill = cells.find(({ titleTxt }) => titleTxt.text === '钻头')!;
  await play.tap(drill.buyBtn, 0.5);
  // The largest amount is two, at 1200 each, which makes the button read 2400. Of the 5000 coins
  // 2600 are left, enough for a third, so it is the daily limit that refuses the next purchase.
  await play.tap('common_AddShop/最大', 0.3);
  await play.tap('common_AddShop/2400', 1);
  await play.tap('rewardView/确定', 0.5);
  await play.tap(drill.buyBtn, 0.3);
  expect([drill.tipsTxt.text, drill.priceTxt.text]).toEqual(['每日限购：2/2', '1200']);
  expect(play.text('tipsNode')).toContain('钻头购买次数已达到上限');
});

test('who is called for help sees the halo, also before he has a room of his own', async () => {
  // Does not use start, since the function must stay locked for this player. Only bob has it
  // unlocked.
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  unlock(bob.player, Functions.PRACTICE);
  bob.player.halo.n_lv = 15;
  const data = { helpType: 1, mountUid: bob.player.id, mountId: HALO };
  const { accept } = invitations[ChatMsgType.ASK_HELP];
  // The button stays closed until the answer has come.
  const help = async () => {
    // The answer comes late, and accept has to give a promise that lasts until then.
    play.server.faults.plan('area.homePractiseHandler.onReqPractiseMountInfo', { delay: 1000 });
    await play.wait(
      accept!({ type: ChatMsgType.ASK_HELP, data }, { fromId: bob.player.id }) as Promise<void>,
    );
    await play.run(0.5);
  };
  // Bob's halo is not practising yet, so a message appears in place of the view.
  await help();
  expect([play.find('玩家不在练功') !== undefined, play.find('praticeIncomeView')]).toEqual([
    true,
    undefined,
  ]);
  bob.ask('area.homePractiseHandler.onStartMyPractise', { mid: HALO, pos: 1 });
  await help();
  expect(play.text('praticeIncomeView')).toContain(bob.player.info.name);
  expect(play.text('praticeIncomeView')).toContain('6/m');
  for (const button of ['抢夺', '前往']) {
    await play.tap(`praticeIncomeView/${button}`, 0.5);
    expect(play.text('tipsNode'), button).toContain('解锁');
    // Time passes between the buttons, so that the tip of the first is not read as that of the
    // second.
    await play.run(3);
  }
});
