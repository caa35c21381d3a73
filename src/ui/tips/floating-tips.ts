import { resources } from '#engine/bundles';
import type { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import type { RefTarget } from '#engine/refs';
import { CCError } from '#startup/cc-log';
import { instanceOf } from '#state/prefab-manage';
import { ItemTipsLabel } from './item-tips-label';
import { TipsLabel } from './tips-label';

/** Tips that come while others still show begin below them. */
const ROW = 64;
const ROWS = 5;

/** A new text over all views. */
export function floatText(layer: Node, prefab: Prefab, text: string): void {
  const node = instantiate(prefab);
  const others = layer.children.filter(child => child.getComponent(TipsLabel)).length;
  node.y -= (others % ROWS) * ROW;
  layer.addChild(node);
  node.getComponent(TipsLabel)?.showMsg(text);
}

export function floatItem(
  layer: Node,
  prefab: Prefab,
  item: readonly [itemId: number, amount: number],
): void {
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
