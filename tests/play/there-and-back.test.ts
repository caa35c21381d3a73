/*
 * Sends a richly equipped player into view after view and compares the home screen on each return
 * with a description taken once at the start. homeScreen puts sound, fight, layers and tappable
 * entrances into lines of text, goHome closes what lies above the home view, and comeBack gathers
 * differences in faults instead of stopping at the first. The explorer's callback comes back once
 * for each new name of its top view, and the loop over waysIn does so again after each way. As the
 * description is never renewed, a lasting difference is reported again after later returns.
 */
import { expect, test } from 'vitest';
import { FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import type { Node } from '#engine/node';
import { Button } from '#engine/ui/button';
import { audioManage } from '#state/audio-manage';
import { viewManage } from '#ui/views/view-manage';
import { middleOf } from '../../src/debug/shown';
import type { Play } from './bench';
import { Explorer, nameOf } from './explorer';
import { canBeTapped } from './screen';
import { startRich, waysIn } from './ways-in';

/** Parts in which others move, offers and reminders come and go, or a drawer closes by itself. */
const RESTLESS = /^(homeMapView|equipView|activityList|reminders|openBtn|hideBtn|extension)$/;

/**
 * A match on any ancestor counts too, so one name in RESTLESS leaves out the whole subtree under
 * it. The climb ends at a null parent.
 */
const isRestless = (node: Node | null): boolean =>
  !!node && (RESTLESS.test(node.name) || isRestless(node.parent));

/** What the player has before him at home. */
function homeScreen(play: Play): string[] {
  const home = play.find('homeView')!;
  const { layer0, tipsNode } = viewManage;
  const layers = layer0.parent!.children.filter(layer => layer.activeInScene && layer !== tipsNode);
  const shown = layers.flatMap(({ children }) => children).filter(({ active }) => active);
  const entrances = home.getComponentsInChildren(Button).map(({ node }) => node);
  return [
    `${audioManage.currentSound} plays`,
    `the fight is ${ffManage.getFF()?.getComponent(FF)?.isHot ? 'drawn' : 'dark'}`,
    ...shown.map(({ name, opacity }) => `${name} shows with ${opacity}`),
    ...entrances
      .filter(node => !isRestless(node) && canBeTapped(node))
      .map(({ name }) => `${name} can be tapped`),
  ];
}

/**
 * A button qualifies by its name or by a click entry whose method is close. Of several, the last
 * one in the order of getComponentsInChildren is taken.
 */
const wayOut = (view: Node): Node | undefined =>
  view
    .getComponentsInChildren(Button)
    .findLast(
      ({ node, clicks }) =>
        middleOf(node) &&
        (/^(back|close)$/.test(node.name) || clicks.some(({ method }) => method === 'close')),
    )?.node;

/** Through each open view by the button that players use. */
async function goHome(play: Play): Promise<void> {
  // The home view itself counts as one, so the loop ends at 1 and not at 0.
  while (viewManage.getViewCount() > 1) {
    const view = viewManage.getTopView()!;
    const isOpen = () => viewManage.getTopView() === view;
    // Cards of what was won stay for a moment.
    for (let tries = 0; tries < 2 && isOpen(); tries++) {
      const button = wayOut(view.node);
      if (button && canBeTapped(button)) await play.tap(button, 0.2);
      if (isOpen()) await play.run(2);
    }
    // Two tries with the button did not help. Without closing it directly, the outer loop would
    // meet the same view again.
    if (isOpen()) view.close();
    await play.run(0.3);
  }
}

test('whoever comes back finds the home screen as he left it', async () => {
  const play = await startRich();
  await play.run(3);
  const before = homeScreen(play);
  // Guards against a description so poor that no later comparison could find anything missing.
  expect(before).toContain('guild_enter can be tapped');
  const faults: string[] = [];
  const comeBack = async (from: string) => {
    if (!play.find('homeView')) await play.reload(); // A fight has begun.
    if (viewManage.getViewCount() < 2) return;
    await goHome(play);
    const now = homeScreen(play);
    // A changed value gives two entries: opacity going from 255 to 0 is one line lost and one line
    // added.
    const lost = before.filter(line => !now.includes(line)).map(line => `no longer: ${line}`);
    const added = now.filter(line => !before.includes(line));
    if (lost.length + added.length > 0) faults.push(`after ${from}: ${[...lost, ...added].join(', ')}`);
  };
  const seen = new Set<string>();
  const explorer = new Explorer(
    play,
    1,
    () => {},
    async button => {
      const { name } = explorer.top.node;
      if (!seen.has(name)) await comeBack(`${name}, by ${nameOf(button)}`);
      seen.add(name);
    },
  );
  for (const [name, way] of Object.entries(waysIn())) {
    await explorer.explore(way, 0);
    await comeBack(name);
  }
  expect(faults).toEqual([]);
  // An exploration that opened hardly anything would also find no faults, so the number of views
  // is checked too.
  expect(seen.size).toBeGreaterThan(150);
});
