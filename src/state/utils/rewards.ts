import { application } from '#engine/application';
import { resources } from '#engine/bundles';
import type { Component } from '#engine/component';
import { game } from '#engine/game';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { componentName } from '#engine/registry';
import { Sprite } from '#engine/ui/sprite';
import type { ItemChange } from '#messages/records/item-change';
import { CCError } from '#startup/cc-log';
import { DRD } from '../drd';
import { ports } from '../ports';
import { instanceOf } from '../prefab-manage';
import { ItemIdStatic, ItemType } from '../public-def/items';
import { sysData } from '../sys-data';
import type { ItemWayRow } from '../tables/sys-item';
import { setLayer, setSprite } from './sprites';

/** An item and how many, as cells and lists show it. */
export interface DisplayItem {
  itemId: number;
  amount: number;
}

const TOP = 'Canvas/layer0/homeView/safe_area_full/top';

/** The counters of the home screen to which these items fly. */
const counters = new Map<number, string>([
  [ItemIdStatic.ItemIdCoin, `${TOP}/quantity_item-money/icon`],
  [ItemIdStatic.ItemIdGold, `${TOP}/quantity_item_gy/icon`],
  [ItemIdStatic.ItemIdExp, `${TOP}/icon/toxiang/head_icon`],
]);

/** Null without the home screen, and for what has no counter. */
export const counterOf = (itemId: number): Node | null => game.scene.find(counters.get(itemId) ?? '');

/**
 * Shows what was won, once it has been stored. Money and experience fly to their counters unless `isListed`; wings are
 * pieces of their own and never summed up.
 */
export function dropItems(entries: readonly ItemChange[] | undefined, source: Node, isListed = false): void {
  if (!entries) return;
  const listed: ItemChange[] = [];
  const first = new Map<number | undefined, ItemChange>();
  for (const entry of entries) {
    const { itemId = 0 } = entry;
    if (sysData.sysItem.getItemCfg(itemId)?.type === ItemType.ItemTypeWing) {
      listed.push(entry);
      continue;
    }
    const known = first.get(itemId);
    if (known) {
      join(known, entry);
      continue;
    }
    const sum = { ...entry };
    first.set(itemId, sum);
    if (!isListed && counters.has(itemId)) dropGold(itemId, source);
    else listed.push(sum);
  }
  showCommonReward(listed);
}

function join(sum: ItemChange, entry: ItemChange): void {
  sum.amount = (sum.amount ?? 0) + (entry.amount ?? 0);
  if (entry.newAmount !== undefined) sum.newAmount = Math.max(sum.newAmount ?? 0, entry.newAmount);
  if (entry.newAmountEx !== undefined) sum.newAmountEx = Math.max(sum.newAmountEx ?? 0, entry.newAmountEx);
}

/** Lets some icons of the item jump up and fly to its counter; without the home screen there is none. */
export function dropGold(itemId: number, source: Node): void {
  const layer = game.scene.find('Canvas/layer1');
  const counter = counterOf(itemId);
  const icon = sysData.sysItem.getItemCfg(itemId)?.icon;
  if (source.ending || !layer || !counter || !icon) return;
  const { x, y } = layer.fromWorld(source.worldPosition);
  const goal = layer.fromWorld(counter.worldPosition);
  const around = (middle: number) => middle + application.random() * 100 - 50;
  const count = 5 + Math.floor(application.random() * 4);
  for (let i = 0; i < count; i++) {
    const node = new Node('goldFly');
    node.setScale(0.7);
    node.setPosition(around(x), around(y));
    void setSprite(node.addComponent(Sprite, { fitsFrame: true }), DRD.icon.itemPath + icon);
    setLayer(node, layer);
    layer.addChild(node);
    tween(node)
      .by(0.2, { y: 100 }, 'quadOut')
      .by(0.2, { y: -100 }, 'quadIn')
      .by(0.2, { y: 50 }, 'quadOut')
      .by(0.2, { y: -50 }, 'quadIn')
      .to(0.6, { x: goal.x, y: goal.y }, 'quadIn')
      .call(() => node.destroy())
      .start();
  }
}

/** Shows only; the bag has stored them before. `line` stands under them. */
export function showCommonReward(entries: readonly ItemChange[], title = '', line = ''): void {
  if (entries.length === 0) return;
  ports.viewManage.open(DRD.viewObject.rewardView, view => {
    view.setData(entries, true, title);
    if (line) view.setDesc(line);
  });
}

/** Where the item comes from or, without `isWay`, where it is spent. Places that are still to be made are left out. */
export function placesFor(itemId: number, isWay = true): ItemWayRow[] {
  const places = sysData.sysItem.getItemSourceList(itemId, isWay) ?? [];
  return places.filter(
    ({ openId, param1 = [] }) => param1.length > 0 || sysData.sysFuncOpen.hasScreen(openId),
  );
}

/** Lists those places. Going to one closes all open views unless `closesAll` is false. */
export function showPropSourceView(itemId: number, closesAll = true, isWay = true): void {
  const sources = placesFor(itemId, isWay);
  if (sources.length === 0) {
    if (isWay) ports.viewManage.showTips('暂无获取途径');
    return;
  }
  const path = `view/home/common/common_Access_methods${sources.length < 3 ? '_small' : ''}` as const;
  ports.viewManage.shortLoad(path, view => {
    view.setData(itemId, sources, isWay ? '获取途径' : '前往');
    view.show();
    if (closesAll) view.closeCallback = () => ports.viewManage.closeAllView();
  });
}

/** Of the pairs of a table's reward field. */
export function getItemDataByRewardConfig(rewards: readonly (readonly number[])[]): DisplayItem[] {
  return rewards.map(([itemId = 0, amount = 0]) => ({ itemId, amount }));
}

/** One entry for each item, in the order in which the items first come. */
export function unionSameItem<T extends Partial<DisplayItem>>(items: readonly T[]): T[] {
  const union = new Map<number | undefined, T>();
  for (const item of items) {
    const known = union.get(item.itemId);
    if (known) known.amount = (known.amount ?? 0) + (item.amount ?? 0);
    else union.set(item.itemId, { ...item });
  }
  return [...union.values()];
}

/** The same by other names. */
export const mergeCommonItem = unionSameItem;
export const unionSameCommonItem = unionSameItem;

const HOLY_ITEM = 'holy_item';

/** Hands over the node's cell for holy equipment, which it gets once. */
export async function addHolyEquipItem(
  node: Node | null | undefined,
  callback: (item: Component) => void,
): Promise<void> {
  if (!node || node.ending) return;
  if (!node.child(HOLY_ITEM)) {
    const prefab = await resources.load('prefab', 'view/home/divineattire/holy_item/holy_equip_item');
    if (prefab instanceof Error) {
      CCError(prefab.message);
      return;
    }
    // Another call may have been faster.
    if (!node.ending && !node.child(HOLY_ITEM)) {
      const cell = instanceOf(prefab);
      cell.name = HOLY_ITEM;
      cell.setPosition(0, 0, 0);
      cell.setScale(1);
      node.addChild(cell);
    }
  }
  const item = node.child(HOLY_ITEM)?.components.find(each => componentName(each) === 'HolyEquipItem');
  if (item) callback(item);
}
