import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { changeRows, rowsOf } from '#state/tables/table-rows';
import { textOf } from '../../src/debug/shown';
import { ownColumnsOf } from '../../tools/tables/own-columns';
import { copyTables } from '../../tools/tables/read-tables';
import { type Play, startPlay } from './bench';
import { Explorer, nameOf, type Place } from './explorer';
import { isDeciding } from './fighting';
import { pathOf } from './screen';
import { startRich, waysIn } from './ways-in';

/** What is still to be mended, by a part of its message; whoever mends it takes it out. */
const KNOWN_FAULTS: readonly string[] = [];

/** Our tables with nothing in them but what the real ones are known to have. The server keeps the whole. */
function knownPart(): Configuration {
  const tables = Object.entries(copyTables()).map(([name, table]: [string, object]) => {
    const own = new Set(ownColumnsOf(name, rowsOf(table)));
    const isKnown = ([column]: [string, unknown]) => !own.has(column);
    return [name, changeRows(table, row => Object.fromEntries(Object.entries(row).filter(isKnown)))];
  });
  return Object.fromEntries(tables);
}

/** He fights for a while, wears the first piece that drops and sells the next one. */
async function fight(play: Play): Promise<void> {
  for (const button of ['装备', '出售']) {
    if (!isDeciding(play)) await play.tap('boxnum');
    await play.until(() => isDeciding(play), 'a piece has dropped');
    await play.run(0.5);
    await play.tap(`equipPop/${button}`, 0.3);
    if (play.find('confirmwindow')) await play.tap('confirmwindow/继续');
    await play.run(5);
  }
}

class Reader {
  /** Each kind once. */
  readonly #faults = new Map<string, string>();
  #read = 0;

  constructor(readonly play: Play) {}

  get faults(): string[] {
    return [...this.#faults.values()].filter(fault => !KNOWN_FAULTS.some(known => fault.includes(known)));
  }

  /** What has gone wrong since the last look. */
  look(where: string): void {
    const { errors } = this.play;
    for (const error of errors.slice(this.#read)) {
      const [message = '', place] = error.split(/\n\s+at /);
      // Without a stack the program only says that an answer did not come.
      if (place) this.#note(`${message.replace(/.*\] /, '')} ${place}`, where);
    }
    this.#read = errors.length;
    game.scene.walk(node => {
      const text = node.activeInScene ? textOf(node) : '';
      if (/NaN|undefined/.test(text)) this.#note(`${pathOf(node)} says ${text}`, where);
    });
  }

  #note(fault: string, where: string): void {
    const kind = fault.replaceAll(/\d+/g, '#');
    if (!this.#faults.has(kind)) this.#faults.set(kind, `${fault}, after ${where}`);
  }
}

/** Notes what the server has done. */
function listen({ server }: Play): ReadonlySet<string> {
  const done = new Set<string>();
  const answer = server.answer.bind(server);
  server.answer = (session, route, body) => {
    const reply = answer(session, route, body);
    if (!('errorCode' in reply && reply.errorCode)) done.add(route);
    return reply;
  };
  return done;
}

const WORN_AND_SOLD = ['connector.equipHandler.equipDress', 'connector.equipHandler.equipSell'];
const DRAWN = ['connector.shopHandler.extract', 'connector.summonHandler.onChouka'];
const FOUGHT = ['connector.copyHandler.copyFight', 'connector.pataHandler.onPataFight'];

test.each([
  ['the first level', () => startPlay({ errors: /./ }), WORN_AND_SOLD],
  ['the top', startRich, [...WORN_AND_SOLD, ...DRAWN, ...FOUGHT]],
])('the game can be played with nothing but known columns, at %s', async (_, start, deeds) => {
  sysData.init(knownPart());
  const play = await start();
  const done = listen(play);
  const reader = new Reader(play);
  await play.run(1);
  await fight(play);
  reader.look('the fight');
  const look = async (button: Place) => reader.look(nameOf(button));
  const explorer = new Explorer(play, 1, () => {}, look);
  for (const [name, way] of Object.entries(waysIn())) {
    await explorer.explore(way, 0);
    reader.look(name);
  }
  expect(reader.faults).toEqual([]);
  expect([...done]).toEqual(expect.arrayContaining(deeds));
});
