/*
 * Runs the home screen's info part on a test stage and checks what the player sees: chat text,
 * dots and locks, amounts, the quest, paid orders, guides and the change of day. A test first puts
 * features, tables or replies in place, then emits on `overallEventTarget` or calls the code
 * directly. Where a result takes time, it lets the stage run before reading the nodes. The event
 * target and the player data are shared with the screen, so the order of preparing, emitting,
 * running and reading matters.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { Node } from '#engine/node';
import { gameApi, MsgCode } from '#startup/game-api';
import { dots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChatMsgType, ChatType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { inPark } from '#state/slots/park';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { type HomeStage, startHomeStage } from '#tests/home-stage';
import { tapButton } from '#tests/ui-scene';
import { viewManage } from '../../views/view-manage';
import { hasEntryDot } from '../side/entry-dot';
import { chatLineOf } from './chat-line';

let stage: HomeStage;

// Puts spied methods back. Plain assignments are not covered: the guide test replaces `guideMask`
// and has to restore it itself.
afterEach(() => {
  vi.restoreAllMocks();
});

beforeEach(async () => {
  stage = await startHomeStage();
});

/**
 * Fields in `more` sit beside `type` in the JSON text, not below it.
 */
const card = (type: ChatMsgType, more: object = {}) => JSON.stringify({ type, ...more });

describe('the chat line', () => {
  // `more` is spread last, so a case can override the defaults; with `showInfo: undefined` the
  // sender is gone and the line names 系统 instead.
  const say = (content: string, more: object = {}) =>
    chatLineOf({ type: ChatType.ChatTypeWorld, content, showInfo: { name: '青柠' }, ...more });

  // A text that merely begins like JSON, such as `{坏`, comes out as typed. The second name `$&`
  // would be expanded by `String.replace` if it were passed as a plain replacement string; the
  // expected line keeps it literally.
  it.each<[string, object | undefined, string]>([
    ['你好', undefined, '【世界】青柠：你好'],
    ['{坏', undefined, '【世界】青柠：{坏'],
    ['', { voice: 'a.mp3' }, '【世界】青柠：语音'],
    ['在吗', { showInfo: undefined }, '【世界】系统：在吗'],
    [card(ChatMsgType.BATTLE), undefined, '【世界】青柠：PVP分享'],
    [
      card(ChatMsgType.RED_PACKET, { redPacketData: { cfgId: 3, name: '木槿' } }),
      undefined,
      '【世界】木槿：【红包】恭喜发财',
    ],
    [
      card(ChatMsgType.GVG_NOTICE, { gvgData: { msgId: 9, strlist: ['甲', '$&'] } }),
      undefined,
      '【世界】次元战争助手：甲打败了$&，甲',
    ],
    [card(ChatMsgType.GUILD_WAR, { data: '开战' }), undefined, '【世界】公会战助手：开战'],
  ])('says of %s: %3$s', (content, more, text) => {
    // Packet 3 has a text, other ids an empty one. After its own `replace` the mail template reads
    // `#{1}打败了#{2}，甲`, so the names 甲 and `$&` give 甲打败了$&，甲.
    stage.giveTables({
      sysRed: { findById: (id: number) => ({ redpacketTaskDescribe: id === 3 ? '恭喜发财' : '' }) },
      sysMail: { getMailCfgById: () => ({ content: '#{1}打败了#{2}，#{1}'.replace('，#{1}', '，甲') }) },
    });
    const line = say(content, more)!;
    expect(line.prefix + line.body).toBe(text);
  });

  // Each card is valid JSON with a field of the wrong kind: a number in place of a list, or an
  // object whose `toString` is 1 and which therefore throws a TypeError when turned into text. The
  // result is null, not an exception.
  it.each([
    card(ChatMsgType.NORMAL_MAIL, { data: { strlist: 1 } }),
    card(ChatMsgType.GUILD_WAR, { data: { toString: 1 } }),
    card(ChatMsgType.RED_PACKET, { redPacketData: { name: { toString: 1 } } }),
  ])('leaves out a card that another player has forged: %s', content => {
    expect(say(content)).toBeNull();
  });

  it('shows faces as pictures, and no invitations to players who refuse them', () => {
    // The digits are read as a number, so `0012` is face 12; the body stays empty because the
    // picture takes its place.
    expect(say('@0012@')).toEqual({ prefix: '【世界】青柠：', body: '', face: 12 });
    expect(say(card(ChatMsgType.GUILD_WAR))).toBeNull();
    // From here on the role refuses invitations: the FISHING card gives null, while the
    // FISHING_SHARE card is still shown.
    Object.assign(playerData.role, { detailExtend: { 2: '1' } });
    expect([say(card(ChatMsgType.FISHING)), say(card(ChatMsgType.FISHING_SHARE))?.body]).toEqual([
      null,
      '钓鱼分享',
    ]);
  });

  it('runs fresh news of the server through the marquee, and leaves the first one out', () => {
    const news: string[] = [];
    overallEventTarget.on('ShowMarquee', text => news.push(text));
    const { info } = stage;
    // The content is the message's age, so the expectations can tell which message arrived.
    // `dtMill` is filled in seconds here.
    const tell = (age: number, isFirst = false) =>
      info.chat.onChatUpdate(
        { type: ChatType.ChatTypeSystem, content: `${age}`, roll: 1, dtMill: getSecond() - age },
        isFirst,
      );
    const before = info.chat.chatLab.text;
    // Flagged as the first, it reaches neither the label nor the marquee, although it is just one
    // second old.
    tell(1, true);
    expect(info.chat.chatLab.text).toBe(before);
    // The limit lies between these two: at 59 seconds the marquee still runs the message, at 60 it
    // does not, yet the label takes it all the same.
    tell(59);
    tell(60);
    expect([news, info.chat.chatLab.text]).toEqual([['59'], expect.stringContaining('60')]);
    info.chat.onChatUpdate({ type: ChatType.ChatTypeWorld, content: '<b>我' });
    expect(info.chat.chatLab.text).toContain('&lt;b&gt;我');
  });

  it('a channel that the player has left out of it stays out, but not what its messages call for', () => {
    const { info } = stage;
    const called: unknown[] = [];
    overallEventTarget.on('UpdateRedPoint', ({ type }) => called.push(type));
    // Hides the channel from the label alone; the family boss card still raises the guild's red
    // point.
    vi.spyOn(playerData.chatData, 'isShownAtHome').mockReturnValue(false);
    const before = info.chat.chatLab.text;
    info.chat.onChatUpdate({ type: ChatType.ChatTypeWorld, content: card(ChatMsgType.FAMILY_BOSS) });
    expect([called, info.chat.chatLab.text]).toEqual([[RedPointType.guild], before]);
  });
});

