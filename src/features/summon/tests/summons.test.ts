/*
 * Plays the summons through their screen: a test prepares a player, taps nodes by their path,
 * waits for a view and then checks draw counts, goods and what is shown. startSummoning writes the
 * state into play.player before it reloads and opens the screen. Whatever a test changes there
 * afterwards needs another reload and openSummons, as with the wishes and the limited pool. Faults
 * planned on play.server make the answer to a draw get lost, stay out or come late.
 */
import { expect, test, vi } from 'vitest';
import { guideMask } from '#features/guide/guide-mask';
import { SummonFlipItem } from '#features/summon/summon-flip-item';
import { SummonNewView } from '#features/summon/summon-new-view';
import { WishCandidate } from '#features/summon/summon-wish-view';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { type FunctionOpenId, Functions, GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const { ItemIdGold: GOLD, ItemIdExtractSkill: TICKET } = ItemIdStatic;
const [SKILLS, PETS] = [1001, 2001];
const SWORDSMAN = 3;
const POINTS = 1010;

interface Start {
  items?: Record<number, number>;
  /** Draws made in the pool of skills, and those since the best quality. */
  total?: number;
  unlucky?: number;
  career?: number;
  /**
   * The function to unlock; SKILL_SUMMON if left out.
   */
  opens?: FunctionOpenId;
}

/** A player at the screen of summons. */
async function startSummoning({ items = {}, total = 0, unlucky = 0, career, opens }: Start): Promise<Play> {
  const play = await startPlay({ errors: /summonHandler/ });
  const { player } = play;
  play.unlock(opens ?? Functions.SKILL_SUMMON);
  Object.assign(player.items, items);
  // The free draw counts as used. A pool with a total above 0 therefore offers 召唤1次, while without
  // a total no record is made and the button reads 免费召唤1次, so the total decides which path a test
  // can tap.
  const today = { tickets: 0, money: 0, wishes: 0, ads: 0, free: { 1: 1 } };
  player.summons.ends = player.cycles[CycleOperType.Reset_time_Day0] ?? 0;
  if (total > 0) player.summons.pools[SKILLS] = { total, unlucky, wish: [], taken: [], today };
  if (career) player.info.roleType = career;
  await play.reload();
  await openSummons(play);
  return play;
}

async function openSummons(play: Play): Promise<void> {
  await play.tap('homeView/summon_node');
  await play.until(() => play.views().includes('summon_view'), 'the summons are open');
  await play.run(0.3);
}

/**
 * Inactive items are left out, so the length is the number of cards on show, such as 1 after a
 * single draw.
 */
const cardsIn = (play: Play) =>
  play
    .find('summonResultView')!
    .getComponentsInChildren(SummonFlipItem)
    .filter(({ node }) => node.active);

test('ten draws with three tickets: gold pays for the rest, the best card turns last and is presented', async () => {
  const items = { [TICKET]: 3, [GOLD]: 500 };
  const play = await startSummoning({ items, total: 45, unlucky: 45, career: SWORDSMAN });
  await play.tap('summon_view/召唤10次');
  await play.until(() => play.views().includes('confirmwindow'), 'the player is asked');
  // Ten draws less three tickets leave seven to be bought.
  expect(play.text('confirmwindow')).toContain('7张');
  await play.tap('confirmwindow/btnTxt2');
  await play.until(() => play.views().includes('summonResultView'), 'the cards are dealt');
  // The tickets go first, and the seven missing ones cost 20 gold each: 500 - 7 * 20 = 360.
  expect([play.player.items[TICKET], play.player.items[GOLD]]).toEqual([0, 360]);
  // Long enough for the deal to begin but not to end: some cards must still be closed, or the tap
  // on 返回 below would not come in the middle of the turning.
  await play.run(1.7);
  expect(cardsIn(play).filter(({ card }) => card.closed).length).toBeGreaterThan(0);
  await play.tap('summonResultView/返回');
  // While cards are closed, 返回 doesn't leave the view. By the time the new skill is presented,
  // none is closed any more.
  expect(play.views()).toContain('summonResultView');
  await play.until(() => play.views().includes('skillGetRewardView'), 'the new skill is presented');
  expect(cardsIn(play).filter(({ card }) => card.closed)).toEqual([]);
  expect(play.player.summons.pools[SKILLS]!.total).toBe(55);
  expectAgreement(play);
});

test('a free draw whose answer is lost is made good; the next one costs', async () => {
  // No total is given, so the free draw is still there.
  const play = await startSummoning({ items: { [TICKET]: 1 } });
  play.server.faults.plan('connector.summonHandler.onChouka', 'cut');
  await play.tap('summon_view/免费召唤1次');
  const { pools } = play.player.summons;
  await play.until(() => play.find('summon_view/召唤1次') !== undefined, 'the screen knows of it', 40);
  // The draw was counted although its answer got lost: the total is 1 and the free draw is used,
  // which is why the button has changed to 召唤1次.
  expect(pools[SKILLS]).toMatchObject({ total: 1, today: { free: { 1: 1 } } });
  expectAgreement(play);
  // The request that got no answer is given up first.
  await play.run(30);
  await play.tap('summon_view/召唤1次');
  await play.until(() => play.views().includes('summonResultView'), 'the card shows');
  await play.run(4);
  // This draw took the only ticket, and one card is shown for it.
  expect([play.player.items[TICKET], cardsIn(play).length]).toEqual([0, 1]);
  expectAgreement(play);
  // Neither tickets nor gold are left, so the third draw ends at the question and the hint that
  // gold is lacking.
  await play.tap('summonResultView/召唤1次', 0.3);
  expect([play.views().at(-1), play.text('tipsNode')]).toEqual(['confirmwindow', '勾玉不足']);
});

test('a draw that a new login leaves without an answer does not keep the player from drawing', async () => {
  // Two tickets, so that the second draw can be paid for even if the silent one has taken its own.
  const play = await startSummoning({ items: { [TICKET]: 2 }, total: 1 });
  play.server.faults.plan('connector.summonHandler.onChouka', 'silence');
  await play.tap('summon_view/召唤1次');
  // The reload comes while the first draw still waits for its answer. If that wait outlived the
  // login, the next tap would bring no card.
  await play.reload();
  await openSummons(play);
  await play.tap('summon_view/召唤1次');
  await play.until(() => play.views().includes('summonResultView'), 'the card shows');
});

test('a hundred draws at once, and the rewards for all draws so far', async () => {
  const play = await startSummoning({ items: { [TICKET]: 150 }, total: 1 });
  // With 150 tickets the button for ten makes a hundred draws. They are shown as a list in
  // summonRewardView, not as cards in summonResultView.
  await play.tap('summon_view/召唤10次');
  await play.until(() => play.views().includes('summonRewardView'), 'the list shows', 30);
  // 1 + 100 draws make 101, and all hundred were paid with tickets.
  expect(play.player.summons.pools[SKILLS]).toMatchObject({ total: 101, today: { tickets: 100 } });
  expectAgreement(play);
  await play.run(0.3);
  await play.tap('summonRewardView/确定');
  await play.tap('summon_view/可领取');
  await play.until(() => play.views().includes('rewardView'), 'the reward shows');
  // One tap takes one reward, noted as 10, however far the total of 101 has gone beyond it.
  expect(play.player.summons.pools[SKILLS]!.taken).toEqual([10]);
  expectAgreement(play);
});

test('once there are wishes, nothing is drawn without one', async () => {
  const play = await startSummoning({ items: { [TICKET]: 5 }, total: 1 });
  // The status is copied before it is written to, so that an object shared with others keeps its
  // values.
  play.player.info.taskStatus = { ...play.player.info.taskStatus };
  // With these tasks at -1 the pool asks for a wish after the reload; before it, the screen was
  // opened without one.
  for (let task = 1; task <= 14; task++) play.player.info.taskStatus[task] = -1;
  await play.reload();
  await openSummons(play);
  await play.tap('summon_view/召唤1次');
  // The tap was made without a wish, so the total stays at 1 and no ticket is spent on a draw.
  expect(play.player.summons.pools[SKILLS]!.total).toBe(1);
  await play.tap('summon_view/选择心愿');
  await play.until(() => play.views().includes('summonWishView'), 'there is a choice');
  const [first] = play.find('summonWishView')!.getComponentsInChildren(WishCandidate);
  await play.tap(first!.cell.item.node);
  await play.tap('summonWishView/保存');
  await play.run(0.5);
  expect(play.player.summons.pools[SKILLS]!.wish).toHaveLength(1);
  expectAgreement(play);
  await play.tap('summon_view/召唤1次');
  await play.until(() => play.views().includes('summonResultView'), 'the card shows');
  // The same tap draws now that a wish is saved: the total goes from 1 to 2.
  expect(play.player.summons.pools[SKILLS]!.total).toBe(2);
});

test('a pool ends with its activity', async () => {
  const play = await startSummoning({ opens: Functions.PET_SUMMON });
  const { info } = play.player;
  // The stage has to be passed before the reload, so that the tab of the limited pool is there to
  // be tapped.
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_010 };
  await play.reload();
  await openSummons(play);
  await play.tap('summon_view/限时召唤', 0.5);
  const { activityMap } = playerData.activityData;
  // The activities vanish from the client's data alone, while the limited pool is on the screen.
  // The event emitted next makes the screen look again.
  for (const actId of [...activityMap.keys()]) activityMap.delete(actId);
  overallEventTarget.emit('HomeEnterUpdate');
  await play.run(0.2);
  // In order: the message that the activity has ended, the tab of its pool, and the free draw of a
  // pool that remains. Only the tab may be missing.
  const shown = ['活动已结束', 'summon_view/限时召唤', 'summon_view/免费召唤1次'].map(
    each => !!play.find(each),
  );
  expect(shown).toEqual([true, false, true]);
});

