import { strToU8, zipSync } from 'fflate';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { memorySource, setBundleSource } from '#engine/bundle-source';
import { bundleOf } from '#engine/bundles';
import { game } from '#engine/game';
import { browserHost } from '#host/browser';
import { byteDanceHost } from '#host/bytedance';
import { useHost } from '#host/current';
import { weChatHost } from '#host/wechat';
import { byteDanceStandIn } from '#tests/hosts/bytedance';
import type { Manner } from '#tests/hosts/manners';
import { weChatStandIn } from '#tests/hosts/wechat';
import { buildArchive } from '../../../tools/tables/archive';
import { SysData } from '../sys-data';
import { startStage } from '../testing/stage';
import type { Configuration } from './configuration';

/**
 * Must end in a slash, as the loader appends `conf/` and `data/` directly. It shadows the global
 * `URL` here.
 */
const URL = 'https://resources.example.com/game/';

/** Takes its table, or fails without it. */
class Accessor {
  readonly codes: string[];
  /**
   * Throws when the table is missing. The damaged case with the tables of another version rests on
   * that.
   */
  constructor({ redemptionCodeRef }: Configuration) {
    this.codes = redemptionCodeRef.map(({ code }) => code);
  }
}
const tables = (...codes: string[]) =>
  ({ redemptionCodeRef: codes.map(code => ({ code })) }) as Configuration;

/**
 * Read through a cast, since the plugged class is not the one that the field is declared with;
 * undefined until tables have been taken.
 */
const codesOf = (data: SysData) => (data as unknown as { sysHero?: Accessor }).sysHero?.codes;

/**
 * A new object with nothing loaded stands for a new start of the game.
 */
function newSysData(): SysData {
  const data = new SysData();
  data.plug('sysHero', Accessor);
  data.url = URL;
  return data;
}

/**
 * Turns the engine by hand until the loading settles. Parsing may wait for a frame, which comes
 * only from `game.step`, and `setImmediate` lets promises go on in between. If `load` rejected
 * instead of giving false, `result` would stay undefined and the loop would not end.
 */
async function load(data: SysData): Promise<boolean> {
  let result: boolean | undefined;
  void data.load().then(loaded => {
    result = loaded;
  });
  while (result === undefined) {
    game.step(0.02);
    await new Promise(setImmediate);
  }
  // The archive is put by after the tables have been handed on.
  for (let i = 0; i < 10; i++) await new Promise(setImmediate);
  return result;
}

/**
 * One mock for all tests, so its calls are cleared before each of them.
 */
const errors = vi.fn();
beforeEach(() => {
  startStage();
  errors.mockClear();
  vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(errors);
});
// Host, bundle source and timers are shared by the whole module, so a test that replaced them must
// not leave them to the next.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  useHost(browserHost());
  setBundleSource(memorySource({}));
});

