/*
 * Loses server answers on purpose and checks that the client still comes to show the true state.
 * Loser wraps the server's `answer` to note which routes changed the player and how all stood
 * before; #begin clears these notes and #look reads them. #look puts the old state back, repeats
 * the tap with its answer cut, and compares the view with how it looks otherwise. Faults gather
 * until the test's end, while each step goes to a log file.
 */
import { appendFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { openActivity } from '#features/activities/screen/activity-enter-item';
import type { RouteName } from '#messages/routes';
import { giveAll } from '#server/items';
import { Random } from '#server/random';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';
import { Explorer, nameOf, pictureOf, type Way } from './explorer';
import { unlockAll } from './unlock';

/**
 * Lines are appended, so a second run with the same path goes on below the first. The folder has
 * to exist: appendFileSync makes the file, not its directory.
 */
const log = (line: string) => appendFileSync(process.env.LOST_OUT ?? '/tmp/h/lost.txt', `${line}\n`);

interface State {
  player: string;
  shared: string;
}

type Button = Parameters<Explorer['tapped']>[0];

/** What only time changes. */
const thingsOf = ({ loginTime, leftTime, ...things }: Player): string => JSON.stringify(things);

class Loser {
  readonly faults: string[] = [];
  readonly explorer: Explorer;
  /** Requests that have changed something since the last look, and what was there before them. */
  #done: RouteName[] = [];
  #before: State | undefined;

  constructor(readonly play: Play) {
    this.explorer = new Explorer(play, () => this.#begin(), (button, way) => this.#look(button, way));
    const { server } = play;
    // Bound before the property is replaced, so the wrapper calls the former method and not
    // itself.
    const answer = server.answer.bind(server);
    server.answer = (session, route, body) => {
      const { player } = session;
      if (!player) return answer(session, route, body);
      // Kept as text, since the answer may change these same objects in place.
      const [before, things, shared] = [JSON.stringify(player), thingsOf(player), JSON.stringify(server.shared)];
      const reply = answer(session, route, body);
      // The two times are left out when comparing, or a mere login would count as a change. They
      // do stand in `before`, so #restore brings them back too.
      if (thingsOf(player) !== things && !('errorCode' in reply && reply.errorCode)) {
        this.#done.push(route);
        // With several requests in one tap, this stays the state ahead of the first that changed
        // something.
        this.#before ??= { player: before, shared };
      }
      return reply;
    };
  }

  /**
   * Only the first changing route of a tap is tried with a lost answer.
   */
  async #look(button: Button, way: Way): Promise<void> {
    const [route, before] = [this.#done[0], this.#before];
    this.#forget();
    if (!route || !before) return;
    const arrived = this.#pictureOf(button);
    await this.#restore(before);
    if (!(await this.explorer.go(way))) { log(`  ? ${nameOf(button)} no way back`); return; }
    this.play.server.faults.plan(route, 'cut');
    const isTapped = await this.explorer.tap(button);
    await this.play.run(4);
    this.play.server.faults.clear();
    // The route is noted again only if the repeated request changed the player once more. This has
    // to be read before #forget empties the list.
    const isDone = this.#done.includes(route);
    this.#forget();
    if (!isTapped || !isDone) { log(`  ? ${nameOf(button)} ${isTapped ? 'asks only once' : 'no second tap'} ${route}`); return; }
    try {
      expectAgreement(this.play);
    } catch (error) {
      this.#tell(button, route, `client and server differ: ${(error as Error).message.slice(0, 300)}`);
    }
    const lost = this.#pictureOf(button);
    if (!lost) { log(`ok ${nameOf(button)} ${route} ${arrived ? '(closed)' : ''}`); return; }
    // After the normal answer the view was gone, but now it still stands. One more tap must leave
    // the items exactly as they are; a gain counts as a fault as well as a loss.
    if (!arrived) {
      const items = JSON.stringify(this.play.player.items);
      await this.explorer.tap(button);
      if (JSON.stringify(this.play.player.items) !== items) this.#tell(button, route, 'still asks, and pays twice');
      else log(`ok ${nameOf(button)} ${route} (stays)`);
      return;
    }
    if (differences(lost, arrived).length === 0) { log(`ok ${nameOf(button)} ${route}`); return; }
    await this.explorer.go(way);
    const truth = this.#pictureOf(button) ?? [];
    await this.explorer.go(way);
    const later = this.#pictureOf(button) ?? [];
    // The view is opened anew twice; where the two pictures differ, it moves by itself, and such
    // paths are not judged.
    const restless = new Set(differences(truth, later).map(pathOf));
    const wrong = [truth, arrived].map(right => differences(lost, right).filter(line => !restless.has(pathOf(line))));
    // It is enough to match either the view opened anew or the one after a normal answer. With 5
    // wrong lines against the first and 0 against the second, the empty list is taken and the
    // button passes.
    const fewest = wrong[0]!.length <= wrong[1]!.length ? wrong[0]! : wrong[1]!;
    if (fewest.length > 0) this.#tell(button, route, `${wrong[0]!.length} ${wrong[1]!.length}\n    ${fewest.slice(0, 8).join('\n    ')}`);
    else log(`ok ${nameOf(button)} ${route}`);
  }

  /** The same tap has the same luck. */
  #begin(): void {
    this.#forget();
    Object.assign(this.play.server, { random: new Random(1) });
  }

  #forget(): void {
    this.#done = [];
    this.#before = undefined;
  }

  #tell(button: Button, route: string, what: string): void {
    log(`!! ${nameOf(button)} ${route}: ${what}`);
    this.faults.push(`${nameOf(button)}: ${route}: ${what}`);
  }

  #pictureOf({ view }: Button): string[] | undefined {
    const node = this.play.find(view);
    return node && pictureOf(node);
  }

  /** As if nothing had happened. */
  async #restore({ player, shared }: State): Promise<void> {
    for (const [holder, text] of [
      [this.play.player, player],
      [this.play.server.shared, shared],
    ] as const) {
      const before: object = JSON.parse(text);
      // Object.assign alone would leave keys that came since. The holders themselves stay the same
      // objects, so whoever refers to them sees the old state.
      for (const key of Object.keys(holder)) if (!(key in before)) Reflect.deleteProperty(holder, key);
      Object.assign(holder, before);
    }
    await this.play.reload();
  }
}