test('pets for ads, as long as there are any today', async () => {
  const play = await startSummoning({ opens: Functions.PET_SUMMON });
  // The ad ends at once and with success, so the draw follows without a real video.
  vi.spyOn(cvSdk, 'showRewardedVideoAd').mockImplementation((_, ended) => ended(pe_adPlayState.success));
  await play.tap('summon_view/宠物召唤');
  await play.tap('summon_view/adBtn');
  await play.until(() => play.views().includes('summonResultView'), 'the pet shows');
  await play.run(5);
  // The draw counts for the pool of pets and among today's ads.
  expect(play.player.summons.pools[PETS]).toMatchObject({ total: 1, today: { ads: 1 } });
  expectAgreement(play);
});

test('who looks at another pool before his card comes goes on with the one that he draws from', async () => {
  const play = await startSummoning({ items: { [TICKET]: 2 }, total: 1, opens: Functions.PET_SUMMON });
  // The delay keeps the first answer out long enough for the tap on the other pool to come before
  // it.
  play.server.faults.plan('connector.summonHandler.onChouka', { delay: 1000 });
  await play.tap('summon_view/召唤1次');
  await play.tap('summon_view/宠物召唤');
  await play.until(() => play.views().includes('summonResultView'), 'the card shows');
  await play.run(3);
  await play.tap('summonResultView/召唤1次');
  await play.run(1);
  // 1 at the start, 1 from the late answer and 1 from the result view. Had the second draw gone to
  // the pool of pets, this would be 2.
  expect(play.player.summons.pools[SKILLS]!.total).toBe(3);
  expectAgreement(play);
});

