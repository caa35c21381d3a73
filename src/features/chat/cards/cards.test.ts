import { beforeEach, expect, it, test, vi } from 'vitest';
import type { Component } from '#engine/component';
import { Sprite } from '#engine/ui/sprite';
import { ChatRedPacketRainItem } from '#features/red-packets/chat-red-packet-rain-item';
import { TeamApi } from '#features/teams/team-api';
import { type Ports, usePorts } from '#startup/connection/ports';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi } from '#startup/game-api';
import { type ChatCard, cardOf } from '#state/chat-cards';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { NOON, put, putTables } from '#state/testing/stage';
import { builtNode } from '#tests/ui-scene';
import { PLAYER, startUiStage, type UiStage } from '#tests/ui-stage';
import type { ChatView } from '../screen/chat-view';
import { CardPanel } from './card-panel';
import { cardFiles } from './cards';
import { ChatFishingItem } from './fishing-cards';
import { ChatSolutionItem } from './solution-card';
import { skillTextOf } from './soul-sprite-card';
import { ChatTeamChallengeItem } from './team-challenge-card';

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
  usePorts({ showTips: (text: string) => void stage.tips.push(text) } as Ports);
  Object.assign(gameApi, { teamApi: new TeamApi() });
  put({ teamData: { isInTeam: () => false } });
});

async function cardOfType<Card extends Component>(type: new (...args: never[]) => Card, card: object) {
  const content = cardOf(JSON.stringify(card)) as ChatCard;
  const node = await builtNode(`view/chat/cards/${cardFiles[content.type]}`);
  (node.getComponent(CardPanel) as CardPanel<ChatMsgType>).draw(content as never, {}, {} as ChatView);
  return node.getComponent(type) as Card;
}

const isGrey = ({ node }: Component) => node.getComponentsInChildren(Sprite).every(({ grey }) => grey);

it('draws a card of each kind from nothing but its kind', async () => {
  for (const type of Object.values(ChatMsgType)) {
    const file = cardFiles[type];
    if (!file || type === ChatMsgType.BATTLE) continue;
    const node = await builtNode(`view/chat/cards/${file}`);
    const card = cardOf(JSON.stringify({ type })) as ChatCard;
    const panel = node.getComponent(CardPanel) as CardPanel<ChatMsgType>;
    expect(() => panel.draw(card as never, {}, {} as ChatView)).not.toThrow();
  }
});

test('a place for which there is nothing is locked, an empty one is not', async () => {
  const card = { type: ChatMsgType.SOLUTION, data: { ids: [1001, 0, 1002], name: '甲' } };
  const { items } = await cardOfType(ChatSolutionItem, card);
  expect(items.map(({ lock, isTouch }) => [lock.active, isTouch])).toEqual([
    ...[1, 2, 3].map(() => [false, true]),
    ...[4, 5].map(() => [true, false]),
  ]);
});

test('shared skills show as the items that stand for them', async () => {
  putTables({ sysSkill: { findById: (id: number) => (id > 0 ? { item: id + 20_000 } : undefined) } });
  const card = { type: ChatMsgType.SOLUTION, data: { ids: [1101, 0], name: '甲', soluType: 1 } };
  const { items } = await cardOfType(ChatSolutionItem, card);
  expect(items.slice(0, 2).map(({ data }) => data?.itemId)).toEqual([21_101, 0]);
});

test('the text of a skill fits its card', () => {
  const skill = (txt: string) =>
    putTables({ sysSkill: { findById: () => ({ txt, effect: [1, 20_000], lvEffect: 5000 }) } });
  skill('提高#{1}，再#{1}');
  expect(skillTextOf(1, 10)).toBe('提高30%，再#{1}');
  skill('长'.repeat(62));
  expect(skillTextOf(1, 10)).toBe('长'.repeat(62));
  skill('长'.repeat(63));
  expect(skillTextOf(1, 10)).toBe(`${'长'.repeat(62)}...`);
});

