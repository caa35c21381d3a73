/*
 * Drives the choice of a server area, both from the start screen of a new player and from within a
 * running game. The tests tap through the list as a player would and then read the screen, the
 * client's playerData and the player on the test server. CHOSEN_SERVER in play.memory carries a
 * choice over to the next opening of the page. Area lists are changed on play.server, so that the
 * client's copy and the server's own view can differ.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { Toggle } from '#engine/ui/toggle';
import { settings } from '#settings';
import { AreaStatus } from '#startup/web-server/enums';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { AGREED, CHOSEN_SERVER } from '#ui/start/areas';
import { LongLoadView } from '#ui/start/long-load-view';
import { ServerItem } from '#ui/start/server-item';
import { viewManage } from '#ui/views/view-manage';
import { openPage, type Play, startPlay } from './bench';
import { opened } from './device';

const shown = (play: Play, name: string) => play.until(() => play.find(name) !== undefined, `${name} shows`);
/**
 * Rows that stay in the scene but are switched off would otherwise be counted with the page on
 * show.
 */
const rows = () => game.scene.getComponentsInChildren(ServerItem).filter(({ node }) => node.activeInScene);
const names = () => rows().map(({ txt_server_num }) => txt_server_num.text);

test('a new player finds the areas in pages of ten, and enters the chosen one', async () => {
  const play = await openPage();
  await shown(play, '进入游戏');
  expect(play.text('serverName')).toBe('24服 勇者广场');
  await play.tap('serverName');
  await shown(play, 'selectServerView');
  await play.run(0.1);
  expect(names().slice(0, 2)).toEqual(['24服 勇者广场', '23服 灯塔海角']);
  expect(rows()).toHaveLength(10);

  await play.tap('最近登录');
  expect([names(), play.find('暂无角色') !== undefined]).toEqual([[], true]);
  await play.tap('冒险者大区');
  expect([names().length, play.find('暂无角色')]).toEqual([10, undefined]);
  // Another tap folds the pages away, and the next one brings them back.
  await play.tap('冒险者大区');
  expect([names().length, play.find('冒险1区')]).toEqual([10, undefined]);
  await play.tap('冒险者大区');

  // A new page shows from its beginning.
  await play.drag('20服 龙眠山谷', 0, 300);
  await play.run(1);
  await play.tap('冒险2区');
  await play.tap('14服 珊瑚海岸');
  expect(play.text('serverName')).toBe('14服 珊瑚海岸');
  await play.tap('serverName');
  await shown(play, '冒险1区');
  await play.tap('冒险1区');
  // The areas run from 24 down in tens: 24 to 15, then 14 to 5, which leaves 4 to 1 for the last
  // page.
  expect(names()).toHaveLength(4);
  expect(play.text('server_item')).toContain('1服 晨光草原');

  // Nobody but those who live there gets into a full area.
  await play.tap('3服 风语峡谷');
  expect(play.find('selectServerView')).toBeUndefined();
  expect([play.text('serverName'), play.text('serverFullag')]).toEqual(['3服 风语峡谷', '爆满']);
  await play.tap('进入游戏');
  // The first tap goes no further for want of consent, and nothing is stored. Only after the box
  // is ticked does the next tap get as far as the refusal for a full area.
  expect([...play.memory.keys()]).not.toContain(AGREED);
  await play.tap('我已阅读并同意');
  await play.tap('进入游戏');
  expect(play.text('tipsNode')).toBe('服务器已爆满，请选择其他服务器');

  await play.tap('serverName');
  await shown(play, '冒险1区');
  await play.tap('冒险1区');
  await play.tap('1服 晨光草原');
  await play.tap('进入游戏');
  await play.until(() => play.views().length > 0, 'the home screen shows');
  expect(play.player.serverId).toBe(1);
});

test('the start screen explains itself', async () => {
  const play = await openPage();
  await shown(play, '适龄提示');
  await play.tap('适龄提示');
  await shown(play, 'help_window');
  expect(play.text('help_window')).toContain('8周岁以上');
  await play.tap('help_window/close');
  expect(play.find('help_window')).toBeUndefined();

  // A browser keeps no files of the game.
  expect(play.find('清理缓存')).toBeUndefined();

  // The array belongs to the device module and outlives a test, so pages opened earlier would
  // spoil the exact comparison below.
  opened.length = 0;
  for (const name of ['《用户手册》', '《隐私协议》', '备案信息']) await play.tap(name);
  const { userAgreement, privacy, filing } = settings.pages;
  expect(opened).toEqual([userAgreement, privacy, filing]);
});

