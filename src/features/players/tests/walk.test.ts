/*
 * Walks through the details of another player as a user would, from opening them to duels, pets
 * and friend requests, with the test server behind the game. lookAt opens the page for a given
 * player, and the tests then tap buttons and compare the open views with what the server holds.
 * Since the page is found by its name, it has to be closed before lookAt is called again.
 */
import { expect, test } from 'vitest';
import { ArenaFightView } from '#battle/ui/arena-fight-view';
import { game } from '#engine/game';
import { PlayerBlockItem } from '#features/players/block-item';
import { CompareAttrItem } from '#features/players/compare/player-attr-compare';
import type { PlayerDetailInfo } from '#features/players/player-detail-info';
import { SkillCardItem } from '#features/skills/cells/skill-card-item';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { type Play, startPlay } from '#tests/play/bench';
import { CommonRankItem } from '#ui/common/ranks/common-rank-item';
import { viewManage } from '#ui/views/view-manage';

/**
 * Null while the page is not open, which the tests also use to see that it has closed.
 */
const details = () => viewManage.getViewByName('PlayerDetailInfo') as PlayerDetailInfo | null;

async function lookAt(play: Play, playerId: number, serverId = 0, cutBattle = false) {
  await play.run(0.1);
  gameApi.setApi.getPlayerDetailInfo(playerId, serverId, cutBattle);
  // The request above is not awaited, so the page itself is waited for. One still open from before
  // would end the wait at once.
  await play.until(() => details() !== null, 'the details open');
  await play.run(0.3);
  return details()!;
}

test('from a ranking to one of its players: his things, his attributes beside the own ones, a duel, and back', async () => {
  const play = await startPlay();
  viewManage.open(DRD.viewObject.commonRank);
  await play.run(1);
  await play.tap(play.find('commonRank')!.getComponentsInChildren(CommonRankItem)[0]!.head, 1);
  const view = details()!;
  const { showInfo, equips } = view.data!;
  expect(play.text('playerDetailInfo')).toContain(showInfo!.name);
  // Cells without equipdata are empty; as many must be filled as the details have pieces, so none
  // may be lost for lack of a matching part.
  const worn = view.equips.filter(({ equipdata }) => equipdata).map(({ part }) => part);
  expect(worn).toHaveLength(equips!.length);
  expect(worn.length).toBeGreaterThan(0);
  expect(view.skills.content.children.length).toBeGreaterThan(0);
  await play.tap('playerDetailInfo/skills', 0.5);
  const [card] = play.find('playerSkillInfo')!.getComponentsInChildren(SkillCardItem);
  await play.tap(card!.node.child('click_node')!, 0.5);
  expect(play.text('skillDetails')).toContain(card!.sName.text);
  await play.tap('skillDetails/close', 0.5);
  await play.tap('playerSkillInfo/close', 0.5);

  await play.tap('playerDetailInfo/对比', 0.5);
  const rows = play.find('attrCompareView')!.getComponentsInChildren(CompareAttrItem);
  // Found by its label, as the place of the row in the list is not what is tested.
  const health = rows.find(({ txt_name }) => txt_name.text === '最终生命')!;
  expect([health.txt_my.text, health.arrow.frame === health.arrows[1]]).toEqual([
    String(playerData.getAttr().fin_hp),
    true,
  ]);
  await play.tap('attrCompareView/close', 0.5);

  await play.tap('playerDetailInfo/切磋', 0.1);
  await play.until(() => play.views().includes('playerDuelResult'), 'the duel ends', 150);
  expect(play.text('playerDuelResult')).toContain('切磋失败');
  await play.tap('playerDuelResult/战斗详情', 0.5);
  await play.tap('battle_details/属性对比', 0.3);
  const compared = play.find('battle_details')!.getComponentsInChildren(CompareAttrItem);
  // The comparison in the battle details must give the same own health as the comparison opened
  // from the page.
  expect(compared[0]!.txt_my.text).toBe(health.txt_my.text);
  await play.tap('battle_details/close', 0.5);
  await play.tap('playerDuelResult/回放', 0.1);
  // Looks for the fight in the scene itself, because the result view stays open during a replay
  // and says nothing about it.
  const isFighting = () => game.scene.getComponentsInChildren(ArenaFightView).length > 0;
  // Waits for the beginning first; otherwise the wait for the end could be over before the replay
  // has started.
  await play.until(isFighting, 'the duel begins again');
  await play.until(() => !isFighting(), 'it ends again', 150);
  // One result view and not two: a replay must not open another.
  expect(play.views()).toEqual(['homeView', 'commonRank', 'playerDetailInfo', 'playerDuelResult']);
  await play.tap('playerDuelResult/close', 0.5);
  await play.tap('playerDetailInfo/back', 0.5);
  expect(play.views()).toEqual(['homeView', 'commonRank']);
});

