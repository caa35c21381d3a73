/*
 * Takes the game from an opened page to the home screen while files are missing, requests fail or
 * restarts cut in, and checks that it gets there in the end. Faults are planned before the step
 * they should hit. The tests follow the start on the screen and through reports, which collects
 * the events handed to cvSdk. Some set play.memory after openPage and open again, because stored
 * values are read when the page opens.
 */
import { beforeEach, expect, test } from 'vitest';
import { application } from '#engine/application';
import { ErrorCodes } from '#startup/error-utils';
import { cvSdk } from '#startup/platform/cv-sdk';
import { playerData } from '#state/player-data';
import { getServerOpenDay } from '#state/utils/server-time';
import { AGREED, CHOSEN_SERVER } from '#ui/start/areas';
import { openPage, type Play, type PlayOptions, startPlay } from './bench';

const reports: string[] = [];

beforeEach(() => {
  reports.length = 0;
  // A status of 0 is kept, as ?? replaces only null and undefined: login with 0 gives "login 0",
  // and enter without a status is trimmed to "enter".
  cvSdk.eventCallback = (name, { status }) => reports.push(`${name} ${status ?? ''}`.trim());
});

const shown = (play: Play, name: string) => play.until(() => play.find(name) !== undefined, `${name} shows`);
const isHome = (play: Play) => play.until(() => play.views().length > 0, 'the home screen shows');

async function enter(play: Play): Promise<void> {
  await shown(play, '进入游戏');
  await play.tap('我已阅读并同意');
  await play.tap('进入游戏');
}

/** The tables stay for the whole run of the program, so their failure comes first. */
const failures: [step: string, options: PlayOptions, caption: string, box: string, reported: string][] = [
  ['its tables', { missing: /^data/ }, '数据载入失败.', '数据载入失败 退出', 'sys_data -1'],
  ['a login', { missing: /^cvsdk/, query: { login: '' } }, '登陆失败.', '登陆失败 退出', 'login -1'],
  [
    'the server list',
    { faults: [['web/list', 'cut']] },
    '获取服务器列表失败.',
    '获取服务器列表失败 退出',
    'server_list -1',
  ],
  [
    'a game login',
    { faults: [['connector.loginHandler.login', { refuse: ErrorCodes.fail }]] },
    '服务器链接失败',
    '服务器链接失败 退出',
    'init_websocket -1',
  ],
  ['a home screen', { missing: /^home-scene/ }, '场景加载中.', '载入场景失败,请重试! 确定', 'sys_data 0'],
];

test.each(failures)('a start without %s ends there, and the next one succeeds', async (...given) => {
  const [, options, caption, box, reported] = given;
  const play = await openPage({ ...options, errors: /./ });
  // Only the failures of the game login and the home scene lie behind the start screen. The
  // pattern has to tell "sys_data 0" from "sys_data -1", which comes before it.
  if (/init|sys_data 0/.test(reported)) await enter(play);
  await play.until(() => reports.includes(reported), `${reported} is reported`);
  await play.run(1);
  expect(play.text('about')).toBe(caption);
  expect(play.text('sys_tips')).toBe(box);
  expect(play.views()).toEqual([]);

  // Only missing files must be given back by hand; a planned fault has been used up by the first
  // start.
  play.missing = undefined;
  if (box.endsWith('确定')) await play.tap('sys_tips/确定');
  else await play.open();
  if (options.query) {
    await shown(play, 'tokenId');
    await play.type('account', 'tester');
    await play.type('password', 'secret');
    await play.tap('登陆');
  }
  // Who has got further before goes straight on.
  if (play.memory.get(AGREED) !== '1' || reported.startsWith('init')) await enter(play);
  await isHome(play);
  expect(play.views()).toEqual(['homeView']);
});

test('an area that says nothing of the player keeps nobody out, and its age is known all the same', async () => {
  const play = await openPage({ faults: [['area.areaHandler.enterArea', { refuse: ErrorCodes.fail }]] });
  play.memory.set(AGREED, '1');
  play.memory.set(CHOSEN_SERVER, '23');
  // openPage has already begun one start, whose events would stand before the ones expected here.
  reports.length = 0;
  await play.open();
  await isHome(play);
  expect(getServerOpenDay()).toBe(8);
  expect(reports).toEqual([
    'enter',
    'login 0',
    'server_list 0',
    'init_websocket 0',
    'area_info -1',
    'sys_data 0',
  ]);
});

test('a connection that takes its time leads home all the same', async () => {
  const play = await openPage({
    faults: [
      ['connect', 'cut', 2],
      ['handshake', 'silence'],
    ],
  });
  await enter(play);
  await isHome(play);
  expect(play.find('sys_tips')).toBeUndefined();
});

test('a guest whose login gets lost is let in a little later, as the same player', async () => {
  const play = await startPlay({ errors: /test login/ });
  const accounts = () => play.server.accounts.list.map(({ name }) => name);
  const before = accounts();
  play.server.faults.plan('web/check', 'cut');
  // Faults for the same request are used in order: the first web/login is dropped and the next one
  // garbled.
  play.server.faults.plan('web/login', 'drop');
  play.server.faults.plan('web/login', 'garble');
  // Not awaited, since the test has to look at the screen while the restart is under way.
  void playerData.restart();
  await play.run(1);
  expect(play.views()).toEqual([]);
  await isHome(play);
  // An unchanged list means that the repeated logins made no second guest.
  expect(accounts()).toEqual(before);
});

test('a server that refuses the guest opens the login, where the player gets in by name', async () => {
  const play = await openPage({ faults: [['web/login', { refuse: 501 }]], errors: /test login/ });
  await shown(play, 'tokenId');
  await play.type('account', 'tester');
  await play.type('password', 'secret');
  await play.tap('登陆');
  await enter(play);
  await isHome(play);
  expect(play.server.accounts.list.map(({ name }) => name)).toEqual(['tester']);
});

test('a restart at any moment of the start leads to one home screen', async () => {
  const play = await startPlay();
  // The pauses grow from 0 to 24/30, or 0.8 seconds, so that successive restarts interrupt the
  // start one frame later each time.
  for (let frames = 0; frames < 25; frames++) {
    void playerData.restart();
    await play.run(frames / 30);
  }
  await isHome(play);
  await play.run(5);
  expect(play.views()).toEqual(['homeView']);
  expect(playerData.isRestarting).toBe(false);
});

test.each([
  ['_JZ', '', 60],
  ['_JJ', '_JJ', 60],
  ['_MN', '_MN', 30],
])('the stored quality %s holds from the start', async (stored, level, frameRate) => {
  // The rate is shared by the whole program, so it is set first; a 30 can then come only from the
  // stored quality.
  application.frameRate = 60;
  const play = await openPage();
  play.memory.set('modelLevel', stored);
  await play.open();
  await shown(play, '进入游戏');
  expect([playerData.modelLevel, application.frameRate]).toEqual([level, frameRate]);
});