describe('entrances', () => {
  const dotOf = async (node: Node | null, type: RedPointType) => {
    // Some news, such as the guild's, comes through promises, so the dot is read after the stage
    // has run a little and not right after the event.
    overallEventTarget.emit('UpdateRedPoint', { type });
    await stage.play.run(0.3);
    return hasEntryDot(node!);
  };

  it('the guild shows who asks for help in place of its dot', async () => {
    let asking = 2;
    const guild = {
      isguild: {},
      // The flag is inverted: `False: false` says that something is red. The guild thus has a dot
      // to show throughout, and it is missing at first because of the two requests for help.
      isRedTille: async () => ({ False: false }),
      hasOtherNews: async () => false,
      getHelpNum: () => asking,
    };
    stage.give({ guild });
    const { info } = stage;
    // Array items are evaluated in order, so the help node is read after `dotOf` has finished
    // waiting. Read earlier, it would show the state before the event.
    expect([
      await dotOf(info.guild_enter, RedPointType.guild),
      info.helpNode!.active,
      info.helpLb!.text,
    ]).toEqual([false, true, '2']);
    asking = 0;
    expect([await dotOf(info.guild_enter, RedPointType.guild), info.helpNode!.active]).toEqual([true, false]);
  });

  it('the home park tells of a thief in place of its dot', async () => {
    let isRobbed = true;
    inPark.add({ [Functions.MANOR]: { prefab: 'view/manor', at: [0, 0], isRobbed: () => isRobbed } });
    // The park's own dot is on for the whole test. The bubble replaces it while there is a thief,
    // and closing the function removes it in the end.
    dots.add({ [Functions.HOME_PARK]: () => true });
    const { info } = stage;
    const shown = async () => [await dotOf(info.park_enter, RedPointType.home), info.stealBubble!.active];
    expect(await shown()).toEqual([false, true]);
    isRobbed = false;
    expect(await shown()).toEqual([true, false]);
    vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockImplementation(id => id !== Functions.HOME_PARK);
    expect(await dotOf(info.park_enter, RedPointType.home)).toBe(false);
  });

  it('show their locks until their functions open, and are hidden without their features', () => {
    const { info } = stage;
    // The pair is entrance shown, then lock shown, so `[true, true]` means visible but locked.
    const state = () => [
      info.skill_enter!.active,
      info.entrances.find(({ functionId }) => functionId === Functions.SKILLS)!.lock.active,
    ];
    info.ways.initBtnLock();
    expect(state()).toEqual([true, false]);
    vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(false);
    // A closed function puts the lock on the skill entrance but hides `jjcNode` altogether.
    // Without a screen, further down, the skill entrance goes too.
    overallEventTarget.emit('UpdateGuide');
    expect([...state(), info.jjcNode!.active]).toEqual([true, true, false]);
    vi.spyOn(sysData.sysFuncOpen, 'hasScreen').mockReturnValue(false);
    info.ways.initBtnLock();
    expect(info.skill_enter!.active).toBe(false);
  });
});

