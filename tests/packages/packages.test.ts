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

let code: Map<string, string>;
let bundles: BundleFiles;

beforeAll(async () => {
  [code, bundles] = await Promise.all([buildCode(), shippedBundles()]);
});

let end = () => {};
afterEach(() => end());

/** Installs the package on a host and starts it there, for a player who has agreed to the rules before. */
function startPackage(kind: MiniGameHost) {
  const installed = packageFiles(kind, code, bundles);
  const { subpackages } = JSON.parse(String(installed.get('game.json')));
  const backEnds = startBackEnds({ resources: buildArchive(readTables(), VERSION) });
  const options: StandInOptions = {
    installed,
    parts: Object.fromEntries(subpackages.map(({ name, root }: Record<string, string>) => [name, root])),
    request: backEnds.request,
    connect: backEnds.connect,
    storage: new Map([['agree_game_user_link', '1']]),
    run: path => void program.run(path),
  };
  const weChat = weChatStandIn(options);
  const byteDance = byteDanceStandIn(options);
  const [host, { screen }] =
    kind === 'wechat' ? [{ wx: weChat.api }, weChat] : [{ tt: byteDance.api }, byteDance];
  const program = bareContext(installed, host);
  program.run('game.js');
  end = () => {
    program.end();
    backEnds.server.close();
  };
  return { ...backEnds, ...program, screen };
}

test.each<MiniGameHost>(['wechat', 'bytedance'])(
  'the %s package starts where there is no browser, draws, and logs the player in',
  async kind => {
    const { server, errors, screen } = startPackage(kind);
    const hasLoggedIn = () =>
      expect(server.players.list[0]?.loginTime ?? 0, String(errors)).toBeGreaterThan(0);
    await vi.waitFor(hasLoggedIn, { timeout: 10_000 });
    await vi.waitFor(() => expect(screen.drawn).toBeGreaterThan(0));
    expect(errors).toEqual([]);
  },
);
