/*
 * Checks the stage ranking through a real request: order, own rank, paging, and who is left out.
 * The test player is joined by others copied from him, with stages beyond those of the residents.
 */
import { expect, test, vi } from 'vitest';
import { RESIDENTS } from '#server/people/residents';
import { startTestClient } from '#server/testing/test-client';
import { ToplistType } from '#state/public-def/ranks';

/** Past all residents. */
const STAGES = 20_000;

test('a list shows who of the area has something to show, the best first', () => {
  vi.spyOn(console, 'info').mockReturnValue();
  const game = startTestClient();
  game.start();
  const [me] = game.server.players.list;
  const join = (userId: number, stageId: number, serverId = me!.serverId) => {
    const player = game.server.players.enter(userId, serverId);
    // What the features gave at the first login.
    const { id, info } = player;
    // The copy through JSON keeps the players from sharing nested objects; what makes each his own
    // is put back on top.
    Object.assign(player, JSON.parse(JSON.stringify(me)), { id, userId, serverId, info });
    // A 0 stays 0 and means no stage, while 9 becomes 20009.
    Object.assign(player.info, { name: `第${stageId}关`, stageId: stageId && STAGES + stageId });
  };
  Object.assign(me!.info, { name: '我', stageId: STAGES + 5 });
  join(901, 9);
  join(902, 0);
  join(903, 7);
  join(904, 99, me!.serverId + 1);
  const ask = (type: number, startPos: number, endPos: number) => {
    const reply = game.answer('area.areaHandler.getToplist', { type, startPos, endPos });
    return { ...reply, list: reply?.list?.map(({ name }) => name) };
  };
  // The stages 20009 and 20007 come before the player's 20005, hence rank 3. Player 902 has no
  // stage and 904 is of another area, so three players count besides the residents.
  expect(ask(ToplistType.stage, 0, 1)).toMatchObject({
    list: ['第9关', '第7关'],
    selfRank: 3,
    totalLen: 3 + RESIDENTS,
  });
  expect(ask(ToplistType.stage, 2, 2)).toMatchObject({ list: ['我'], selfInfo: { value: STAGES + 5 } });
});
