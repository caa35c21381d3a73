import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { startBackEnds } from '#tests/hosts/back-ends';
import { byteDanceStandIn } from '#tests/hosts/bytedance';
import type { StandInOptions } from '#tests/hosts/mini-game';
import { weChatStandIn } from '#tests/hosts/wechat';
import { buildCode } from '../../tools/packages/code';
import { type MiniGameHost, packageFiles } from '../../tools/packages/package-files';
import { buildArchive } from '../../tools/tables/archive';
import { readTables } from '../../tools/tables/read-tables';
import type { BundleFiles } from '../../tools/vite/bundle-writer';
import { shippedBundles } from '../../tools/vite/bundles';
import { bareContext } from './bare-context';

const VERSION = 'v6.2.1';
const PATIENCE = { timeout: 15_000 };

let code: Map<string, string>;
let bundles: BundleFiles;

beforeAll(async () => {
  [code, bundles] = await Promise.all([buildCode(), shippedBundles()]);
});

test('no field loses a variable on older engines', () => {
  // Looks for a private class field that starts with a bare variable: `{#a=t;` is found,
  // `{#a=null;` is not, nor is `this.#a=t`, where a dot comes before the `#`. `match` gives null
  // when it finds nothing, hence the empty list.
  expect([...code.values()].join('\n').match(/[;{}]#\w+=(?!null)[a-z_$][\w$]*[;}]/gi) ?? []).toEqual([]);
});

const ends: (() => void)[] = [];
afterEach(() => {
  // `splice(0)` empties the list as it is read, so that no end runs again after the next test.
  for (const end of ends.splice(0)) end();
});

function backEndsOfTest() {
  const backEnds = startBackEnds({ resources: buildArchive(readTables(), VERSION) });
  ends.push(() => backEnds.server.close());
  return backEnds;
}

/**
 * Installs the package on a host and starts it there, for a player who has agreed to the rules before. Each of its parts
 * fails the first time; without network, until the player has answered.
 */
function startPackage(kind: MiniGameHost, { backEnds = backEndsOfTest(), isOffline = false } = {}) {
  const installed = packageFiles(kind, code, bundles);
  const { subpackages } = JSON.parse(String(installed.get('game.json')));
  const dialogs: string[] = [];
  const tried = new Set<string>();
  /** Of the parts that came before the first picture. */
  const awaited = { megabytes: 0 };
  // The callbacks use `phone` and `program`, which are declared further down. That works as long
  // as the host calls them only after `program.run('game.js')` has begun.
  const options: StandInOptions = {
    installed,
    parts: Object.fromEntries(subpackages.map(({ name, root }: Record<string, string>) => [name, root])),
    request: backEnds.request,
    connect: backEnds.connect,
    storage: new Map([
      ['agree_game_user_link', '1'],
      ['skip_new_player_guide', '1'],
    ]),
    // The first try at each path throws before anything is counted, so a part adds to `awaited`
    // only when it really runs.
    run(path) {
      if (!tried.has(path)) {
        tried.add(path);
        throw new Error(`no ${path}`);
      }
      // Cuts the script's name off and leaves the folder with its slash; the path has to end in
      // `game.js`. All files of that folder count, not just the script.
      const folder = path.slice(0, -'game.js'.length);
      if (phone.screen.drawn === 0)
        for (const [file, { length }] of installed)
          if (file.startsWith(folder)) awaited.megabytes += length / 1e6;
      program.run(path);
    },
    // Agreeing to a dialog also brings the network back, so one answer is enough to get an offline
    // start going.
    decide({ content }) {
      dialogs.push(content);
      phone.manners.set('loadSubpackage', 'answer');
      return true;
    },
  };
  const weChat = weChatStandIn(options);
  const byteDance = byteDanceStandIn(options);
  const phone = kind === 'wechat' ? weChat : byteDance;
  if (isOffline) phone.manners.set('loadSubpackage', 'refuse');
  const program = bareContext(installed, kind === 'wechat' ? { wx: weChat.api } : { tt: byteDance.api });
  ends.push(program.end);
  program.run('game.js');
  // Throws until the home screen's text is drawn, as `waitFor` needs it. The program's errors are
  // the message, so a start that hangs tells why.
  const isHome = () => expect(phone.screen.texts, String(program.errors)).toContain('技能');
  return { ...backEnds, ...program, ...phone, dialogs, awaited, isHome };
}

test.each<MiniGameHost>(['wechat', 'bytedance'])(
  'the %s package starts where there is no browser, draws, and logs the player in',
  async kind => {
    const { server, errors, screen, dialogs, awaited, isHome } = startPackage(kind);
    await vi.waitFor(isHome, PATIENCE);
    expect(server.players.list[0]!.loginTime).toBeGreaterThan(0);
    // Every part has failed once by now, yet the player was asked nothing and no error was logged:
    // the program tried again by itself.
    expect([errors, dialogs]).toEqual([[], []]);
    expect(awaited.megabytes).toBeLessThan(1.5);
    // A phone with three pixels a point draws no more than is seen.
    expect([screen.canvas!.width, screen.canvas!.height]).toEqual([780, 1688]);
  },
);

test('the game bears a start without network, a call and too little memory, and "done" sends what is written', async () => {
  // Shared by both starts, so that the second one meets the player whom the first one created.
  const backEnds = backEndsOfTest();
  const first = startPackage('wechat', { backEnds, isOffline: true });
  await vi.waitFor(first.isHome, PATIENCE);
  expect(first.dialogs[0]).toBe('游戏资源载入失败，请检查网络后重试');
  // Stops the timers of the first program, which would otherwise go on drawing and calling the
  // same server beside the second.
  first.end();

  // Past the first stages the chat begins with what others say.
  Object.assign(backEnds.server.players.list[0]!.info, { level: 60, stageId: 10_020 });
  const { errors, manners, screen, ...phone } = startPackage('wechat', { backEnds });
  const tap = (x: number, y: number) => {
    phone.touch('start', x, y);
    phone.touch('end', x, y);
  };
  const shows = (text: string) => vi.waitFor(() => expect(screen.texts).toContain(text), PATIENCE);

  // A screen that greets him. Once he has gone back, its pictures are idle.
  await shows('每天登录都有礼物');
  // A plain number, copied before the screen closes, to compare with the live count after the
  // memory warning.
  const { textures } = screen;
  tap(27, 108);
  phone.reportLowMemory();
  await vi.waitFor(() => expect(screen.textures).toBeLessThan(textures), PATIENCE);

  const played = () => manners.optionsOf('playSound').length;
  const before = played();
  phone.endInterruption();
  // Checked without waiting: the sound has to start again within the call that ends the
  // interruption.
  expect(played()).toBeGreaterThan(before);

  // The last words of the chat lead to its line to write in.
  tap(195, 721);
  await shows('世界');
  tap(130, 776);
  expect(manners.optionsOf('showKeyboard')).toHaveLength(1);
  phone.enter('大家好');
  await shows('大家好');
  expect(errors).toEqual([]);
});
