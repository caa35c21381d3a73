import { placeUnder } from '#battle/effects/placing';
import type { FF } from '#battle/field/ff';
import { application } from '#engine/application';
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2, Vec3 } from '#engine/vec3';
import { drawPiece } from '#features/equipment/piece-picture';
import type { Equip } from '#messages/records/equipment';
import type { ItemChange } from '#messages/records/item-change';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { qualities } from '#ui/theme';
import { setItemIcon } from '#ui/widgets/item-icon';

/** At most so many entries, pieces of each where there are several, and pieces in all. */
const MOST_ENTRIES = 5;
const MOST_OF_EACH = 5;
const MOST_PIECES = 20;

/** Leaps along x in shares of a random way, and up: out of the monster, then two that get lower. */
const leaps = [
  { way: 1, height: 450, seconds: 0.2 },
  { way: 0.1, height: 100, seconds: 0.1 },
  { way: 0.1, height: 50, seconds: 0.05 },
];

const FLIGHT = 0.3;

/** What falls out of a monster, and where on the screen it then flies. */
export type DropEntry = ({ item: ItemChange; isEquip?: false } | { item: Equip; isEquip: true }) & {
  itemFlyPos?: Vec2;
  /** A piece that was sold turns into this, which flies to `flyWPos`. */
  decomp?: boolean;
  decompItems?: readonly ItemChange[];
  flyWPos?: Vec2;
};

const { ItemTypeHolyEquip, ItemTypeWing } = ItemType;
/** Pieces that are worn: they lie there large and with their names. */
const noScaleItemType: readonly number[] = [ItemTypeHolyEquip, ItemTypeWing, 33];
const LARGE = 2;

/** A piece on the ground; it shines in the colour of its quality. */
export class DropItem extends Component {
  light = ref(Sprite);
  plate = ref(Sprite);
  icon = ref(Sprite);
  itemName = ref(Label);

  show(entry: DropEntry): void {
    if (!entry.isEquip) {
      this.showItem(entry.item.itemId ?? 0);
      return;
    }
    this.plate.node.active = true;
    drawPiece(entry.item, this.icon, this.plate);
    this.#shine(entry.decomp ? 0 : (entry.item.quality ?? 0));
    this.itemName.text = '';
  }

  showItem(itemId: number): void {
    const { name = '', quality = 0, type = 0 } = sysData.sysItem.getItemCfg(itemId) ?? {};
    const isLarge = noScaleItemType.includes(type);
    this.plate.node.active = false;
    setItemIcon(this.icon, itemId);
    this.icon.node.setScale(isLarge ? LARGE : 1);
    this.#shine(quality);
    this.itemName.text = isLarge ? name : '';
  }

  #shine(quality: number): void {
    const look = qualities[quality - 1];
    this.light.node.active = !!look;
    if (!look) return;
    this.light.color = look.light;
    this.itemName.color = look.light;
  }
}

/** Throws a piece out of the place of a fallen monster. It lies for `delay` seconds and flies away. */
function drop(
  entry: DropEntry,
  from: Vec3,
  field: FF,
  prefab: Prefab,
  start: number,
  delay: number,
): Promise<void> {
  const { itemNode, mapCamera } = field;
  if (!itemNode || !field.valid) return Promise.resolve();
  const node = instantiate(prefab);
  const piece = node.getComponent(DropItem);
  piece?.show(entry);
  placeUnder(itemNode, node);
  node.position = mapCamera.worldToNode(from, itemNode);
  const way = Math.floor(application.random() * 270) - 180;
  const flight = tween(node).delay(start);
  for (const { way: share, height, seconds } of leaps) {
    flight
      .by(seconds, { x: way * share, y: height }, 'quadOut')
      .by(seconds, { x: way * share, y: -height }, 'quadIn');
  }
  return new Promise(done => {
    const leave = () => {
      const { decomp, decompItems = [], flyWPos, itemFlyPos } = entry;
      if (decomp) piece?.showItem(decompItems[0]?.itemId ?? ItemIdStatic.ItemIdCoin);
      flyTo(node, decomp ? flyWPos : itemFlyPos, field, done);
    };
    flight.delay(delay).call(leave).start();
  });
}

/** `goal` is a place on the screen. */
function flyTo(node: Node, goal: Vec2 | undefined, { mapCamera }: FF, done: () => void): void {
  const end = () => {
    node.destroy();
    done();
  };
  const parent = node.parent;
  if (!goal || !parent) {
    end();
    return;
  }
  const { x, y } = parent.fromWorld(mapCamera.screenToWorld(goal));
  tween(node).to(FLIGHT, { x, y, scale: 0.6 }, 'quadIn').call(end).start();
}

/** Resolves when all pieces have flown. */
export async function dropItems(
  entries: readonly DropEntry[],
  from: Vec3,
  field: FF,
  prefab: Prefab,
  delay = 1,
): Promise<void> {
  const each = entries.length === 1 ? MOST_PIECES : MOST_OF_EACH;
  const pieces = entries.slice(0, MOST_ENTRIES).flatMap(entry => {
    const amount = entry.isEquip ? 1 : (entry.item.amount ?? 0);
    return Array.from({ length: Math.min(amount, each) }, () => entry);
  });
  await Promise.all(pieces.slice(0, MOST_PIECES).map(entry => drop(entry, from, field, prefab, 0, delay)));
}

export async function dropEquips(
  entries: readonly DropEntry[],
  from: Vec3,
  field: FF,
  prefab: Prefab,
): Promise<void> {
  const pieces = entries.slice(0, MOST_ENTRIES);
  await Promise.all(pieces.map((entry, i) => drop(entry, from, field, prefab, i * 0.01, 1)));
}
