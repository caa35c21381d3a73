/*
 * Plays the home screen against the server of the tests: who walks in the town, where buttons
 * lead, which entrances show, and what is asked again after a refusal or at midnight. The tests
 * change the player or plan faults on the server, let the time of the game run, and compare what
 * the client shows with what was noted before. `calls` is the note of functions that show or carry
 * a dot, and `joinGuild` changes the side of the server, so the client needs time or a reload to
 * learn of it.
 */
import { expect, test, vi } from 'vitest';
import { application } from '#engine/application';
import { sheetsInUse } from '#engine/bundles';
import type { Node } from '#engine/node';
import { Button } from '#engine/ui/button';
import type { RouteName } from '#messages/routes';
import { contextOf } from '#server/context';
import { admit, guildsOf, isFull } from '#server/features/guild/guilds';
import { inTown } from '#server/features/town/index';
import { tables } from '#server/tables';
import { gameApi } from '#startup/game-api';
import { hasDot } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils/server-time';
import { greetings } from '#ui/home/greetings';
import { showSystemStandby } from '#ui/home/info/standby';
import { EntryRail } from '#ui/home/side/entry-rail';
import { viewManage } from '#ui/views/view-manage';
import { MapFigure } from '#ui/walk/map-figure';
import { textOf } from '../../src/debug/shown';
import { buildBundles } from '../../tools/vite/bundles';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';
import { ageArea, unlockAll } from './unlock';

test('a player arrives in a town with others in it, who come and go', async () => {
  const play = await startPlay();
  const tips = vi.spyOn(viewManage, 'showTips');
  await play.run(5);
  expect([gameApi.refusals, tips.mock.calls], 'nothing leads to what is closed').toEqual([0, []]);
  const town = play.find('homeMapView')!;
  const names = () => play.text(town);
  const { name = '', level } = play.player.info;
  expect(names()).toContain(name);
  expect(play.text('homeView')).toContain(`Lv.${level}`);
  expect(play.text('homeView')).toMatch(/【世界】.+：.+/);
  // The player himself is one of the names. `A B C` splits into 3 parts, less 1 makes 2 others,
  // the fewest that pass.
  const others = names().split(' ').length - 1;
  expect(others).toBeGreaterThanOrEqual(2);

  const session = play.server.sessionOf(play.player)!;
  session.push('onWaitRoomEnter', { info: { id: 200_001, name: '远客', role_type: 2 } });
  await play.run(1);
  expect(names()).toContain('远客');
  session.push('onWaitRoomQuit', { id: 200_001 });
  await play.run(1);
  expect(names()).not.toContain('远客');
});

test('after a broken connection the player is in the town again, without those who have left', async () => {
  const play = await startPlay({ errors: /time out/ });
  await play.run(2);
  // Without what they say.
  const town = () => {
    const figures = play.find('homeMapView')!.getComponentsInChildren(MapFigure);
    return figures.map(({ nameTxt }) => nameTxt.text).sort();
  };
  // The stranger is pushed to this one client and is not entered into the town on the server, so
  // he can't come back with the list after the new connection.
  play.server.sessionOf(play.player)!.push('onWaitRoomEnter', { info: { id: 200_001, name: '远客' } });
  await play.run(1);
  expect(town()).toContain('远客');
  // The player's own name stays in this list. Because `town` sorts, the order in which the figures
  // are set up again does not matter.
  const others = town().filter(name => name !== '远客');
  play.server.faults.plan('connector.playerHandler.getCycleRefresh', 'cut');
  // Nobody waits for this request, for its connection is cut. What counts is the effect, which the
  // next line waits for.
  void playerData.cycle.getCycleRefresh();
  await play.until(() => !town().includes('远客'), 'he is gone');
  expect([town(), inTown.has(play.player)]).toEqual([others, true]);
});

