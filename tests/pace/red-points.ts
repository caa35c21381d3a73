import { game } from '#engine/game';
import type { Node } from '#engine/node';
import { touches } from '#engine/touch';
import { Sprite } from '#engine/ui/sprite';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { middleOf } from '../../src/debug/shown';
import type { Play } from '../play/bench';

/** A red point on the home screen. */
export interface Call {
  name: string;
  view: string;
  /** Texts beside the red points and arrows there. */
  behind: string[];
}

/** More than a home screen can hold. */
const MOST = 60;

/** Goes wherever the home screen shows a red point, as long as there is one where he has not been. */
export async function followCalls(play: Play): Promise<Call[]> {
  const calls: Call[] = [];
  const tried = new Set<Node>();
  for (let i = 0; i < MOST; i++) {
    await clear(play);
    const mark = redAtHome().find(each => !tried.has(buttonOf(each)));
    if (!mark) break;
    const button = buttonOf(mark);
    tried.add(button);
    const name = captionOf(play, button);
    // Menus unfold over other buttons, and a touch beside them closes them; a lucky bag floats by and opens.
    for (let left = 3; left > 0 && !(await touch(play, button)); left--) await clear(play);
    const view = play.views().slice(1).at(-1);
    // This one only unfolds further buttons; what opens then has come by itself.
    if (view && name !== '更多') calls.push({ name, view, behind: marksBehind(play) });
  }
  return calls;
}

/** Whether it was the button that took the touch. */
async function touch(play: Play, button: Node): Promise<boolean> {
  const { x, y } = middleOf(button)!;
  touches.start(0, x, y);
  const taker = touches.ownerOf(0);
  await play.run(0.05);
  touches.end(0, x, y);
  await play.run(1.2);
  return taker === button;
}

/** What he has opened, and what has come by itself meanwhile, lies over the buttons. */
async function clear(play: Play): Promise<void> {
  for (let left = 10; left > 0 && play.views().length > 1; left--) {
    sysData.sysFuncOpen.closeHomeTopView();
    await play.run(0.05);
  }
}

const frameOf = (node: Node) => node.getComponent(Sprite)?.frame?.name;
const isRed = (node: Node): boolean => frameOf(node) === 'kit/dot';
/** Elsewhere the same picture tells of something that has risen. */
const isArrow = (node: Node): boolean => frameOf(node) === 'kit/up' && node.parent?.name === 'red_point';

function nodesIn(root: Node, isWanted: (node: Node) => boolean): Node[] {
  const found: Node[] = [];
  root.walk(node => void (node.activeInScene && isWanted(node) && found.push(node)));
  return found;
}

const redAtHome = (): Node[] => nodesIn(game.scene, isRed);

const marksBehind = (play: Play): string[] =>
  [...viewManage.layer0.children.slice(1), ...viewManage.layer1.children]
    .flatMap(view => nodesIn(view, node => isRed(node) || isArrow(node)))
    .map(mark => captionOf(play, mark));

/** Entries of the home screen carry their marks on their pictures. */
function buttonOf(mark: Node): Node {
  let node = mark.parent!;
  while (['red_point', 'picture'].includes(node.name) && node.parent) node = node.parent;
  return node;
}

/** The nearest text. */
function captionOf(play: Play, from: Node): string {
  for (let node: Node | null = from; node; node = node.parent) {
    const text = play.text(node).trim();
    if (text) return text.slice(0, 20);
  }
  return '';
}