test('the points of earlier draws pay for another one, and for goods', async () => {
  const play = await startSummoning({ items: { [POINTS]: 200 }, total: 1 });
  await play.tap('summon_view/scoreSummonBtn');
  await play.until(() => play.views().includes('summonResultView'), 'the card shows');
  await play.run(5);
  await play.tap('summonResultView/返回');
  // One draw costs 100 points, and it counts towards the total like others: 200 - 100 = 100 and 1
  // + 1 = 2.
  expect([play.player.items[POINTS], play.player.summons.pools[SKILLS]!.total]).toEqual([100, 2]);
  await play.tap('summon_view/shopBtn');
  await play.until(() => play.views().includes('common_exchange_shop'), 'the shop is open');
  expect(play.text('common_exchange_shop')).toContain('技能召唤券');
  expectAgreement(play);
});

test('a task that has led to the draws points at one, and not again when the player comes back', async () => {
  const play = await startSummoning({ items: { [TICKET]: 1 }, total: 1 });
  // Runs init on the view that is already open, which is enough to let a guide start, and gives
  // the name of the node pointed at, or undefined if there is none.
  const comeIn = async () => {
    play.find('summon_view')!.getComponent(SummonNewView)!.init();
    await play.run(0.5);
    return guideMask()!.pTargetNode?.name;
  };
  play.memory.delete('skip_new_player_guide');
  playerData.curGuideId = 4;
  expect(await comeIn()).toBe('summon1Btn');
  await play.tap(guideMask()!.pTargetNode!);
  await play.until(() => play.views().includes('summonResultView'), 'the card shows');
  // The draw has used up the guide, so the same init points at nothing.
  expect(await comeIn()).toBeUndefined();
});

test('guides lead new players to their first skill and their first pet, and on to their skills', async () => {
  const play = await startPlay();
  play.unlock(Functions.PET_SUMMON);
  await play.reload();
  play.memory.delete('skip_new_player_guide');
  Object.assign(playerData.guideData, { [GuideType.First]: 4, [GuideType.UpLevel]: 1 });
  const mask = guideMask()!;
  // Waits for the guide, taps what it points at and returns its name. The node is kept in a
  // variable because the mask may point elsewhere once it is tapped.
  const follow = async () => {
    await play.until(() => mask.isGuide, 'a guide points at something', 30);
    await play.run(0.5);
    const place = mask.pTargetNode!;
    await play.tap(place);
    return place.name;
  };
  // Follows two steps, from the home view to the button, then closes views until one is left, so
  // that the next guide can start from there.
  const draw = async () => {
    const places = [await follow(), await follow()];
    await play.until(() => play.views().includes('summonResultView'), 'the card shows');
    await play.run(8);
    // The count is taken once and runs down by itself, so the loop ends even if a tap closes
    // nothing. Views without 返回 are left by their own back button.
    for (let left = play.views().length; left > 1; left--) {
      await play.tap(play.find('返回') ?? `${play.views().at(-1)}/back`);
      await play.run(1);
    }
    return places;
  };
  // The awaits run one after the other: the first round draws the skill, the second the pet,
  // though both tap nodes of the same names.
  expect([await draw(), await draw()]).toEqual([
    ['summon_node', 'summon1Btn'],
    ['summon_node', 'summon1Btn'],
  ]);
  const { pools } = play.player.summons;
  expect([pools[SKILLS]!.total, pools[PETS]!.total]).toEqual([1, 1]);
  expect(await follow()).toBe('skill_enter');
});