describe.each(['wechat', 'bytedance'] as const)('archive on %s', kind => {
  const web = new Map<string, Uint8Array>();
  const downloads: string[] = [];

  // Gives the name of the archive without its folder. An earlier archive stays on the server, but
  // the version file is overwritten and names the new one.
  function publish(files: Record<string, Uint8Array>): string {
    for (const [path, bytes] of Object.entries(files)) web.set(URL + path, bytes);
    return Object.keys(files)
      .find(path => path.startsWith('data/'))!
      .slice('data/'.length);
  }

  // Without `files` a new device; with the files that another one kept, the same device after a
  // restart.
  function startHost(files = new Map<string, Uint8Array>()) {
    const options = {
      request({ url }: { url: string }) {
        downloads.push(url);
        // The text stands for an address that has no file.
        return web.get(url) ?? 'not found';
      },
    };
    const standIn = kind === 'wechat' ? weChatStandIn(options) : byteDanceStandIn(options);
    for (const [path, bytes] of files) standIn.files.set(path, bytes);
    useHost('env' in standIn.api ? weChatHost(standIn.api) : byteDanceHost(standIn.api as never));
    // Looks again at each call, because a load changes the files. The temporary download lies
    // outside this folder and is not counted.
    const kept = () => [...standIn.files].filter(([path]) => path.includes('/vesk_data/'));
    return { manners: standIn.manners, kept, names: () => kept().map(([path]) => path.split('/').at(-1)) };
  }

  beforeEach(() => {
    web.clear();
    // Emptied in place, as the hosts write into this very array.
    downloads.length = 0;
    // The version file comes through this source and not through the host, so `downloads` counts
    // archives alone. An address without a file makes `json` reject.
    setBundleSource({
      json: async address => JSON.parse(new TextDecoder().decode(web.get(address)!)),
      picture: async () => ({ width: 0, height: 0 }),
    });
  });

  it('is downloaded once, and again only when the version file names another', async () => {
    const first = publish(buildArchive(tables('A'), 'v1'));
    let device = startHost();
    const data = newSysData();
    expect(await load(data)).toBe(true);
    expect(codesOf(data)).toEqual(['A']);
    expect(device.names()).toEqual([first]);

    // The second start finds the archive under the name in the version file, so the count below
    // stays at one.
    device = startHost(new Map(device.kept()));
    expect(await load(newSysData())).toBe(true);
    expect(downloads).toHaveLength(1);

    // The client version is the same; only the name in the version file changes, and that alone
    // causes the download.
    const second = publish(buildArchive(tables('B'), 'v1'));
    const later = newSysData();
    expect(await load(later)).toBe(true);
    expect(codesOf(later)).toEqual(['B']);
    // The folder is removed before the new archive is copied, so the first one is gone.
    expect(device.names()).toEqual([second]);
  });

  // Each gives what the server hands out instead of the good bytes. They fail at different steps:
  // an entry that cannot be read, text that `parseTables` refuses, and tables that parse well but
  // make the accessor throw in `init`.
  const damaged: [string, (bytes: Uint8Array) => Uint8Array][] = [
    ['cut off', bytes => bytes.slice(0, bytes.length / 2)],
    ['garbled', bytes => bytes.map((byte, i) => (i > 40 && i < 60 ? byte ^ 255 : byte))],
    ['no archive', () => strToU8('<html>')],
    ['without the tables', () => zipSync({ 'other.json': strToU8('{}') })],
    ['with half of the tables', () => zipSync({ 'data.json': strToU8('{"redemptionCodeRef":[{"code"') })],
    ['with the tables of another version', () => zipSync({ 'data.json': strToU8('{"other":[]}') })],
  ];

  it.each(damaged)('is not put in place of a good one when it comes %s', async (_, damage) => {
    const good = publish(buildArchive(tables('A'), 'v1'));
    const device = startHost();
    await load(newSysData());
    const bad = publish(buildArchive(tables('B'), 'v1'));
    // Damaged under its proper name, so the version file still leads to it.
    web.set(`${URL}data/${bad}`, damage(web.get(`${URL}data/${bad}`)!));
    const data = newSysData();
    // The good archive on the device is no substitute: the version file names the other one.
    expect(await load(data)).toBe(false);
    expect(data.sysHero).toBeUndefined();
    expect(data.isFilled).toBe(false);
    // `#keep` is the step that empties the folder, and it runs only after `init` has succeeded.
    expect(device.names()).toEqual([good]);
    expect(errors).toHaveBeenCalled();
  });

  it('is fetched anew when the copy on the device is damaged', async () => {
    const name = publish(buildArchive(tables('A'), 'v1'));
    let device = startHost();
    await load(newSysData());
    const [[path, bytes]] = device.kept() as [[string, Uint8Array]];
    // The path still exists, so the loader tries the copy first and turns to the download only
    // when reading fails.
    device = startHost(new Map([[path, bytes.slice(0, 30)]]));
    const data = newSysData();
    expect(await load(data)).toBe(true);
    expect(codesOf(data)).toEqual(['A']);
    expect(device.kept()).toEqual([[path, web.get(`${URL}data/${name}`)]]);
  });

  it.each<Manner>(['refuse', 'silent'])(
    'serves this start when the device does not keep it (%s)',
    async manner => {
      publish(buildArchive(tables('A'), 'v1'));
      const device = startHost();
      // `load` does not wait for the copying, so neither a refusal nor silence holds up the
      // tables.
      for (const call of ['copyFile', 'mkdir', 'rmdir']) device.manners.set(call, manner);
      const data = newSysData();
      expect(await load(data)).toBe(true);
      expect(codesOf(data)).toEqual(['A']);
    },
  );

  it.each(['downloadFile', 'readZipEntry'])('is given up when the host never answers: %s', async call => {
    // `setImmediate` must stay real, because the loop below waits for it.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    publish(buildArchive(tables('A'), 'v1'));
    startHost().manners.set(call, 'silent');
    let result: boolean | undefined;
    void load(newSysData()).then(loaded => {
      result = loaded;
    });
    // Passes at most ten minutes, one at a time. The promises run first in each round, so that a
    // time limit is set before the clock moves past it.
    for (let minutes = 0; minutes < 10 && result === undefined; minutes++) {
      for (let i = 0; i < 20; i++) await new Promise(setImmediate);
      vi.advanceTimersByTime(60_000);
    }
    expect(result).toBe(false);
  });

  // The last column counts the archives asked for: the first three fail before the host is asked
  // for one.
  it.each([
    ['no version file', undefined, '载入配置失败!!', 0],
    ['a version file without a name', '{}', '载入配置失败!!', 0],
    ['a name that leads elsewhere', '{"data":"../../other"}', '载入配置失败!!', 0],
    ['no archive of that name', '{"data":"gone.zip"}', '下载压缩包失败', 1],
  ])('fails with %s', async (_, version, reason, count) => {
    if (version) web.set(`${URL}conf/v1.json`, strToU8(version));
    startHost();
    expect(await load(newSysData())).toBe(false);
    // The last call, since the step that failed may have reported an error of its own before.
    expect(errors.mock.lastCall).toEqual([expect.stringContaining('载入数据失败:'), reason]);
    expect(downloads).toHaveLength(count);
  });
});

describe('bundle of the browser build', () => {
  // The index leads from the asset `data` to its file, so both files are needed.
  const files = {
    'data/index.json': JSON.stringify({ json: { data: 'tables.json' } }),
    'data/tables.json': '{"redemptionCodeRef":[{"code":"A"}]}',
  };

  it('gives the same tables, and is let go afterwards', async () => {
    setBundleSource(memorySource(files));
    const data = newSysData();
    expect(await load(data)).toBe(true);
    expect(codesOf(data)).toEqual(['A']);
    // Letting the bundle go does no harm to the tables, which the loader has already taken out of
    // the asset.
    expect(bundleOf('data').size).toBe(0);
  });

  it.each(['data/index.json', 'data/tables.json'])(
    'fails without %s, and works when tried again',
    async lost => {
      setBundleSource(memorySource({ ...files, [lost]: 'damaged' }));
      const data = newSysData();
      expect(await load(data)).toBe(false);
      setBundleSource(memorySource(files));
      // The same object loads again, so a failure must not be remembered by it or by the bundle.
      expect(await load(data)).toBe(true);
    },
  );
});
