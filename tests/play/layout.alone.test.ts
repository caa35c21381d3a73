/*
 * Opens the views one by one and checks their layout at three sizes, the texts that code should
 * fill, and the folders in which pictures named by tables are sought. The lists of paths are made
 * once, from the built bundles, and shared by the tests. `showExamples` is a switch for the whole
 * module: it is on from the start, and the second test turns it off and on again for each path.
 * The last test gives `sysData` tables with marks in them before the game starts.
 */
import { expect, test } from 'vitest';
import type { BundleIndex } from '#engine/bundle-data';
import type { Node } from '#engine/node';
import { showExamples } from '#engine/prefab';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { setTextImages } from '#engine/ui/text-images';
import { Toggle, ToggleGroup } from '#engine/ui/toggle';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { changeRows } from '#state/tables/table-rows';
import { ConfirmWindow } from '#ui/common/windows/confirm-window';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { layoutFaults } from '../../src/debug/layout-faults';
import { openSample, samplePaths } from '../../src/debug/samples';
import { textOf } from '../../src/debug/shown';
import { knownColumns } from '../../tools/tables/own-columns';
import { copyTables } from '../../tools/tables/read-tables';
import { buildBundles } from '../../tools/vite/bundles';
import { openPage, startPlay } from './bench';

showExamples(true);
const { texts } = await buildBundles();
const { prefabs = {} }: BundleIndex = JSON.parse(texts['resources/index.json']!);
/** Examples for the kit, and views of other bundles. */
const others = samplePaths().filter(path => !(path in prefabs));
/**
 * All views of the main bundle, with or without a sample, and then the samples that this bundle
 * has no prefab for.
 */
const paths = [...Object.keys(prefabs).filter(path => path.startsWith('view/')), ...others];

/** Signs of buffs stand close together in the fight; a tap between them does no harm. */
const SIGNS = /battle\/(buff_item|special_buff)$/;

/**
 * Only toggles directly below a group are tabs; a lone check box is left out, so the test does not
 * tap it.
 */
const tabsIn = (node: Node): Toggle[] =>
  node.getComponentsInChildren(Toggle).filter(({ node }) => node.parent?.getComponent(ToggleGroup));

test.each([
  [750, 1334],
  [750, 1624],
  [768, 1024],
])('at %i x %i nothing is cut off, in the way or too small for a finger', async (width, height) => {
  const options = { size: [width, height], errors: /./ } as const;
  const page = await openPage(options);
  await page.until(() => page.find('进入游戏') !== undefined, 'the player can enter');
  // The page before the game has faults of its own, so it is measured before `startPlay` opens the
  // game.
  const faults = layoutFaults(page.find('loadLongView')!);
  const play = await startPlay(options);
  await play.run(1);
  faults.push(...layoutFaults(play.find('homeView')!));
  const samples = new Set(samplePaths());
  for (const path of paths) {
    if (SIGNS.test(path)) continue;
    const node = await play.wait(openSample(path));
    await play.run(0.5);
    // A bare prefab without a sample or a `ViewObject` has no code to fill it, and `layoutFaults`
    // is told so.
    const isFilled = samples.has(path) || node.getComponent(ViewObject) !== null;
    const look = () => faults.push(...layoutFaults(node, isFilled).map(fault => `${path}: ${fault}`));
    look();
    for (const tab of tabsIn(node)) {
      // The checked tab was already in sight at the first look, and a hidden one can't be tapped.
      if (tab.checked || !tab.node.activeInScene) continue;
      await play.tap(tab.node, 0.5);
      look();
      // Some ask whether the player is sure.
      const top = viewManage.getTopView();
      if (top instanceof ConfirmWindow) top.close();
    }
  }
  // The same fault often shows under several tabs; the set names it once, and the joined text puts
  // the whole list into the message.
  expect([...new Set(faults)].join('\n')).toBe('');
});

/** Those that show over the home screen, by their places. */
function shownTexts(): Map<string, string> {
  const texts = new Map<string, string>();
  const visit = (node: Node, place: string): void => {
    // A hidden node ends the branch, so texts below it do not count even if they are active
    // themselves.
    if (!node.active || node.opacity === 0) return;
    if (node.getComponent(Label) ?? node.getComponent(RichText)) texts.set(place, textOf(node));
    // The index keeps children of the same name apart: `0 label` and `1 label` are two places.
    for (const [i, child] of node.children.entries()) visit(child, `${place}/${i} ${child.name}`);
  };
  for (const node of [...viewManage.layer0.children.slice(1), ...viewManage.layer1.children])
    visit(node, node.name);
  return texts;
}

test('code fills all texts that it has asked for, but for those that stand in the markup', async () => {
  const play = await startPlay({ errors: /./ });
  await play.run(1);
  const textsOf = async (path: string, hasExamples: boolean) => {
    showExamples(hasExamples);
    await play.wait(openSample(path));
    await play.run(0.5);
    return shownTexts();
  };
  const faults: string[] = [];
  for (const path of samplePaths()) {
    // Each view is opened twice, first without examples and then with them. A place that has a
    // text the second time and an empty one the first time was left unfilled; a place that is not
    // there the first time is no fault.
    const played = await textsOf(path, false);
    for (const [place, text] of await textsOf(path, true))
      if (text && played.get(place) === '') faults.push(`${path} lacks "${text}" at ${place}`);
  }
  expect(faults.join('\n')).toBe('');
});

