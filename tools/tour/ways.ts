/*
 * Lets a script outside the page find its way through the game: it lists the entrances that can be
 * tapped now, tells where one lies, names texts too small to read and clears the way back to the
 * home screen. Entrances are known by their visible names, so `ways` and `placeOf` must both go
 * through `nameOf`. Nothing is kept between calls; each reads the views as they stand. Some calls
 * only take one step, such as opening a drawer or closing one view, and count on being asked again
 * after a pause.
 */
import type { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { Entrance } from '#features/equipment/screen/entrance';
import { EquipView } from '#features/equipment/screen/equip-view';
import { HomeEnterItem } from '#ui/home/entrances/home-enter-item';
import { HomeView } from '#ui/home/home-view';
import { MenuPanel } from '#ui/home/info/menu-panel';
import { NavEntry } from '#ui/home/info/nav-entry';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { OtherFunctionOpenItem } from '#ui/widgets/other-function-open-item';
import { middleOf } from '../../src/debug/shown';

// Runs in the page, beside the game.

const home = () => viewManage.layer0.children[0]!.getComponent(HomeView)!;

/**
 * The first child of layer0 is the home view and is skipped. Views of layer1 come last, so
 * `at(-1)` gives the one on top.
 */
const openViews = () =>
  [...viewManage.layer0.children.slice(1), ...viewManage.layer1.children]
    .filter(({ active }) => active)
    .flatMap(node => node.getComponent(ViewObject) ?? []);

/** Entrances of the menu that is open, otherwise all of the home screen. */
function entrances(): Node[] {
  const cells = [...(openViews().at(-1)?.node ?? home().node).getComponentsInChildren(HomeEnterItem)];
  const menu = home().node.getComponentsInChildren(OtherFunctionOpenItem);
  // An open view hides the rest, so only its own cells count, even if it has none. The menu of the
  // home screen comes next, and the home screen itself only when neither is open.
  if (openViews().length > 0) return cells.map(({ node }) => node);
  if (menu.some(({ node }) => node.activeInScene)) return menu.map(({ node }) => node);
  const { activityList, rightNode, node } = home();
  const rails = [activityList, rightNode].flatMap(({ entries }) => entries);
  // These have no component in common, so they are found by node name; a name that is not there is
  // left out.
  const fixed = ['toxiang', 'touxian_node', 'chat', 'boxLvBtn', 'quest'].flatMap(
    name => below(node, name) ?? [],
  );
  // A node can be reached in several of these ways, and the set lists it once.
  return [
    ...new Set([
      ...rails,
      ...node.getComponentsInChildren(NavEntry).map(({ node }) => node),
      ...(EquipView.instance?.entrances.map(({ node }) => node) ?? []),
      ...fixed,
    ]),
  ];
}

function below(node: Node, name: string): Node | undefined {
  let found: Node | undefined;
  node.walk(each => {
    // The walk goes on after a match, and `??=` keeps the first one.
    if (each.name === name) found ??= each;
  });
  return found;
}

function nameOf(node: Node): string {
  const label = node.getComponent(HomeEnterItem)?.label ?? node.getComponent(Entrance)?.caption;
  return (label ?? node.getComponent(OtherFunctionOpenItem)?.nameTxt)?.text ?? node.name;
}

export const ways = (): string[] =>
  entrances()
    .filter(({ active }) => active)
    .map(nameOf);

/** Where to tap, as parts of the screen; opens the drawer in which the entrance waits. */
export function placeOf(way: string): { x: number; y: number } | undefined {
  // Of several active entrances with the same name, the first is taken.
  const entrance = entrances().find(node => node.active && nameOf(node) === way);
  const { activityList, rightNode } = home();
  for (const rail of [activityList, rightNode]) {
    // An entrance in a folded drawer has no place to tap yet. The drawer is opened and nothing
    // returned, so the caller has to wait and ask again.
    if (entrance?.parent === rail.extension && !rail.extension.active) {
      rail.unfold(true);
      return undefined;
    }
  }
  const equipView = EquipView.instance;
  // The further entrances of the equipment view wait behind a button of their own and need the
  // same second call.
  if (equipView?.others.some(({ node }) => node === entrance) && !equipView.extendcontent.active) {
    equipView.onclickExtend();
    return undefined;
  }
  const middle = entrance && middleOf(entrance);
  // The game measures y from the bottom and the browser from the top: a middle at 250 of 1000
  // becomes 0.75, or 609 on a screen 812 pixels high.
  return middle && { x: middle.x / screen.visibleWidth, y: 1 - middle.y / screen.visibleHeight };
}

export const isViewComing = (): boolean => viewManage.isViewComing;

/** Pixels. */
const READABLE = 9;

/** Texts of what lies on top that are too small to read on a phone so many pixels wide. */
export function tinyTexts(width: number): string[] {
  // Screen pixels for one unit of the game: 375 pixels over 750 units make 0.5.
  const pixel = width / screen.visibleWidth;
  const labels = (openViews().at(-1)?.node ?? home().node).getComponentsInChildren(Label);
  const found = labels.flatMap(({ node, text, size, fitted }) => {
    // Hidden and blank texts do not matter, and a width of 0 would spoil the division below.
    if (!node.activeInScene || text.trim() === '' || node.width === 0) return [];
    // Multiplies the font size by the label's own shrinking and by the scale its parents give it.
    // Size 20 shrunk to 0.8 at 0.5 pixels a unit is 8.0 px, which is below 9 and gets reported.
    const height = size * fitted.scale * (node.worldBox.width / node.width) * pixel;
    return height < READABLE ? [`${text}: ${height.toFixed(1)} px`] : [];
  });
  return [...new Set(found)];
}

/** True once nothing lies over the home screen any more. */
export function closeAll(): boolean {
  // Closes only the topmost view per call and answers for the state before closing. True thus
  // means that this call found none, and callers repeat it until then.
  const view = openViews().at(-1);
  view?.close();
  const { activityList, rightNode, node } = home();
  node.getComponentInChildren(MenuPanel)?.onclickClose();
  // Drawers are folded too, so that each visit starts from the same home screen.
  for (const rail of [activityList, rightNode]) if (rail.extension.active) rail.unfold(false);
  if (EquipView.instance) EquipView.instance.extendcontent.active = false;
  return !view;
}
