// The game in a real browser, played from the command line, a picture after each step:
//
//   node tools/play.mjs start 30 375x812         begins as a player of level 30 (1 and nothing else: a new player)
//   node tools/play.mjs tap 公会                  what shows that text or bears that name; "公会/领取" for one within another
//   node tools/play.mjs tap 0.5 0.9              a place, as parts of the screen from its upper left corner
//   node tools/play.mjs drag 0.5 0.8 0.5 0.3
//   node tools/play.mjs look 2                   waits so many seconds
//   node tools/play.mjs texts                    all that can be read
//   node tools/play.mjs line 3000                from now on answers take 3 s; "line lost" loses the next one
//   node tools/play.mjs give 1002 500            an item; "gm changeLevel {"level":40}" gives any command of game masters
//   node tools/play.mjs run "viewManage.layer0.children.length"
//   node tools/play.mjs open                     loads the page anew; "open guest" on a device where nobody has played
//   node tools/play.mjs stop
//
// `AT="saturday 19:55"` before the start sets the server's clock.
import { spawn } from 'node:child_process';
import { existsSync, mkdirSync, openSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer as createHttpServer } from 'node:http';

const folder = 'node_modules/.cache/play';
const portFile = `${folder}/port`;
const logFile = `${folder}/log.txt`;
const [command = 'look', ...words] = process.argv.slice(2);

async function ask(name, ...values) {
  const answer = await fetch(`http://127.0.0.1:${readFileSync(portFile, 'utf8')}`, {
    method: 'POST',
    body: JSON.stringify([name, ...values]),
  });
  return answer.text();
}

async function begin() {
  if (existsSync(portFile)) await ask('stop').catch(() => undefined);
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  const log = openSync(logFile, 'a');
  const args = [import.meta.filename, 'serve', ...words];
  const served = spawn(process.execPath, args, { detached: true, stdio: ['ignore', log, log] });
  while (!existsSync(portFile) && served.exitCode === null) await new Promise(done => setTimeout(done, 200));
  served.unref();
  return existsSync(portFile) ? ask('look') : readFileSync(logFile, 'utf8');
}

/** The server obeys `give` and `gm`, while the page, whose settings are read by then, has no panel for them. */
const mastersAtServer = {
  name: 'masters-at-server',
  configResolved() {
    process.env.VITE_GAME_MASTERS = '1';
  },
};

/** Drawing takes much of the machine, so between two steps the game stands still but for a frame each second. */
function restBetweenSteps() {
  const { requestAnimationFrame } = window;
  window.requestAnimationFrame = callback =>
    requestAnimationFrame.call(window, time => {
      if (globalThis.isResting) setTimeout(callback, 1000, time);
      else callback(time);
    });
}

async function serve(level = '1', size = '750x1334') {
  const { startChromium } = await import('./chromium.mjs');
  const { serveSampleGame } = await import('./tour/sample-game.mjs');
  const { server, remember } = await serveSampleGame(folder, Number(level), mastersAtServer);
  const browser = await startChromium();
  const [width, height] = size.split('x').map(Number);
  const line = { delay: 0, isLost: false };
  const said = [];
  let page;
  let pictures = 0;

  async function open(isGuest) {
    const context = await browser.newContext({ viewport: { width, height } });
    if (!isGuest) await remember(context);
    await context.addInitScript(restBetweenSteps);
    await context.routeWebSocket(/game_server/, socket => {
      const game = socket.connectToServer();
      game.onMessage(message => {
        if (line.isLost) line.isLost = false;
        else if (line.delay > 0) setTimeout(() => socket.send(message), line.delay);
        else socket.send(message);
      });
    });
    await page?.context().close();
    page = await context.newPage();
    page.on('pageerror', error => said.push(error.stack));
    page.on('console', message => message.type() === 'error' && said.push(message.text()));
    await page.goto(`${server.resolvedUrls.local[0]}?probe`);
    await page.addStyleTag({ content: 'vite-error-overlay { display: none }' });
    await page.waitForFunction(() => globalThis.probe, undefined, { timeout: 60_000 });
    await page.evaluate(() => import('/tools/play/page.ts'));
    await page.waitForTimeout(5000);
  }

  const steps = {
    async look(seconds = 0) {
      await page.waitForTimeout(seconds * 1000);
    },
    async tap(...place) {
      if (place.length === 2 && place.every(part => !Number.isNaN(Number(part))))
        return page.mouse.click(place[0] * width, place[1] * height);
      const found = await page.evaluate(path => globalThis.probe.placeOf(path), place.join(' '));
      if (!found) return 'does not show';
      await page.mouse.click(found.x * width, found.y * height);
    },
    async drag(...ends) {
      const [x, y, toX, toY] = ends.map(Number);
      await page.mouse.move(x * width, y * height);
      await page.mouse.down();
      await page.mouse.move(toX * width, toY * height, { steps: 12 });
      await page.mouse.up();
    },
    texts: () => page.evaluate('texts()'),
    line(how) {
      if (how === 'lost') line.isLost = true;
      else line.delay = Number(how);
    },
    // An unseen login brings it into the bag.
    give: (itemId, amount) =>
      page.evaluate(`gameApi.boxApi.addItem(${itemId}, ${amount}).then(() => gameApi.catchUp())`),
    gm: (method, ...params) =>
      page.evaluate(order => gameApi.boxApi.setGm(...order), [method, params.join(' ') || '{}']),
    run: (...code) => page.evaluate(`(async () => textOf(await (${code.join(' ')})))()`),
    open: how => open(how === 'guest'),
    async stop() {
      rmSync(portFile, { force: true });
      setTimeout(() => process.exit(), 100);
    },
  };

  await open(Number(level) <= 1);
  /** Does a step and tells what came of it, with the place of the picture. */
  async function play([name, ...values]) {
    if (!steps[name]) return 'no such step';
    await page.evaluate('isResting = false');
    const result = await steps[name](...values);
    const lines = [typeof result === 'string' ? result : JSON.stringify(result), ...said.splice(0)];
    if (name !== 'stop') {
      await page.waitForTimeout(name === 'look' ? 0 : 1200);
      const file = `${folder}/${String(++pictures).padStart(3, '0')}.png`;
      await page.screenshot({ path: file });
      lines.push(file);
      await page.evaluate('isResting = true');
    }
    return lines.filter(Boolean).join('\n');
  }

  const control = createHttpServer(async (request, response) => {
    let body = '';
    for await (const chunk of request) body += chunk;
    const answer = await play(JSON.parse(body)).catch(error => error.message);
    response.end(`${answer}\n`);
  });
  control.listen(0, '127.0.0.1', () => writeFileSync(portFile, String(control.address().port)));
}

if (command === 'serve') await serve(...words);
else process.stdout.write(await (command === 'start' ? begin() : ask(command, ...words)));
