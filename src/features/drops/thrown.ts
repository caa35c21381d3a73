import { placeUnder } from '#battle/effects/placing';
import type { FF } from '#battle/field/ff';
import { application } from '#engine/application';
import { tween } from '#engine/motion/tween';
import { instantiate, type Prefab } from '#engine/prefab';
import type { Vec2, Vec3 } from '#engine/vec3';
import type { EquipRecord } from '#messages/records/equipment';
import type { ItemChange } from '#messages/records/item-change';
import { WildBossDropItem } from './wild-boss-drop-item';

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

/** What falls out of a monster, and where on the screen it then flies. */
export type DropEntry = ({ item: ItemChange; isEquip?: false } | { item: EquipRecord; isEquip: true }) & {
  itemFlyPos?: Vec2;
  /** A piece that was sold bursts into these, which fly to `flyWPos` by their items. */
  decomp?: boolean;
  decompItems?: readonly ItemChange[];
  flyWPos?: ReadonlyMap<number, Vec2>;
};

/** Throws a piece out of the place of a fallen monster. It lies for `delay` seconds and goes where it belongs. */
async function drop(
  entry: DropEntry,
  from: Vec3,
  field: FF,
  prefab: Prefab,
  start: number,
  delay: number,
): Promise<void> {
  const { itemNode, mapCamera } = field;
  if (!itemNode || !field.valid) return;
  const node = instantiate(prefab);
  const piece = node.getComponent(WildBossDropItem)!;
  if (entry.isEquip) piece.initEquip4CopyBreak(entry);
  else piece.initItem(entry, 0);
  placeUnder(itemNode, node);
  if (!entry.decomp) piece.initEffect1();
  node.position = mapCamera.worldToNode(from, itemNode);
  const way = Math.floor(application.random() * 270) - 180;
  const flight = tween(node).delay(start);
  for (const { way: share, height, seconds } of leaps) {
    // Items shoot out of the monster; equipment is heavier.
    const ease = share === 1 && !entry.isEquip ? 'quad' : 'sine';
    flight
      .by(seconds, { x: way * share, y: height }, `${ease}Out`)
      .by(seconds, { x: way * share, y: -height }, `${ease}In`);
  }
  await new Promise<void>(done => flight.delay(delay).call(done).start());
  if (node.ending) return;
  const { decomp, decompItems = [], flyWPos, itemFlyPos } = entry;
  // Goals are places on the screen, under which the field moves on.
  const onField = (goal: Vec2 | undefined) => goal && mapCamera.screenToWorld(goal);
  if (decomp) await piece.showDecompEffect(decompItems, itemId => onField(flyWPos?.get(itemId)));
  else if (itemFlyPos) await piece.flyDropItem(onField(itemFlyPos)!);
  node.destroy();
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
