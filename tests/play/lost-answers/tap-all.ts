import { expect, vi } from 'vitest';
import { application } from '#engine/application';
import type { RouteName } from '#messages/routes';
import { Random } from '#server/random';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi } from '#startup/game-api';
import { viewManage } from '#ui/views/view-manage';
import { expectAgreement } from '../agreement';
import type { Play } from '../bench';
import { Explorer, nameOf, type Place, pictureOf, type Way } from '../explorer';
import { startRich, waysIn } from '../ways-in';
import { hearNews } from './news';

// Taps all buttons of the game. Where one makes the server change something, the same is first refused: then nothing may
// look done. Next it happens with the answer lost: then the view has to show what is true, and the next tap must not pay
// twice. Where a tap only chooses something, lists are scrolled and numbers typed, and news come that bring nothing new:
// all has to stay as it is.
//
//     WAYS=翅膀,1400001 npx vitest run tests/play/lost-answers
//
// looks only behind some functions and activities, named by their numbers or names. With `THOROUGH=3`, so many buttons of
// a kind are tried, which takes some minutes.

interface State {
  player: string;
  shared: string;
  device: ReadonlyMap<string, unknown>;
}

/** They only ask, though the server may settle something on that occasion. */
const QUESTIONS =
  /(Info|List|Toplist|Detail|Show|Log|Refresh|FlushItem|getOfflineReward|RedPoint|Record|FightRead|RecordRead|packetRead|enterArea|checkGuajiReward|getPrivateChat|guideSetData|getTotalAttr|killMonster|passStage|passBoss|useBox|waitRoomEnter|waitRoomQuit|HolyEquipBag|WingData)$/;

/** Lines that others say meanwhile, clocks, and marks of what is new, which show once. */
const RESTLESS = /\/(scrollViewChat|homeMapView)\/|^\S*time\S* |\/new[/ ]/;

const pathOf = (line: string): string => line.slice(0, line.indexOf(' '));

function differences(shown: readonly string[], right: readonly string[]): string[] {
  const lines = [
    ...shown.filter(line => !right.includes(line)).map(line => `${line} (shown)`),
    ...right.filter(line => !shown.includes(line)).map(line => `${line} (true)`),
  ];
  return lines.filter(line => !RESTLESS.test(line));
}

class LostAnswers {
  readonly faults: string[] = [];
  refused = 0;
  /** Answers that were lost. */
  lost = 0;
  readonly explorer: Explorer;
  /** What the last tap has asked for, and how all was before. */
  #asked: RouteName[] = [];
  #before: State | undefined;
  readonly #seen = new Set<string>();

  constructor(readonly play: Play) {
    this.explorer = new Explorer(
      play,
      Number(process.env.THOROUGH ?? 1),
      () => this.#begin(),
      (button, way) => this.#look(button, way),
    );
    const { server } = play;
    const answer = server.answer.bind(server);
    server.answer = (session, route, body) => {
      if (!session.player || QUESTIONS.test(route)) return answer(session, route, body);
      this.#before ??= this.#state();
      const reply = answer(session, route, body);
      if (!('errorCode' in reply && reply.errorCode)) this.#asked.push(route);
      return reply;
    };
  }

