/*
 * Checks the order and timing of greetings on a staged home screen. add queues greetings that
 * write their names to shown, after lets time pass and takes out what has come, and lookElsewhere
 * plays a short absence. greetings is one object for all tests, so beforeEach resets it with hold,
 * and a test has to call release before anything but drawn can come.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { localTime } from '#startup/clock';
import { playerData } from '#state/player-data';
import { type HomeStage, startHomeStage } from '#tests/home-stage';
import { viewManage } from '../views/view-manage';
import { Greeting, greetings } from './greetings';

/** Seconds: longer than what the home screen waits between two looks. */
const MOMENT = 0.6;
/** Milliseconds until the next invitation may come. */
const QUIET = 600_000;

let stage: HomeStage;
let shown: string[];

const add = (...names: (keyof typeof Greeting)[]) => {
  for (const name of names) greetings.add(Greeting[name], () => void shown.push(name));
};

async function after(seconds: number): Promise<string[]> {
  await stage.play.run(seconds);
  // Emptied in place, so each call returns only what came since the last one.
  return shown.splice(0);
}

/** Something lies over the home screen for a moment. */
async function lookElsewhere(meanwhile?: () => void): Promise<string[]> {
  // Without a top view isAtHome is false, so the next look notes the time away and, once the quiet
  // time is over, grants a new visit.
  const top = vi.spyOn(viewManage, 'getTopView').mockReturnValue(null);
  meanwhile?.();
  const seen = await after(MOMENT);
  top.mockRestore();
  return seen;
}

afterEach(() => vi.restoreAllMocks());

beforeEach(async () => {
  stage = await startHomeStage();
  await stage.play.run(2);
  stage.role.level = 10;
  shown = [];
  greetings.hold();
});

it('what the player has earned comes first and whole, later one of all else at each visit, by importance', async () => {
  add('activity', 'offer', 'round', 'drops', 'drawn', 'signIn', 'income');
  expect(await after(2 * MOMENT)).toEqual(['drawn']);
  greetings.release();
  expect(await after(5 * MOMENT)).toEqual(['income', 'drops', 'round', 'signIn']);
  expect(await lookElsewhere()).toEqual([]);
  expect(await after(MOMENT)).toEqual([]);
  for (const next of [['offer'], ['activity'], []]) {
    // Waiting out the quiet time is not enough: a new visit also takes a look made while the hero
    // is not in town.
    stage.play.clock.advance(QUIET);
    expect(await after(MOMENT)).toEqual([]);
    expect(await lookElsewhere()).toEqual([]);
    expect(await after(4)).toEqual(next);
  }
});

it('nothing comes while the player is busy, and no invitation before he knows the game', async () => {
  greetings.release();
  const { equip } = playerData;
  const hero = stage.view._levelBattle!;
  const guide = { isGuide: true };
  const reasons: Record<string, () => void> = {
    fight: () => vi.spyOn(hero, 'isBusy', 'get').mockReturnValue(true),
    // isBusy is pinned to false because placeOfHero asks it first and would answer fight before it
    // looks at isFight.
    field: () => {
      hero.isFight = true;
      vi.spyOn(hero, 'isBusy', 'get').mockReturnValue(false);
    },
    guide: () => Object.assign(viewManage, { guideMask: guide }),
    'box that opens': () => Object.assign(stage.view.equipView!, { _inOpenningBox: true }),
    'drop that waits': () => vi.spyOn(equip, 'getEquipSlot0').mockReturnValue([{ id: 1 }]),
    beginner: () => Object.assign(stage.role, { level: 9 }),
  };
  const came: Record<string, string[]> = {};
  for (const [reason, begin] of Object.entries(reasons)) {
    const { guideMask } = viewManage;
    greetings.hold();
    greetings.release();
    begin();
    add('income', 'round', 'opened', 'finds', 'charge', 'offer');
    came[reason] = await after(4 * MOMENT);
    vi.restoreAllMocks();
    // restoreAllMocks takes back only the spies; plain assignments have to be undone by hand.
    Object.assign(viewManage, { guideMask });
    Object.assign(stage.view.equipView!, { _inOpenningBox: false });
    hero.isFight = false;
    stage.role.level = 10;
  }
  expect(came).toEqual({
    fight: ['opened', 'finds', 'charge'],
    field: ['round', 'opened', 'finds', 'charge'],
    guide: [],
    'box that opens': [],
    'drop that waits': ['income', 'round', 'opened', 'finds', 'charge'],
    beginner: ['income', 'round', 'opened', 'finds', 'charge'],
  });
});

it('whoever comes back may tap something else before anything comes, but not for ever', async () => {
  greetings.release();
  // #mayTap counts a tap from the end of its second: one at 12.4 s counts from 13 s and blocks
  // until 16 s, so nothing has come 2.5 s later, but it has after 4.5 s.
  const tap = () => Object.assign(playerData, { lastClickTime: Math.floor(localTime() / 1000) });
  for (const name of ['income', 'finds', 'charge'] as const) {
    await lookElsewhere();
    add(name);
    expect(await after(2.5)).toEqual([]);
    tap();
    expect(await after(2.5)).toEqual([]);
    expect(await after(2)).toEqual([name]);
  }
  await lookElsewhere();
  add('finds');
  // Each tap renews the pause of 3 s, so only the limit of 10 s since he was away ends the wait.
  for (let seconds = 0; seconds < 9; seconds++) {
    tap();
    expect(await after(1)).toEqual([]);
  }
  tap();
  expect(await after(2)).toEqual(['finds']);
  // He has opened a box.
  await lookElsewhere();
  add('drawn');
  expect(await after(MOMENT)).toEqual(['drawn']);
  // Added while he is away, drawn is turned into finds by #leave and has to wait out the pause.
  await lookElsewhere(() => add('drawn'));
  expect(await after(2.5)).toEqual([]);
});

it('the hero sets out when the player has seen what he earned', async () => {
  const log = shown;
  greetings.whenSeen(() => void log.push('sets out'));
  add('income', 'offer');
  greetings.release();
  // The offer stays away because income has used up the visit.
  expect(await after(3 * MOMENT)).toEqual(['income', 'sets out']);
  greetings.whenSeen(() => void log.push('at once'));
  expect(shown).toEqual(['at once']);
});