const fishing = (expireTime: number) => ({
  type: ChatMsgType.FISHING,
  fishingData: { teamId: 3, num: 2, expireTime },
});

test('an invitation to fish ends one second after its time', async () => {
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(true);
  const holder = { isInTeam: false, isMyTeam: () => false, serverId: 0, skipGuide4Chat: false };
  put({ fishingData: holder });
  const [late, open] = [
    await cardOfType(ChatFishingItem, fishing(NOON - 1)),
    await cardOfType(ChatFishingItem, fishing(NOON)),
  ];
  expect([isGrey(late), isGrey(open), open.txtDesc.text]).toEqual([true, false, '人数 (2/3)']);
  await late.btnJoinClick();
  expect([stage.tips, stage.requests]).toEqual([['邀请已失效'], []]);
  stage.refuse('cross.crossTeamHandler.applyTeam', ErrorCodes.common_team_member_max);
  await open.btnJoinClick();
  holder.isInTeam = true;
  await open.btnJoinClick();
  expect(stage.tips.slice(1)).toEqual(['队伍已满员', '已在队伍中']);
});

const challenge = (leaderId: number, more = {}) => ({
  type: ChatMsgType.TEAM_CHALLENGE,
  expireTime: NOON + 9,
  actId: 5,
  teamData: { serverId: 12, teamType: 3, leaderId, teamId: 8 },
  ...more,
});

test('a challenge says why nobody can join, and leads there who can', async () => {
  putTables({ sysActTeamChallenge: { diffText: ['简单难度', '普通难度'] } });
  const gotoActivity = vi.fn();
  const activityMap = new Map<number, object>();
  put({ activityData: { activityMap, activityListView: { gotoActivity } } });
  const own = await cardOfType(ChatTeamChallengeItem, challenge(PLAYER));
  expect(own.desc.text).toBe('(简单难度)(0/2)');
  await own.btnJoinClick();
  expect(stage.requests).toEqual([]);
  const card = await cardOfType(ChatTeamChallengeItem, challenge(99, { diff: 2, teamMember: 1 }));
  expect(card.desc.text).toBe('(普通难度)(1/2)');
  for (const code of [ErrorCodes.common_team_not_exist, ErrorCodes.activity_not_count, 500]) {
    stage.refuse('area.teamHandler.applyTeam', code);
    await card.btnJoinClick();
  }
  stage.reply('area.teamHandler.applyTeam', {});
  await card.btnJoinClick();
  expect(stage.tips).toEqual(['队伍已解散', '挑战次数不足', '无法加入队伍', '组队挑战活动已结束']);
  activityMap.set(5, {});
  await card.btnJoinClick();
  put({ teamData: { isInTeam: () => true } });
  await card.btnJoinClick();
  expect(gotoActivity.mock.calls).toEqual([[5], [1_600_001]]);
});

test('a rain of red packets is asked for once, and is over with its round', async () => {
  const records = new Map<number, object>();
  const actRedPacketRainData = {
    getActRedPacketRainData: (id: number) => records.get(id),
    setActRedPacketRainData: (id: number, record: object) => void records.set(id, record),
    getRedPacketRainCurrRound: () => 2,
    checkCurrRoundIsGaming: () => false,
  };
  put({ actRedPacketRainData });
  const requestActivityData = vi.fn<() => Promise<object | undefined>>().mockResolvedValue(undefined);
  Object.assign(gameApi, { activityApi: { requestActivityData } });
  const card = await cardOfType(ChatRedPacketRainItem, {
    type: ChatMsgType.HONGBAO_ACT,
    data: { activityId: 4 },
  });
  await card.onclickJoin();
  requestActivityData.mockResolvedValue({});
  await card.onclickJoin();
  await card.onclickJoin();
  expect(stage.tips).toEqual(['活动已结束', '本轮红包雨已结束', '本轮红包雨已结束']);
  expect(requestActivityData).toHaveBeenCalledTimes(2);
  expect(isGrey(card.joinBtn)).toBe(true);
});