  /** The same tap has the same luck, however much moves on the screen before its answer comes. */
  #begin(): void {
    this.#asked = [];
    this.#before = undefined;
    Object.assign(this.play.server, { random: new Random(1) });
    application.random = () => 0.4;
  }

  async #look(button: Place, way: Way): Promise<void> {
    const [[route], before] = [this.#asked, this.#before];
    if (!route || !before || this.#state().player === before.player) {
      const moved = await hearNews(this.play);
      if (moved.length > 0) this.faults.push(`${nameOf(button)}: news change\n    ${moved.join('\n    ')}`);
      return;
    }
    // One of several buttons that do the same is enough.
    const what = `${button.view} ${route}`;
    if (this.#seen.has(what)) return;
    this.#seen.add(what);
    const arrived = this.#pictureOf(button);
    const tell = (what: string) => this.faults.push(`${nameOf(button)} asks for ${route}: ${what}`);
    await this.#restore(before);
    if (!(await this.explorer.go(way))) return;
    // A game that is only saved goes on.
    if (!/save/i.test(route)) await this.#refuse(button, way, route, what => tell(`refused, ${what}`));
    // The refusal may have closed the view. Some things can be done only once, whatever was before.
    const isLost =
      (await this.#lose(button, route)) ||
      ((await this.explorer.go(way)) && (await this.#lose(button, route)));
    if (!isLost) return;
    this.lost++;
    this.#compareSides(tell);
    const shown = this.#pictureOf(button);
    if (shown && !arrived) {
      const owned = { ...this.play.player.items };
      await this.explorer.tap(button);
      const { items } = this.play.player;
      if (Object.keys(owned).some(id => (items[Number(id)] ?? 0) < owned[Number(id)]!))
        tell('it goes on asking, and the next tap pays again');
    } else if (shown && arrived && differences(shown, arrived).length > 0) {
      const wrong = await this.#compare(shown, button, way, before);
      if (wrong.length > 0) tell(`\n    ${wrong.slice(0, 8).join('\n    ')}`);
    }
  }

  #compareSides(tell: (what: string) => void): void {
    try {
      expectAgreement(this.play);
    } catch (error) {
      tell(`client and server differ: ${(error as Error).message}`);
    }
  }

  /** A refusal has to be told, must not look like success, and leaves the button free. */
  async #refuse(button: Place, way: Way, route: RouteName, tell: (what: string) => void): Promise<void> {
    const { play, explorer } = this;
    const isTab = /tab|toggle/i.test(nameOf(button));
    const [before, views] = [this.#pictureOf(button) ?? [], play.views()];
    const tips = vi.spyOn(viewManage, 'showTips');
    if (!(await this.#isRefused(button, route))) return;
    this.refused++;
    this.#compareSides(tell);
    const told = tips.mock.calls.map(([text]) => text);
    // What has opened shows by itself what it has not got.
    const hasOpened = isTab || play.views().some(view => !views.includes(view));
    if (told.length === 0 && !hasOpened) tell('it says nothing');
    if (told.some(text => /成功|^已/.test(text))) tell(`it says ${told.join(', ')}`);
    const shown = this.#pictureOf(button);
    const changed = shown?.filter(line => !before.includes(line) && !RESTLESS.test(line)) ?? [];
    if (changed.length > 0 && !isTab) {
      await explorer.go(way);
      await play.run(1);
      const right = this.#pictureOf(button) ?? [];
      const wrong = changed.filter(line => !right.includes(line));
      if (wrong.length > 0) tell(`it shows\n    ${wrong.slice(0, 8).join('\n    ')}`);
    } else if (shown?.join() === before.join()) {
      const asks = await this.#isRefused(button, route);
      if (asks === false && tips.mock.calls.length === told.length) tell('the next tap does nothing');
    }
  }

  /** Nothing when the button can't be tapped. */
  async #isRefused(button: Place, route: RouteName): Promise<boolean | undefined> {
    const { faults } = this.play.server;
    const { refusals } = gameApi;
    faults.plan(route, { refuse: ErrorCodes.fail }, Number.POSITIVE_INFINITY);
    const isTapped = await this.explorer.tap(button);
    await this.play.run(0.3);
    faults.clear();
    return isTapped ? gameApi.refusals > refusals : undefined;
  }

  async #lose(button: Place, route: RouteName): Promise<boolean> {
    const { faults } = this.play.server;
    faults.plan(route, 'cut');
    const isTapped = await this.explorer.tap(button);
    // Until the request has given up and the state has come anew.
    if (isTapped) await this.play.run(4);
    faults.clear();
    return isTapped && this.#asked.includes(route);
  }

  /** With how the view looks when it is opened anew, and when the answer has arrived. */
  async #compare(shown: string[], button: Place, way: Way, state: State): Promise<string[]> {
    const picture = async () => {
      await this.play.run(1); // Some lists come row by row.
      return this.#pictureOf(button) ?? [];
    };
    const pictures: string[][] = [];
    for (let i = 0; i < 2; i++) {
      await this.explorer.go(way);
      pictures.push(await picture());
    }
    await this.#restore(state);
    if (await this.explorer.go(way)) await this.explorer.tap(button);
    const arrived = await picture();
    const restless = new Set(differences(pictures[0]!, pictures[1]!).map(pathOf));
    const [one, other] = [pictures[0]!, arrived].map(right =>
      differences(shown, right).filter(line => !restless.has(pathOf(line))),
    );
    return one!.length < other!.length ? one! : other!;
  }

  #pictureOf({ view }: Place): string[] | undefined {
    const node = this.play.find(view);
    return node && pictureOf(node);
  }

  #state(): State {
    const { player, server, memory } = this.play;
    return {
      player: JSON.stringify(player),
      shared: JSON.stringify(server.shared),
      device: new Map(memory),
    };
  }

  async #restore({ player, shared, device }: State): Promise<void> {
    this.play.memory.clear();
    for (const [key, text] of device) this.play.memory.set(key, text);
    for (const [holder, text] of [
      [this.play.player, player],
      [this.play.server.shared, shared],
    ] as const) {
      const before: object = JSON.parse(text);
      for (const key of Object.keys(holder)) if (!(key in before)) Reflect.deleteProperty(holder, key);
      Object.assign(holder, before);
    }
    await this.play.reload();
  }
}

/** One file would take longer than all others together; many would look at the same windows again and again. */
const PARTS = 3;

/** `part` is a number from 1. */
export async function tapAll(part: number): Promise<void> {
  const play = await startRich();
  const answers = new LostAnswers(play);
  const wanted = process.env.WAYS?.split(',');
  const own = Object.entries(waysIn()).filter((_, index) => index % PARTS === part - 1);
  for (const [name, way] of own) {
    if (!wanted || wanted.some(part => name.includes(part))) await answers.explorer.explore(way);
  }
  expect(answers.faults).toEqual([]);
  if (!wanted) expect(Math.min(answers.refused, answers.lost)).toBeGreaterThan(80 / PARTS);
}
