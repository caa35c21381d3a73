/*
 * Draws chat cards from their built prefabs and checks what they show for sparse, partly empty and
 * complete data. Tables and ports are replaced before each test, so the panels run without a
 * server. One test goes through the kinds in general; the others look closely at shared line-ups
 * and fights.
 */
import { beforeEach, expect, it, test } from 'vitest';
import { resources } from '#engine/bundles';
import { TeamApi } from '#features/teams/team-api';
import { type Ports, usePorts } from '#startup/connection/ports';
import { gameApi } from '#startup/game-api';
import { type ChatCard, cardOf } from '#state/chat-cards';
import { ChatMsgType } from '#state/public-def/chat';
import { put, putTables } from '#state/testing/stage';
import { builtNode, frames } from '#tests/ui-scene';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import type { ChatView } from '../screen/chat-view';
import { cardOfType } from '../tests/built-card';
import { CardPanel } from './card-panel';
import { cardFiles } from './cards';
import { FightCard } from './fight-card';
import { ChatSolutionItem } from './solution-card';

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
  // Tips go into the stage's list, where a test can read them.
  usePorts({ showTips: (text: string) => void stage.tips.push(text) } as Ports);
  Object.assign(gameApi, { teamApi: new TeamApi() });
  put({ teamData: { isInTeam: () => false } });
});

it('draws a card of each kind from nothing but its kind', async () => {
  for (const type of Object.values(ChatMsgType)) {
    const file = cardFiles[type];
    const path = `view/chat/cards/${file}`;
    // Kinds told as text have no file, and prefabs that are not in the bundle cannot be built.
    // Fights are left out because drawing one reads from the chat view, which is an empty object
    // here.
    if (!file || type === ChatMsgType.BATTLE || !resources.has('prefab', path)) continue;
    const node = await builtNode(path);
    // The card carries no data at all, so each panel has to get by with its defaults.
    const card = cardOf(JSON.stringify({ type })) as ChatCard;
    const panel = node.getComponent(CardPanel) as CardPanel<ChatMsgType>;
    expect(() => panel.draw(card as never, {}, {} as ChatView)).not.toThrow();
  }
});

test('a place for which there is nothing is locked, an empty one only says nothing', async () => {
  const card = { type: ChatMsgType.SOLUTION, data: { ids: [1001, 0, 1002], name: '甲' } };
  const { items } = await cardOfType(ChatSolutionItem, card);
  // Of five places the first three are covered by the ids and stay unlocked. The 0 in the second
  // can merely not be touched, while the fourth and fifth have no id and are locked.
  expect(items.map(({ lock, isTouch }) => [lock.active, isTouch])).toEqual([
    ...[true, false, true].map(isFilled => [false, isFilled]),
    ...[4, 5].map(() => [true, false]),
  ]);
});

test('shared skills show as the items that stand for them', async () => {
  // Skill 1101 stands for item 21101, while id 0 finds no skill and leaves the item id at 0.
  putTables({ sysSkill: { findById: (id: number) => (id > 0 ? { item: id + 20_000 } : undefined) } });
  const card = { type: ChatMsgType.SOLUTION, data: { ids: [1101, 0], name: '甲', soluType: 1 } };
  const { items } = await cardOfType(ChatSolutionItem, card);
  expect(items.slice(0, 2).map(({ data }) => data?.itemId)).toEqual([21_101, 0]);
});

// A record without winSide counts as side 0, so the left mark is lit; winSide 1 lights the right
// one.
test.each([
  [{}, [true, false]],
  [{ winSide: 1 }, [false, true]],
])('a shared fight shows who has won: %j', async (result, marks) => {
  const card = (await builtNode('view/chat/cards/fight')).getComponent(FightCard)!;
  const fighter = { id: 5, name: '甲' };
  const read = async () => ({ leftFights: [fighter], rightFights: [fighter], ...result });
  card.draw({ type: ChatMsgType.BATTLE }, {}, { fights: { read } } as unknown as ChatView);
  // The record is read asynchronously, so a frame has to pass before the marks are set.
  await frames(1);
  expect(card.winTips.map(({ active }) => active)).toEqual(marks);
});