test('a task that the server reports as done gives the title its dot', async () => {
  const play = await startPlay();
  await play.run(1);
  const dot = () => play.find('touxian_node/nodeRP') !== undefined;
  expect(dot()).toBe(false);
  // The push alone carries the new state, and the player's record stays as it was. So the dot can
  // come only from what the client does with the push.
  play.server.sessionOf(play.player)!.push('onTaskUpdate', { taskStatus: { 4011: 5 } });
  await play.run(0.3);
  expect(dot()).toBe(true);
});

test('every button of the home screen leads somewhere', async () => {
  const play = await startPlay();
  await play.run(2);
  const home = play.find('homeView')!;
  // The town moves by itself, the equipment has its own tests, and the guide that the quest calls is off.
  const parts = ['homeMapView', 'equipView', 'quest'].map(name => play.find(name)!);
  // Climbs from the node to the root, where the parent is null, so whatever lies at any depth
  // within one of the three parts is left out.
  const isApart = (node: Node | null): boolean => !!node && (parts.includes(node) || isApart(node.parent));
  const buttons = () =>
    home
      .getComponentsInChildren(Button)
      .filter(({ node, interactable }) => interactable && node.activeInScene && !isApart(node));
  // Name, text and x of all nodes in sight go into one string. A tap that only moves something
  // sideways or changes a word therefore counts as an effect.
  const picture = () => {
    const shown: string[] = [];
    home.walk(
      node =>
        void (node.activeInScene && !isApart(node) && shown.push(`${node.name} ${textOf(node)} ${node.x}`)),
    );
    return shown.join();
  };
  const tapped = new Set<Node>();
  // The buttons are read anew after each tap, so those that appear only through a tap get their
  // turn too. `tapped` holds nodes, not names: buttons of the same name are all tried, and a node
  // is never tapped twice.
  for (let next = buttons()[0]; next; next = buttons().find(({ node }) => !tapped.has(node))) {
    tapped.add(next.node);
    // One sign of three is enough: a further view, a changed home screen or a new tip. If a tap
    // opens a view, the first number goes from 1 to 2, and the test passes even if the rest is the
    // same.
    const before = [play.views().length, picture(), viewManage.tipsNode.children.length];
    // The click goes straight to the node and its handlers, without a search for what lies at that
    // point of the screen.
    next.node.emit('click', { target: next.node, x: 0, y: 0 });
    for (const click of next.clicks) click.run({ target: next.node, x: 0, y: 0 });
    await play.run(0.5);
    const after = [play.views().length, picture(), viewManage.tipsNode.children.length];
    expect(after, `a tap on ${next.node.name} "${play.text(next.node)}"`).not.toEqual(before);
    // The next button has to start from the bare home screen; a view left open would spoil the
    // count taken before its tap.
    viewManage.closeAllView();
    await play.run(0.2);
  }
  // Without this the test would also pass if the filter let hardly a button through.
  expect(tapped.size).toBeGreaterThan(5);
});

/** Functions that show on the home screen, and those in which something waits, as the client knows it now. */
function calls(): string[] {
  const { sysFuncOpen } = sysData;
  // A function gives no line, one or two: it may show without a dot, and a dot is noted even if
  // its entrance does not show.
  return tables.FunctionOpenRef.flatMap(({ refId, name }) => [
    ...(sysFuncOpen.isFuncOpenHomeEnter(refId) ? [`${name} shows`] : []),
    ...(hasDot(refId) ? [`${name} calls`] : []),
  ]);
}

/** A guild of residents takes him in. */
function joinGuild({ player }: Play, size?: 'small'): void {
  const context = contextOf(player);
  const area = context.areas.find(({ serverId }) => serverId === player.serverId)!;
  const open = guildsOf(context, area).filter(guild => !isFull(guild));
  // The choice rests on the order in which `guildsOf` lists them: the last open guild for `small`,
  // else the first. There must be at least one with room.
  const guild = open.at(size ? -1 : 0)!;
  guild.level = 3;
  admit(context, guild, player);
}

