/*
 * Taps the guild help button without a guild, as a new member and once more after success, against
 * a mocked server. `asked` is the server's list: `onReqHelp` adds to it and the mocked `ask`
 * returns a copy for `refresh`.
 */
import { expect, test, vi } from 'vitest';
import { game } from '#engine/game';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { putTables } from '#state/testing/stage';
import { frames, nodeIn } from '#tests/ui-scene';
import { startUiStage } from '#tests/ui-stage';
import { GuildHelp } from './guild-help';

const STUDY = 10_005;
const BOX = 10_001;

test('the guild is asked once for each timer, and only by its members', async () => {
  const { tips } = await startUiStage();
  putTables({ sysFuncOpen: { hasScreen: () => true, IsOpenFunction: () => true } });
  const isguild = { guildId: 0 };
  Object.assign(playerData, { guild: { isguild } });
  // Help for another timer is already listed, so the test also shows that `BOX` does not block a
  // request for `STUDY`.
  const asked = [BOX];
  vi.spyOn(gameApi, 'ask').mockImplementation((async () => ({ helpList: [...asked] })) as never);
  const onReqHelp = vi.fn((timer: number, done: (reply: object) => void) => {
    asked.push(timer);
    done({ code: MsgCode.OK, data: {} });
  });
  Object.assign(gameApi, { guildApi: { onReqHelp } });

  const node = nodeIn(game.scene, 'help');
  const help = node.addComponent(GuildHelp, {
    button: node,
    timer: STUDY,
    withoutGuild: '加入公会才可以申请帮助',
  });
  help.ask();
  // `playerData` holds this same object, so the change makes the player a member at once.
  isguild.guildId = 3;
  await help.refresh();
  help.ask();
  await frames(1);
  help.ask();
  expect(onReqHelp.mock.calls.map(([timer]) => timer)).toEqual([STUDY]);
  expect(tips).toEqual(['加入公会才可以申请帮助', '请求帮助成功', '当前已申请进行帮助']);
});
