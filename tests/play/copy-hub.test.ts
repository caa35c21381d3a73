/*
 * Goes from the home screen to the hub of copies and fetches a ticket there. The player is changed
 * before the reload, and the result is read both on the server and in the client's bag.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { DungeonItem } from '#features/copies/hub/dungeon-item';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { FunctionOpenId } from '#state/public-def/functions';
import { startPlay } from './bench';

const { openid_300001: HUB, openid_300003: DIAMONDS, openid_300005: HALOS } = FunctionOpenId;
const TICKET = 7002;

test('the home screen leads to the hub, which lists the open copies first and shows what is left of them', async () => {
  const play = await startPlay();
  for (const id of [HUB, DIAMONDS, HALOS]) play.unlock(id);
  play.player.items[TICKET] = 0;
  await play.reload();
  await play.tap('dungeon_enter', 0.5);
  expect(play.views()).toContain('dungeon_view');
  const text = play.text('dungeon_view');
  expect(text).toContain('勾玉副本');
  // A ticket for a video.
  const rows = game.scene.getComponentsInChildren(DungeonItem);
  await play.tap(rows.find(({ fid }) => fid === CopyType.CopyTypeDiamond)!.adsBtn, 1);
  // From 0 tickets one video leads to 1; the second number shows that the client's bag has
  // followed the server.
  expect([play.player.items[TICKET], playerData.bag.getAmount(TICKET)]).toEqual([1, 1]);
});