it('money and experience follow the bag', async () => {
  const { info, play } = stage;
  playerData.bag.setPopNum(ItemIdStatic.ItemIdGold, 4820);
  // The field names do not follow the items: `gy` shows ItemIdGold and `gold` shows ItemIdCoin.
  expect([info.player.gy.num.text, info.player.gold.num.text]).toEqual(['4820', '1000']);
  const needed = sysData.sysHero.findByExpLevelRef(1)!.consume;
  // Half of what level 1 needs. The bar takes 0.3 to get there, so it still reads 0 right after
  // the change and 0.5 after a run of 0.35.
  playerData.bag.setPopNum(ItemIdStatic.ItemIdExp, needed / 2);
  expect(info.player.bar.progress).toBe(0);
  await play.run(0.35);
  expect(info.player.bar.progress).toBeCloseTo(0.5);
});

it('a finished task of the main line gives its reward at a tap, an open one shows the way', async () => {
  // The last number of `eventConfig`, 3, is the target. As no function is named, a tap on the open
  // task emits guide 6.
  const task = {
    taskid: 1,
    name: '开箱',
    eventConfig: [301, 3],
    rewards: [[ItemIdStatic.ItemIdGold, 50]],
    guide: 6,
    gobuttonListid: 0,
  };
  stage.giveTables({
    sysCodex: { getTaskArray: () => [task], findById: () => task, getAchievementTaskStartList: () => [] },
  });
  const ways: number[] = [];
  overallEventTarget.on('WeakGuide', ({ guide }) => ways.push(guide));
  const { quest } = stage.info;
  overallEventTarget.emit('TaskUpdate', { taskStatus: { 1: 2 } });
  expect([quest.node.active, quest.textlabel.text, quest.rewardlabel.text]).toEqual([
    true,
    expect.stringContaining('(2/3)'),
    'x50',
  ]);
  quest.onclickQuest();
  expect(ways).toEqual([6]);

  const claimed: unknown[] = [];
  vi.spyOn(gameApi, 'request').mockImplementation((async (route: string, body: object) => {
    if (!route.endsWith('taskFinish')) return { code: MsgCode.FAIL };
    claimed.push(body);
    const rewards = [{ itemId: ItemIdStatic.ItemIdGold, amount: 50, newAmount: 50 }];
    return { code: MsgCode.OK, data: { taskStatus: { 1: -1 }, rewards } };
  }) as never);
  overallEventTarget.emit('TaskUpdate', { taskStatus: { 1: 3 } });
  // The second tap comes before the stage has run on; the single entry in `claimed` shows that it
  // sends no further request.
  tapButton(quest.node, 'onclickQuest');
  tapButton(quest.node, 'onclickQuest');
  await stage.play.run(0.3);
  expect([claimed, quest.node.active, stage.info.player.gy.num.text]).toEqual([[{ taskId: 1 }], false, '50']);
});