/**
 * The line needs a space, or its last character is lost; lines from `differences` have one through
 * their ending.
 */
const pathOf = (line: string): string => line.slice(0, line.indexOf(' '));

/** `-` is missing in the first picture, `+` in the second. */
function differences(one: readonly string[], other: readonly string[]): string[] {
  // Only presence counts: neither a changed order nor a line shown twice instead of once is a
  // difference.
  return [
    ...one.filter(line => !other.includes(line)).map(line => `${line}  (shown)`),
    ...other.filter(line => !one.includes(line)).map(line => `${line}  (true)`),
  ];
}

test('after a lost answer each view shows what is true', async () => {
  const play = await startPlay({ errors: /./ });
  const { player } = play;
  unlockAll(player);
  player.info.level = 60;
  for (const { id } of tables.itemRef) {
    // What comes with a primaryKey is given once; of other things 60 more follow.
    const isUnique = giveAll(player, [[id, 1]]).some(({ primaryKey }) => primaryKey);
    if (!isUnique) giveAll(player, [[id, 60]]);
  }
  await play.reload();
  await play.run(3);
  const started = Date.now();
  const loser = new Loser(play);
  const ways: [string, Way][] = [
    ...tables.FunctionOpenRef.map(({ refId, name }): [string, Way] => [`${refId} ${name}`, { open: () => sysData.sysFuncOpen.goHome(refId), taps: [] }]),
    ...[...playerData.activityData.activityMap.keys()].map((actId): [string, Way] => [`activity ${actId}`, { open: () => openActivity(actId), taps: [] }]),
    ['home', { open: () => {}, taps: [] }],
  ];
  for (const [name, way] of ways) {
    // A part of the name is enough, so `WAY=12` also takes in 112 and 120.
    if (process.env.WAY && !name.includes(process.env.WAY)) continue;
    log(`WAY ${name} ${Math.round((Date.now() - started) / 1000)} s ${Math.round(process.memoryUsage().heapUsed / 1e6)} MB`);
    await loser.explorer.explore(way);
  }
  log(`done ${(Date.now() - started) / 1000} s`);
  for (const error of new Set(play.errors.map(error => error.split('\n').slice(0, 3).join(' ')))) log(`ERROR ${error}`);
  expect(loser.faults).toEqual([]);
}, 3_600_000);
