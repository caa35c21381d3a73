import { createServer, runnerImport } from 'vite';

const load = async path => (await runnerImport(path, { configFile: false })).module;

/**
 * Serves the game with its servers, where a sample player of that level has played, and tells how a device remembers him.
 * What is kept of him lies in the folder. A level up to 1 makes none.
 * @param {string} folder
 * @param {number} level
 * @param {import('vite').Plugin[]} plugins
 */
export async function serveSampleGame(folder, level, ...plugins) {
  const { ACCOUNT, saveSamplePlayer } = await load('./tools/tour/sample-player.ts');
  const { gameServerPlugin } = await load('./server/vite-plugin.ts');
  const { gameBundles } = await load('./tools/vite/plugin.ts');
  const path = `${folder}/players.json`;
  if (level > 1) saveSamplePlayer(path, level);
  const server = await createServer({
    configFile: false,
    logLevel: 'error',
    plugins: [...plugins, gameBundles(), gameServerPlugin({ path })],
    server: { host: '127.0.0.1', port: 0, hmr: false, watch: null },
  });
  await server.listen();
  /** Past the login, the terms and the guides. */
  const remember = context =>
    context.addInitScript(account => {
      localStorage.setItem('test_login_guest', `${account} ${account}`);
      localStorage.setItem('agree_game_user_link', '1');
      localStorage.setItem('skip_new_player_guide', '1');
    }, ACCOUNT);
  return { server, remember };
}