test('pets show once the player has some in his line-up', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  const blockOf = (view: PlayerDetailInfo) => view.blocks.content.children[0]!.getComponent(PlayerBlockItem)!;
  const view = await lookAt(play, bob.player.id);
  // With no pets lined up the block is locked, and a tap on it leaves the page on top.
  await play.tap(blockOf(view), 0.5);
  expect([blockOf(view).seat.locked, play.views().at(-1)]).toEqual([true, 'playerDetailInfo']);
  view.close();
  // The line-up changes on the server while the page is closed, so the next opening has to bring
  // it along.
  bob.player.pets.schemes[1] = [11_201];
  const next = await lookAt(play, bob.player.id);
  await play.tap(blockOf(next), 0.5);
  expect([blockOf(next).seat.locked, play.text('playerPetInfo')]).toEqual([false, '夜巡枭 异兽预览']);
});

test('a duel is refused where it is forbidden, and its button opens again after a failure', async () => {
  // The pattern names the errors that this test provokes on purpose.
  const play = await startPlay({ errors: /切磋失败|timeout|detailFight/ });
  const bob = new Friend(play, 'bob');
  // The last argument opens the page with duels forbidden.
  let view = await lookAt(play, bob.player.id, 0, true);
  await play.tap('playerDetailInfo/切磋', 0.1);
  await play.until(() => !!play.find('此场景禁止切磋'), 'he is told so');
  // The tip alone would not prove it: the server must not have been asked either.
  expect(bob.player.duels).toEqual([]);
  view.close();
  view = await lookAt(play, bob.player.id);
  // The refusal is used up by the first tap, so the second one gets its fight.
  play.server.faults.plan('area.arenaHandler.detailFight', { refuse: 500 });
  await play.tap('playerDetailInfo/切磋', 1);
  // A failed request returns before the record is stored.
  expect(view.battle_msg).toBeNull();
  await play.tap('playerDetailInfo/切磋', 1);
  expect(view.battle_msg).not.toBeNull();
});

test('who the other is decides on the buttons, and friends are asked for by them', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  const heard: string[] = [];
  overallEventTarget.on('AddBlack', () => heard.push('AddBlack'));
  const view = await lookAt(play, bob.player.id);
  // Fills the open page again with another relation or server, without asking the server, and
  // names the visible buttons in the order of the object below. A server that is not given falls
  // back to bob's own, so an earlier call with 99 does not linger.
  const shown = (friendRelate?: number, serverId = bob.player.serverId) => {
    view.initView({ ...view.data, friendRelate, showInfo: { ...view.data!.showInfo, serverId } });
    const { btn_add, btn_delete, btn_black, btn_release } = view;
    const buttons = Object.entries({
      add: btn_add,
      delete: btn_delete,
      block: btn_black,
      release: btn_release,
    });
    return buttons.flatMap(([name, { active }]) => (active ? [name] : [])).join(' ');
  };
  // What is 0 does not travel: strangers come without a relation.
  expect([undefined, 1, 2].map(relation => shown(relation))).toEqual([
    'add block',
    'delete block',
    'release',
  ]);
  // From server 99 a stranger can be neither added nor blocked, while a friend can still be
  // deleted.
  expect([shown(0, 99), shown(1, 99)]).toEqual(['', 'delete']);
  // Back to a stranger in the same area, since after the last call the button for adding is
  // hidden.
  shown();
  await play.run(0.1);
  await play.tap('playerDetailInfo/加好友', 0.5);
  // The request has reached bob, and the page has closed itself after it.
  expect([bob.player.suitors, details()]).toEqual([[play.player.id], null]);
  await lookAt(play, bob.player.id);
  await play.tap('playerDetailInfo/拉黑', 0.5);
  // Blocking is sent only after this confirmation.
  await play.tap('commonMessageBox/确定', 0.5);
  // Checks the server's list, the event for listeners and the closed page together.
  expect([play.player.blocked, heard, details()]).toEqual([[bob.player.id], ['AddBlack'], null]);
});