/** Pictures that our tables name by their path, and the real ones within a folder of their kind. */
const OWN_PICTURE = /^(?:emoji|big|skill|part|scene|kit)\//;

/** Skins of figures that are single pictures here. */
const SKIN = 'haloElfRef.modelSkin';

/** Folders that tables rely on beside those of `DRD`. */
const OTHER_FOLDERS = [
  'icon/',
  'icon/pratice/deco/',
  'model/godequip/',
  'model/wing/',
  'sprite/battle/',
  'sprite/copyIcon/',
];

/** Columns whose pictures lie in several folders, by what the row is. */
const OF_MANY_KINDS = new Set([
  'attrRef.icon',
  'dressSumRef.icon',
  'guildFlagRef.image',
  'itemRef.icon',
  'skillRef.icon',
]);

/**
 * Goes down through nested objects and lists: `{ a: 'x/', b: ['y/'] }` gives `x/` and `y/`.
 */
const foldersOf = (value: unknown): string[] =>
  typeof value === 'object' && value ? Object.values(value).flatMap(foldersOf) : [String(value)];

/** The names of all that tables may name, without their folders. */
async function assetNames(): Promise<Set<string>> {
  const indexes = Object.keys(texts).filter(file => file.endsWith('/index.json'));
  const found = indexes.flatMap(file => {
    const { atlases = [], audio, models, prefabs, spines }: BundleIndex = JSON.parse(texts[file]!);
    const frames = atlases.map(({ frames }) => frames);
    return [audio, models, prefabs, spines, ...frames].flatMap(entries => Object.keys(entries ?? {}));
  });
  const named = found.filter(path => path.includes('/') && !path.startsWith('view/'));
  // `sprite/battle/hit` is kept as `hit`. Names of digits only are dropped, because a table may
  // hold the same digits for something quite different.
  return new Set(named.map(path => path.split('/').at(-1)!).filter(name => !/^\d+$/.test(name)));
}

/** Our tables with pictures, models and sounds that nobody has, each named "?" and its column and "?". */
async function withoutAssets(): Promise<Configuration> {
  const names = await assetNames();
  const withMark = (value: unknown, mark: string): unknown => {
    // Lists keep their length, and each part is judged by itself; numbers and unknown strings pass
    // unchanged.
    if (Array.isArray(value)) return value.map(part => withMark(part, mark));
    return typeof value === 'string' && (OWN_PICTURE.test(value) || names.has(value)) ? mark : value;
  };
  const tables = Object.entries(copyTables()).map(([name, table]: [string, object]) => {
    const { columns = [] } = knownColumns[name] ?? {};
    const renamed = ([column, value]: [string, unknown]) => {
      const place = `${name}.${column}`;
      const isNamed = columns.includes(column) && place !== SKIN;
      // The mark carries table and column, so the message about the picture that was not found
      // tells who asked for it.
      return [column, isNamed ? withMark(value, `?${place}?`) : value];
    };
    return [name, changeRows(table, row => Object.fromEntries(Object.entries(row).map(renamed)))];
  });
  return Object.fromEntries(tables);
}

test('what tables name is looked for in the folder of its kind', async () => {
  // The marked tables must be in place before the game starts and reads from them.
  sysData.init(await withoutAssets());
  const play = await startPlay({ errors: /./ });
  // Texts name items as the tables do.
  setTextImages((_, found) => found(null));
  await play.run(1);
  for (const path of paths) {
    await play.wait(openSample(path));
    await play.run(0.2);
  }
  // Folders by column, read from the messages: `"icon/item/?itemRef.icon?"` adds `icon/item/` to
  // `itemRef.icon`.
  const asked = new Map<string, Set<string>>();
  for (const [, folder = '', column = ''] of play.errors.join().matchAll(/no \w+ "([\w/]*)\?(\w+\.\w+)\?/g))
    asked.set(column, (asked.get(column) ?? new Set()).add(folder));
  // If the wording of the messages changed, nothing would match and the check below would pass
  // with an empty map.
  expect(asked.size).toBeGreaterThan(60);
  const folders = new Set([...foldersOf(DRD), ...OTHER_FOLDERS]);
  // A column is faulty if one of its folders is not known, or if it asks in two folders below
  // `icon/` without being listed as one of many kinds. One folder below `icon/` and one below
  // `model/` are allowed together.
  const isFaulty = ([column, own]: [string, Set<string>]) =>
    [...own].some(folder => !folders.has(folder)) ||
    (!OF_MANY_KINDS.has(column) && [...own].filter(folder => folder.startsWith('icon/')).length > 1);
  expect([...asked].filter(isFaulty)).toEqual([]);
});