it('paid orders are collected once, each by itself', async () => {
  const rewards = [{ itemId: ItemIdStatic.ItemIdGold, amount: 60, newAmount: 60 }];
  const GOLD_PACK = 301;
  const goods: Record<number, object> = {
    5: { type: rechargeType.shopGold, typeId: GOLD_PACK, rewards },
    6: { type: rechargeType.xianshi, typeId: 1, rewards: [] },
    7: { type: rechargeType.xianshi, typeId: 30_001, rewards: [] },
  };
  const asked: number[] = [];
  vi.spyOn(gameApi, 'request').mockImplementation((async (route: string, { id }: { id: number }) => {
    if (!route.endsWith('rechargeGet')) return { code: MsgCode.FAIL };
    asked.push(id);
    return { code: MsgCode.OK, data: goods[id] };
  }) as never);
  const heard: string[] = [];
  for (const event of ['RechargeSuccess', 'RechargeSuccessReissue'] as const)
    overallEventTarget.on(event, () => heard.push(event));
  const idToGiftRef = new Map([1, 8].map(id => [id, { effectTime: 1e10 }]));
  // The new object inherits the rest of the shop table and replaces the gift rows alone. With an
  // `effectTime` of 1e10 seconds, both gifts are still running although their stored start is 2.
  stage.giveTables({ sysShop: Object.assign(Object.create(sysData.sysShop), { idToGiftRef }) });
  Object.assign(stage.role, { shouchong: [1, 2, 0], shouchongex: [8, 2] });
  for (const ids of [[5, 6, 7], [5, 7], null]) {
    playerData.payIds = ids;
    overallEventTarget.emit('ShopIdsUpdate');
  }
  await stage.play.run(0.1);
  expect(asked).toEqual([5, 6, 7]);
  expect(heard).toEqual(['RechargeSuccess', ...Array(3).fill('RechargeSuccessReissue')]);
  const { shouchong, shouchongex } = stage.role;
  const bought = playerData.shop.getNumBuyTotal(GOLD_PACK);
  expect([bought, shouchong, shouchongex]).toEqual([1, [1, expect.any(Number), 1, 1], [8, 2]]);
  expect(playerData.bag.getAmount(ItemIdStatic.ItemIdGold)).toBe(60);
});

it('weak guides point at what is there, or open the function that helps', async () => {
  // The entrances come.
  await stage.play.run(0.1);
  const goHome = vi.spyOn(sysData.sysFuncOpen, 'goHome').mockImplementation(() => {});
  const pointed: (string | undefined)[] = [];
  const overlay = {
    isGuide: false,
    close() {},
    setTargetNode: (node: Node) => pointed.push(stage.play.text(node)),
    openGuide() {},
  };
  const before = viewManage.guideMask;
  viewManage.guideMask = overlay as never;
  stage.play.memory.delete('skip_new_player_guide');
  // What is still closed has no way in to point at.
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValueOnce(false);
  const told = vi.spyOn(viewManage, 'showTips');
  // Guide 12 belongs to a function whose entrance is hidden until it opens. As the check says
  // closed once, the player gets one tip and nothing is pointed at.
  overallEventTarget.emit('WeakGuide', { guide: 12, gobuttonListid: 0 });
  expect([told.mock.calls.length, pointed]).toEqual([1, []]);
  // Guide 3 finds no active boss button and 99 has no target, so seven calls give five texts. 99
  // is still remembered as the current guide.
  for (const guide of [17, 3, 10, 21, 22, 23, 99])
    overallEventTarget.emit('WeakGuide', { guide, gobuttonListid: 0 });
  // A function to open wins over the target of guide 17. The call returns before `curGuideId` is
  // set, which is why that stays 99.
  overallEventTarget.emit('WeakGuide', { guide: 17, gobuttonListid: 160_001 });
  // With this mark, and later with `isGuide` on the overlay, the call returns at its start and
  // adds no text.
  stage.play.memory.set('skip_new_player_guide', '1');
  overallEventTarget.emit('WeakGuide', { guide: 17, gobuttonListid: 0 });
  stage.play.memory.delete('skip_new_player_guide');
  overlay.isGuide = true;
  overallEventTarget.emit('WeakGuide', { guide: 17, gobuttonListid: 0 });
  viewManage.guideMask = before;
  expect(pointed).toEqual(['技能', '召唤', '福利', '符文', '翅膀']);
  expect([goHome.mock.calls, playerData.curGuideId, playerData.guideSummonType]).toEqual([
    [[160_001]],
    99,
    2001,
  ]);
});

it('a new day is fetched step by step, and stops at the first that fails', async () => {
  const steps: string[] = [];
  const step =
    (name: string, fails = false) =>
    async () => {
      // Recorded before the throw, so a failing step still appears in the list.
      steps.push(name);
      if (fails) throw new Error(name);
    };
  stage.give({ shop: { getShopInfo: step('shop') } });
  overallEventTarget.on('updateDayAlarmClock', () => steps.push('day'));
  await stage.play.wait(stage.info.onDayAlarmClock());
  expect(steps).toEqual(['shop', 'day']);
  // Emptied in place, because the listener and the steps push to this very array.
  steps.length = 0;
  stage.give({ shop: { getShopInfo: step('shop', true) } });
  await expect(stage.play.wait(stage.info.onDayAlarmClock())).rejects.toThrow('shop');
  expect(steps).toEqual(['shop']);
});
