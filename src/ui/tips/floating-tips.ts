import { resources } from '#engine/bundles';
import type { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import type { RefTarget } from '#engine/refs';
import { CCError } from '#startup/cc-log';
import { instanceOf } from '#state/prefab-manage';
import type { ItemPair } from '#state/public-def/items';
import { ItemTipsLabel } from './item-tips-label';
import { TipsLabel } from './tips-label';

/** Tips that come while others still show take the next free line below. */
const LINE = 64;
const LINES = 5;

/** A new text over all views, in their middle or above what it is about. */
export function floatText(layer: Node, prefab: Prefab, text: string, about?: Node): void {
  const taken = layer.children.map(child => child.getComponent(TipsLabel)?.line);
  const node = instantiate(prefab);
  layer.addChild(node);
  const tip = node.getComponent(TipsLabel)!;
  while (taken.includes(tip.line)) tip.line++;
  const lines = tip.line % LINES;
  if (about) {
    const { y, height } = about.worldBox;
    node.y = layer.fromWorld({ x: 0, y: y + height }).y + (lines + 0.5) * LINE;
  } else node.y -= lines * LINE;
  tip.showMsg(text);
}

export function floatItem(layer: Node, prefab: Prefab, item: ItemPair): void {
  const node = instantiate(prefab);
  layer.addChild(node);
  void node.getComponent(ItemTipsLabel)?.showMsg(item);
}

/** Loads a popup of which one shows at a time: a new one takes the place of the last. */
export async function showPopup<T extends Component>(
  layer: Node,
  path: string,
  type: RefTarget<T>,
  fill: (popup: T) => void,
): Promise<void> {
  const prefab = await resources.load('prefab', path);
  if (layer.ending) return;
  if (prefab instanceof Error) {
    CCError('popup:', prefab);
    return;
  }
  const node = instanceOf(prefab);
  layer.child(node.name)?.destroy();
  layer.addChild(node);
  const popup = node.getComponent(type);
  if (popup) fill(popup);
}