test('from the game, a choice starts the game over in that area, and its role is remembered', async () => {
  const play = await startPlay();
  const start = async () => {
    await play.open();
    await play.until(() => play.views().length > 0, 'the home screen shows');
  };
  // A role is listed from the start after the one that made it.
  await start();
  const open = async () => {
    viewManage.open(DRD.viewObject.selectServerView);
    await shown(play, 'selectServerView');
    await play.run(0.1);
  };
  await open();
  expect([names(), play.text('txt_level'), play.text('txt_time')]).toEqual([['24服 勇者广场'], '1', '刚刚']);
  await play.tap('冒险者大区');
  await play.tap('23服 灯塔海角');
  // The old home screen may still be among the views at this point, so waiting for views alone
  // could pass before the restart has happened. The changed area has to be seen first.
  await play.until(() => playerData.currentArea?.serverId === 23, 'the game has started over');
  await play.until(() => play.views().length > 0, 'the home screen shows');
  expect(play.player.serverId).toBe(23);
  // The stored choice serves one start only and is gone once the game runs in that area.
  expect(play.memory.has(CHOSEN_SERVER)).toBe(false);

  // At the next start the area played last is the recommended one.
  await play.run(60);
  await start();
  expect(playerData.currentArea).toMatchObject({ serverId: 23, connPort: 3010 });
  await open();
  expect(names()).toEqual(['23服 灯塔海角', '24服 勇者广场']);
});

test('an area that has closed brings the start screen back', async () => {
  const play = await startPlay();
  play.memory.set(CHOSEN_SERVER, '5');
  await play.open();
  await shown(play, '进入游戏');
  expect(play.text('serverName')).toBe('5服 银月港湾');
  expect(game.scene.getComponentInChildren(LongLoadView)?.node.getComponentInChildren(Toggle)?.checked).toBe(
    false,
  );
});

test('an area under maintenance says so, and the running game goes on', async () => {
  const play = await startPlay();
  viewManage.open(DRD.viewObject.selectServerView);
  await shown(play, 'selectServerView');
  await play.run(0.1);
  await shown(play, '冒险2区');
  await play.tap('冒险2区', 0.2);
  const rowOf = (id: number) => rows().find(({ data }) => data?.serverId === id)!;
  expect([rowOf(5).img_closed.active, rowOf(5).img_new.active]).toEqual([true, false]);
  // The list of the login still calls the other one open.
  play.server.areas.find(({ serverId }) => serverId === 7)!.status = AreaStatus.Under;
  const { currentArea } = playerData;
  // Area 5 is closed in the list already, while 7 was closed on the server after the list was
  // fetched. Both have to end in the same message.
  for (const id of [5, 7]) {
    await play.wait(rowOf(id).onClickLogin());
    await play.run(0.2);
    expect(play.text('Canvas')).toContain('该服务器正在维护');
    expect([playerData.currentArea, playerData.isRestarting]).toEqual([currentArea, false]);
    // Gives the message time to go, or the text left by area 5 could satisfy the check for area 7.
    await play.run(5);
  }
});

test('an area that the list calls closed can be entered when its server does not mind', async () => {
  const play = await startPlay();
  const area = play.server.areas.find(({ serverId }) => serverId === 7)!;
  // Only the JSON form says Under, while the status the server itself works with stays as it was.
  // The spread copies toJSON too, but JSON.stringify calls it once for the value and leaves
  // functions out of the result, so nothing recurses.
  Object.assign(area, { toJSON: () => ({ ...area, status: AreaStatus.Under }) });
  viewManage.open(DRD.viewObject.selectServerView);
  await shown(play, '冒险2区');
  await play.tap('冒险2区', 0.2);
  await play.tap('7服 云上之城');
  await play.until(() => playerData.currentArea?.serverId === 7, 'the game has started over');
  expect(playerData.currentArea!.status).toBe(AreaStatus.Under);
  await play.until(() => play.views().length > 0, 'the home screen shows');
  expect(play.player.serverId).toBe(7);
});
