import { beforeEach, expect, it, test, vi } from 'vitest';
import { resources } from '#engine/bundles';
import { TeamApi } from '#features/teams/team-api';
import { type Ports, usePorts } from '#startup/connection/ports';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi } from '#startup/game-api';
import { type ChatCard, cardOf } from '#state/chat-cards';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { NOON, put, putTables } from '#state/testing/stage';
import { builtNode } from '#tests/ui-scene';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import type { ChatView } from '../screen/chat-view';
import { cardOfType, isGrey } from '../tests/built-card';
import { CardPanel } from './card-panel';
import { cardFiles } from './cards';
import { ChatFishingItem } from './fishing-cards';
import { ChatSolutionItem } from './solution-card';

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
  usePorts({ showTips: (text: string) => void stage.tips.push(text) } as Ports);
  Object.assign(gameApi, { teamApi: new TeamApi() });
  put({ teamData: { isInTeam: () => false } });
});

it('draws a card of each kind from nothing but its kind', async () => {
  for (const type of Object.values(ChatMsgType)) {
    const file = cardFiles[type];
    const path = `view/chat/cards/${file}`;
    if (!file || type === ChatMsgType.BATTLE || !resources.has('prefab', path)) continue;
    const node = await builtNode(path);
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
