import { vi } from 'vitest';
import type { Node } from '#engine/node';
import { Pressable } from '#engine/ui/pressable';
import { Sprite } from '#engine/ui/sprite';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { middleOf, textOf } from '../../src/debug/shown';
import type { Play } from './bench';

/** Where a button is: names and places among siblings, from its view on, and what is written on it. */
export interface Place {
  view: string;
  nodes: readonly (readonly [name: string, index: number])[];
  text: string;
  /** Of windows that ask many things. */
  question: string;
}

/** How a view is reached: what opens the first one, then taps. */
export interface Way {
  /** Gives null if it only leads home. */
  open(): unknown;
  taps: readonly Place[];
}

/** Numbers change from time to time; what they belong to doesn't. */
const wordsOn = (node: Node): string => {
  const texts: string[] = [];
  node.walk(each => void texts.push(textOf(each)));
  return texts
    .filter(Boolean)
    .join(' ')
    .replaceAll(/[\d.,:/+%]+[KM万亿]?/g, '#');
};

function placeOf(button: Node, view: Node): Place {
  const nodes: [string, number][] = [];
  for (let at = button; at !== view; at = at.parent!)
    nodes.unshift([at.name, at.parent!.children.indexOf(at)]);
  const question = /^(confirm|commonMessage)/.test(view.name) ? ` ${wordsOn(view)}` : '';
  return { view: view.name, nodes, text: wordsOn(button) || String(pictureOf(button)), question };
}

/** The same button in a view that has been opened anew: lists may have another order by then. */
function findIn(view: Node, { nodes, text }: Place): Node | undefined {
  const others = (below: Node, [first, ...rest]: Place['nodes']): Node[] => {
    const [name, index] = first!;
    const named = below.children.filter(child => child.name === name && child.active);
    const same = below.children[index];
    const sorted = same && named.includes(same) ? [same, ...named.filter(each => each !== same)] : named;
    return rest.length > 0 ? sorted.flatMap(child => others(child, rest)) : sorted;
  };
  const found = others(view, nodes).filter(node => middleOf(node));
  return found.find(node => (wordsOn(node) || String(pictureOf(node))) === text) ?? found[0];
}

/** Buttons of the same kind, such as the rows of a list, have the same name. */
export const nameOf = ({ view, nodes, question }: Place): string =>
  `${view}${question}: ${nodes.map(([name]) => name).join('/')}`;

/** So many tabs of a row are tried, if they look different. */
const TABS = 9;

/** All texts and pictures of a view that show. Clocks go on, so they are all alike. */
export function pictureOf(view: Node): string[] {
  const seen: string[] = [];
  const visit = (node: Node, path: string): void => {
    if (!node.active) return;
    const text = textOf(node).replaceAll(/\d+:\d+(:\d+)?|\d+(天|小时|分钟?|秒)/g, '…');
    const picture = node.getComponent(Sprite)?.frame?.name;
    if (text || (picture && picture !== 'kit/dot')) seen.push(`${path} ${text || `[${picture}]`}`);
    for (const child of node.children) visit(child, `${path}/${child.name}`);
  };
  visit(view, '');
  return seen;
}

/** Finds all buttons of the game, from the ways in that it is given on. */
export class Explorer {
  /** What was written on the buttons that have been tapped, by their names. */
  readonly #known = new Map<string, Set<string>>();

  constructor(
    readonly play: Play,
    /** So many buttons of a kind are tried: one may open a chest, the next one wears a piece. */
    readonly ofAKind: number,
    readonly tapping: () => void,
    /** Looks at what a tap has done. The view was reached on this way; afterwards it is opened anew. */
    readonly tapped: (button: Place, way: Way) => Promise<void>,
  ) {}

  get top(): ViewObject {
    return viewManage.getTopView()!;
  }

  async explore(way: Way, depth = 4, isThere = false): Promise<void> {
    if (!isThere && !(await this.go(way))) return;
    let view = this.top;
    const { name } = view.node;
    const entry = way.taps.filter(tap => tap.view !== name);
    const before = new Set(['homeView', ...entry.map(tap => tap.view)]);
    for (const button of this.#buttons()) {
      if (!this.#isNew(button)) continue;
      this.#known.get(nameOf(button))!.add(button.text);
      if (this.top !== view) await this.#comeBack(view, way);
      if (!(await this.tap(button)) && !((await this.go(way)) && (await this.tap(button)))) continue;
      const opened = this.top.node.name;
      const isSame = opened === name;
      const isNew = !before.has(opened) && this.#buttons().some(each => this.#isNew(each));
      await this.tapped(button, way);
      if (isNew && (isSame || depth > 0)) {
        // Of several tabs only the last one matters.
        const short = { ...way, taps: [...entry, button] };
        const isShort = isSame && (await this.go(short));
        const on = isShort ? short : { ...way, taps: [...way.taps, button] };
        await this.explore(on, isSame ? depth : depth - 1, isShort);
        await this.go(way);
      }
      if (this.top.node.name === name) view = this.top;
    }
  }

  /** Closes what has opened over the view, or opens it anew. */
  async #comeBack(view: ViewObject, way: Way): Promise<void> {
    for (let i = 0; i < 3 && view.valid && this.top !== view && viewManage.getViewCount() > 1; i++) {
      this.top.close();
      await this.play.run(0.1);
    }
    if (this.top !== view) await this.go(way);
  }

  async tap(button: Place): Promise<boolean> {
    const view = this.top.node;
    const node = view.name === button.view ? findIn(view, button) : undefined;
    if (!node) return false;
    this.tapping();
    try {
      await this.play.tap(node);
    } catch {
      return false; // Something lies over it.
    }
    await this.#settle();
    return true;
  }

  /** Opens the view anew. A fight that a tap has begun may be in the way. */
  async go(way: Way): Promise<boolean> {
    if (await this.#go(way)) return true;
    await this.play.reload();
    return this.#go(way);
  }

  async #go({ open, taps }: Way): Promise<boolean> {
    // Their calls hold all that was ever logged.
    vi.clearAllMocks();
    for (let i = 0; i < 3 && (i === 0 || viewManage.getViewCount() > 1); i++) {
      viewManage.closeAllView();
      viewManage.layer1.destroyAllChildren();
      await this.play.run(0.1);
    }
    const opened = open();
    await this.#settle();
    // Home leads to home.
    if (opened !== null && viewManage.getViewCount() < 2) return false;
    for (const tap of taps) if (!(await this.tap(tap))) return false;
    return true;
  }

  #isNew(button: Place): boolean {
    const name = nameOf(button);
    const tapped = this.#known.get(name) ?? new Set();
    this.#known.set(name, tapped);
    return !tapped.has(button.text) && tapped.size < (/tab|toggle|entry/i.test(name) ? TABS : this.ofAKind);
  }

  #buttons(): Place[] {
    const { node: view } = this.top;
    if (view.name === 'selectServerView') return []; // There he would be somebody else.
    const shown = view.getComponentsInChildren(Pressable).filter(({ node }) => middleOf(node));
    return shown.map(({ node }) => placeOf(node, view));
  }

  async #settle(): Promise<void> {
    await this.play.run(0.3);
    for (let i = 0; i < 20 && viewManage.shortLoadView.node.active; i++) await this.play.run(0.1);
  }
}