test('the entrances at both sides stay where the player first sees them', async () => {
  const play = await startPlay();
  play.player.info.level = 100;
  ageArea(play.player, 100);
  await play.reload();
  const rails = () => viewManage.layer0.parent!.getComponentsInChildren(EntryRail);
  // Hidden entries are left out, so one that appears, vanishes or shifts up or down later makes
  // the lists differ.
  const places = () =>
    rails().map(({ first }) => first.children.filter(({ active }) => active).map(({ name, y }) => [name, y]));
  // The places count only from the moment when the player can see them; what moves before that is
  // no fault.
  await play.until(() => rails().every(({ node }) => node.opacity > 0), 'they show');
  const seen = places();
  await play.run(4);
  expect(places()).toEqual(seen);
});

test('who is led from a screen to the same one finds it once', async () => {
  const play = await startPlay();
  unlockAll(play.player);
  await play.reload();
  await play.run(3);
  // What comes by itself would count as well.
  greetings.hold();
  const { sysFuncOpen } = sysData;
  const isThere = (id: number) => sysFuncOpen.hasScreen(id) && sysFuncOpen.IsOpenFunction(id);
  const open = () => viewManage.layer0.children.map(({ name }) => name);
  const found: string[] = [];
  for (const { refId } of tables.FunctionOpenRef.filter(({ refId }) => isThere(refId))) {
    viewManage.closeAllView();
    sysFuncOpen.goHome(refId);
    await play.run(1);
    const once = open();
    sysFuncOpen.goHome(refId);
    await play.run(1);
    // Only a longer list is a fault. If home and one view make 2, a second copy makes 3 and is
    // noted, while a view that replaces itself stays at 2.
    if (open().length > once.length) found.push(`${refId}: ${open()}`);
  }
  expect(found).toEqual([]);
});

test('what opens while one plays calls as it does after a new login', async () => {
  const play = await startPlay();
  ageArea(play.player, 40);
  await play.reload();
  for (const level of [10, 24, 45]) {
    unlockAll(play.player);
    play.player.info.level = level;
    // The client gets the box level and the tasks of this step before `setLv` announces the level,
    // so whatever reacts to the level finds them in place.
    playerData.role._roleData.boxLevel = play.player.info.boxLevel;
    await play.wait(playerData.role.getTask());
    playerData.role.setLv(level);
    await play.run(5);
  }
  joinGuild(play);
  await play.run(5);
  const online = calls();
  await play.reload();
  await play.run(5);
  // The check goes one way: all that a new login shows must have been there already, while more
  // than that is allowed.
  expect(online).toEqual(expect.arrayContaining(calls()));
});

test('what the server refuses at the start or at midnight is asked for again', async () => {
  // The runs before the last one add up to 74 seconds, not counting the logins, which leaves the
  // clock short of midnight. The last 120 seconds then carry it over.
  const play = await startPlay({ at: '23:58', errors: /onDayAlarmClock/ });
  unlockAll(play.player);
  joinGuild(play);
  // What the first login brings for all of that is new in the bag.
  await play.reload();
  await play.run(5);
  // The spy comes after the first login and before the reload, so it gathers just the routes of an
  // ordinary start.
  const request = vi.spyOn(gameApi, 'request');
  await play.reload();
  await play.run(5);
  const usual = calls();
  // Without these there is no game.
  const routes = new Set(request.mock.calls.map(([route]) => route as RouteName));
  for (const route of ['connector.loginHandler.login', 'area.areaHandler.enterArea'] as const)
    routes.delete(route);
  expect(gameApi.refusals, 'nobody asks for what is closed').toBe(0);
  // Without the endless count a fault would be used up, and a later try would succeed while the
  // refusals are still meant to last.
  for (const route of routes) play.server.faults.plan(route, { refuse: 500 }, Number.POSITIVE_INFINITY);
  await play.reload();
  await play.run(4);
  // Shows that the refusals really take something away; otherwise the comparison after they are
  // lifted would prove nothing.
  expect(calls().length).toBeLessThan(usual.length);
  // Longer than a second try would take.
  await play.run(10);
  play.server.faults.clear();
  await play.run(50);
  expect(calls()).toEqual(expect.arrayContaining(usual));
  expectAgreement(play);

  // Server and client both start with 2, so the 0 expected below can't be a value that was there
  // before midnight.
  play.player.cycles[CycleOperType.Day0_guild_donate] = 2;
  playerData.cycle.updateData(CycleOperType.Day0_guild_donate, 2);
  play.server.faults.plan('connector.playerHandler.getCycleRefresh', { refuse: 500 });
  await play.run(120);
  expect(playerData.cycle.getCysNum(CycleOperType.Day0_guild_donate)).toBe(0);
  // The expedition's hours are those of the new day.
  const { list = [] } = playerData.guild.guildExpeditionData.geMainInfo ?? {};
  // With an empty list the left side is undefined, which fails here as well.
  expect(list[0]?.endTime).toBeGreaterThan(getSecond());
});

