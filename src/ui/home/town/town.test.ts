/*
 * Plays the town on a freshly started home screen, through the events that the server's news
 * arrives as and through direct calls, and then reads the figures and places back from the node
 * tree. Walks and fades take game time, which a test lets pass with `play.run`; the seconds given
 * there have to outlast the tweens in question. Some tests put their own replies behind
 * `gameApi.request`, so the spies and the screen size, which outlive a test, are put back after
 * each.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { screen } from '#engine/screen';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { type HomeStage, startHomeStage } from '#tests/home-stage';
import { MapFigure } from '../../walk/map-figure';
import { HomeMapView } from './home-map-view';

let stage: HomeStage;
let town: HomeMapView;

afterEach(() => {
  screen.resize(750, 1334);
  vi.restoreAllMocks();
});

beforeEach(async () => {
  stage = await startHomeStage();
  town = stage.view.node.getComponentInChildren(HomeMapView)!;
});

const figures = () => town.spriteNode.getComponentsInChildren(MapFigure);
/**
 * The own hero has no `iplayerShow` and drops out here, so this counts the others, while `figures`
 * counts him too.
 */
const ids = () => figures().flatMap(({ iplayerShow }) => iplayerShow?.id ?? []);
const arrive = (id: number) =>
  overallEventTarget.emit('HomeMapUpdate', { info: { id, name: `${id}`, role_type: 3 } });
const taken = () => town.pos.children.filter(({ active }) => !active).length;

it('everybody has a place of his own, and leaves it free', async () => {
  const before = ids().length;
  arrive(501);
  arrive(501);
  expect([ids().length, taken()]).toEqual([before + 1, before + 1]);
  // The place is free at once, though the figure still walks to the gate for half a second.
  overallEventTarget.emit('HomeMapLeave', { id: 501 });
  overallEventTarget.emit('HomeMapLeave', { id: 777 });
  // He is back before he has gone.
  arrive(501);
  await stage.play.run(1);
  expect([ids().filter(id => id === 501).length, taken()]).toEqual([1, before + 1]);
});

it('in a crowd somebody leaves for a newcomer', async () => {
  // Up to 11 others gather; from then on each newcomer first removes one, 11 - 1 + 1 = 11. The
  // pick is made before he enters, so 619 cannot be the one to go.
  for (let id = 600; id < 620; id++) arrive(id);
  await stage.play.run(0.1);
  expect([ids().length, ids().includes(619)]).toEqual([11, true]);
});

it.each([
  [true, 15],
  [false, 4],
])('who was there before is seen; with effects %s, %i of 15', (isEffect, seen) => {
  const list = Array.from({ length: 15 }, (_, i) => ({ id: 600 + i, name: `${i}`, role_type: 3 }));
  vi.spyOn(gameApi, 'request').mockImplementation(((
    _route: string,
    _body: object,
    done: (reply: object) => void,
  ) => done({ code: MsgCode.OK, data: { list } })) as never);
  playerData.isEffect = isEffect;
  town.getOnlinePlayer();
  // The reply comes within the call, so nothing has to be awaited. Without effects the figures
  // from index 3 + 1 on are removed, which leaves 4.
  expect(ids().length).toBe(seen);
});

it('the hero goes to fight and comes back to another town', async () => {
  const done: string[] = [];
  const { play } = stage;
  const asked = vi.spyOn(gameApi, 'request');
  town.leave(() => done.push('dark'));
  // The walk to the gate ends at 0.5 s and hides the hero; the darkness is complete at 1.0 s,
  // between the two runs.
  await play.run(0.6);
  expect([done, town.main!.node.active]).toEqual([[], false]);
  await play.run(0.6);
  expect([done, town.node.active, figures().length, taken(), HomeMapView.curSound]).toEqual([
    ['dark'],
    false,
    0,
    0,
    'sound/music_2',
  ]);
  expect(asked.mock.calls.map(([route]) => route)).toContain('area.areaHandler.waitRoomQuit');
  // Without an own hero newcomers are ignored, and leaving calls back at once without a request.
  arrive(501);
  asked.mockClear();
  town.leave(() => done.push('again'));
  expect([done, figures().length, asked.mock.calls.length]).toEqual([['dark', 'again'], 0, 0]);

  town.enter(() => done.push('back'));
  expect(town.main!.node.x).toBe(town.gate1.x);
  await play.run(1.2);
  expect([done.at(-1), town.main!.node.position, town.mask.opacity]).toEqual([
    'back',
    expect.objectContaining({ x: -102, y: -392 }),
    0,
  ]);
  expect([ids().length > 0, HomeMapView.curSound]).toEqual([true, 'sound/music_3']);
});

it('those who answer when the hero has left are not let in', async () => {
  let answer = () => {};
  vi.spyOn(gameApi, 'request').mockImplementation(((
    _route: string,
    _body: object,
    done?: (reply: object) => void,
  ) => {
    answer = () => done?.({ code: MsgCode.OK, data: { list: [{ id: 501 }] } });
    return new Promise(() => {});
  }) as never);
  town.getOnlinePlayer();
  // Kept now, because `leave` sends a request too and would replace `answer` with one that has no
  // callback.
  const late = answer;
  town.leave(() => {});
  await stage.play.run(1.2);
  late();
  expect(figures()).toEqual([]);
});

it('the own hero takes a new name at once', () => {
  stage.role.name = '晨星';
  overallEventTarget.emit('ChangePlayerName');
  expect(town.main!.nameTxt.text).toBe('晨星');
});

it('who speaks is seen to speak', () => {
  arrive(501);
  overallEventTarget.emit('ChatUpdate', { type: 1, content: '大家好', showInfo: { id: 501 } });
  const speaker = figures().find(({ iplayerShow }) => iplayerShow?.id === 501)!;
  expect([speaker.speech.isOpen, speaker.speech.text.text]).toEqual([true, '大家好']);
});

it('nobody stands so near that the own hero is hidden', async () => {
  for (let id = 600; id < 620; id++) arrive(id);
  await stage.play.run(3);
  const others = figures().filter(figure => figure !== town.main);
  // One unit narrower at each side than the strip closed to strollers, x from -172 to -32, so
  // standing on its edge is allowed.
  const before = others.filter(({ node: { x, y } }) => y < -392 && y > -440 && Math.abs(x + 102) < 69);
  expect([others.length, before]).toEqual([11, []]);
});

it('when the screen gets higher, everybody moves out of the way of the entrances', async () => {
  for (let id = 600; id < 620; id++) arrive(id);
  const furthest = () => Math.max(...figures().map(({ node }) => Math.abs(node.x * town.stage.scaleX)));
  expect(furthest()).toBeGreaterThan(202);
  screen.resize(750, 1624);
  // The new shape sends the others walking for 1 to 3 seconds. At scale 1.3 they keep within 750 /
  // 2 - 84 - 70 * 1.3 = 200 of the middle, just under 202.
  await stage.play.run(3.5);
  expect([town.stage.scaleX, furthest() < 202]).toEqual([1.3, true]);
});
