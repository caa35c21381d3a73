/*
 * Opens the map of the wing chapters by way of the copies screen and checks the state of one level
 * for a new player. The reload in openMap comes after both unlocks, so that the client learns of
 * them.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { ScrollView } from '#engine/ui/scroll-view';
import { WingLevelNode } from '#features/wing-chapters/map/wing-level-node';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';

const { openid_200100: WING_CHAPTERS, openid_300001: COPIES } = FunctionOpenId;

/**
 * Searches the whole scene, so the map has to be open. An id without a node gives undefined,
 * whatever the type says.
 */
const nodeAt = (id: number) =>
  game.scene.getComponentsInChildren(WingLevelNode).find(({ _nid }) => _nid === id)!;

async function openMap(play: Play): Promise<void> {
  play.unlock(COPIES);
  play.unlock(WING_CHAPTERS);
  await play.reload();
  await play.tap('副本', 1);
  console.log(play.views(), play.text(game.scene));
  play.find('dungeon_view/scrollView')!.getComponent(ScrollView)!.scrollToBottom();
  await play.run(0.2);
  await play.tap('翼之秘境', 1);
  await play.tap('翠叶秘境', 1);
  console.log(play.views(), play.text(game.scene));
}

test('a chapter', async () => {
  const play = await startPlay();
  await openMap(play);
  expect(nodeAt(2)._state).toBe(3);
  expectAgreement(play);
});