test('a day ends without questions about what is over, or what others take part in', async () => {
  const play = await startPlay({ at: 'monday 10:00' });
  unlockAll(play.player);
  // Monday 10:00 and 37 hours 58 minutes make Tuesday 23:58. The 150 seconds that run later end
  // half a minute after midnight.
  play.clock.advance((37 * 60 + 58) * 60_000);
  // It has too few members for the war.
  joinGuild(play, 'small');
  await play.reload();
  await play.run(150);
  expect(gameApi.refusals).toBe(0);
});

test('the menu behind the head leads to the settings and back', async () => {
  const play = await startPlay();
  await play.tap('toxiang');
  await play.tap('设置');
  await play.until(() => play.views().length > 1, 'the settings are open');
  expect(play.views()).toEqual(['homeView', 'set_main_view']);
  await play.tap('close');
  expect(play.views()).toEqual(['homeView']);
});

test('a new start leaves nothing of the old home screen behind', async () => {
  const play = await startPlay();
  await play.run(2);
  const before = overallEventTarget.size;
  // Three starts in a row, so that even one listener left behind by each of them shows in the
  // count.
  for (let i = 0; i < 3; i++) {
    await play.open();
    await play.until(() => play.views().length > 0, 'the home screen shows');
    await play.run(2);
  }
  expect(overallEventTarget.size).toBe(before);
});

test('the home screen takes little memory, whatever stands behind it', async () => {
  const play = await startPlay();
  unlockAll(play.player);
  await play.reload();
  await play.run(5);
  const { binaries } = await buildBundles();
  const sheets = Array.from(sheetsInUse(), source => {
    const png = binaries[source]!;
    // A PNG holds its width at byte 16 and its height at byte 20, and a decoded pixel takes 4
    // bytes. A sheet of 1024 x 1024 thus counts 4.2 megabytes however small its file is, and 14
    // such sheets stay below the limit.
    return { source, megabytes: (png.readUInt32BE(16) * png.readUInt32BE(20) * 4) / 1e6 };
  });
  const total = sheets.reduce((sum, { megabytes }) => sum + megabytes, 0);
  // Whoever brings more names it in the `home.json` of his feature.
  expect(total, sheets.map(({ source }) => source).join('\n')).toBeLessThan(60);
});

test('who looks away gets a dark screen that draws seldom, until he taps', async () => {
  const play = await startPlay();
  await play.run(1);
  // Noted before the standby changes it, to compare with the lower rate and with the one that must
  // be back after the tap.
  const { frameRate } = application;
  await play.wait(showSystemStandby());
  await play.run(0.2);
  expect(play.text('System_Standby')).toMatch(/\d\d:\d\d/);
  expect(application.frameRate).toBeLessThan(frameRate);
  await play.tap('System_Standby/点击屏幕返回', 0.2);
  expect([play.find('System_Standby'), application.frameRate]).toEqual([undefined, frameRate]);

  // He reads something.
  sysData.sysFuncOpen.openGameNoticeView();
  await play.until(() => play.views().length > 1, 'a view opens');
  // With a second view open the same call has to end without the dark screen.
  await play.wait(showSystemStandby());
  expect(play.find('System_Standby')).toBeUndefined();
});
