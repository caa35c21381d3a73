import type { FF } from '#battle/field/ff';
import type { Prefab } from '#engine/prefab';
import type { Vec2, Vec3 } from '#engine/vec3';
import { type DropEntry, dropEquips, dropItems } from '#features/drops/thrown';
import type { EquipRecord } from '#messages/records/equipment';
import type { ItemChange } from '#messages/records/item-change';
import { playerData } from '#state/player-data';
import type { FightDriver } from './fight-driver';

/** Kinds of rewards that are seen flying. */
const MOST_SEEN = 3;
/** Design units above the hero's feet. */
const ABOVE = 150;

/** What a fight has brought, as replies tell it. */
export interface Rewards {
  rewards?: ItemChange[];
  equips?: EquipRecord[];
  sellRewards?: ItemChange[];
}

interface SpoilsDriver extends FightDriver {
  readonly dropItemPrefab: Prefab;
  /** Where on the screen items land; all others fly to the hero. */
  readonly flyWPos: ReadonlyMap<number, Vec3>;
}

/** Where on the screen rewards fly to him. */
export function aboveHero({ mapCamera, main }: FF): Vec2 {
  const { x, y } = mapCamera.worldToScreen(main?.node.worldPosition ?? { x: 0, y: 0, z: 0 });
  return { x, y: y + ABOVE };
}

/** What monsters leave behind. */
export class Spoils {
  constructor(readonly driver: SpoilsDriver) {}

  take({ rewards = [], equips = [], sellRewards = [] }: Rewards, from: Vec3): void {
    void playerData.bag.resultData(rewards, true);
    playerData.equip.drawEquip(equips);
    if (!playerData.isEffect) return;
    this.dropItems(rewards, from);
    this.dropEquips(equips, sellRewards, from);
  }

  dropItems(rewards: readonly ItemChange[], from: Vec3): void {
    const { dropItemPrefab, ff, flyWPos } = this.driver;
    const seen = rewards.filter(({ amount = 0 }) => amount > 0).slice(0, MOST_SEEN);
    const entries = seen.map((item): DropEntry => {
      return { item, itemFlyPos: flyWPos.get(item.itemId ?? 0) ?? aboveHero(ff) };
    });
    void dropItems(entries, from, ff, dropItemPrefab);
  }

  /** Those without an id were sold. */
  dropEquips(equips: readonly EquipRecord[], decompItems: readonly ItemChange[], from: Vec3): void {
    const { dropItemPrefab, ff, flyWPos } = this.driver;
    const entries = equips.map((item): DropEntry => {
      const common = { item, isEquip: true as const, itemFlyPos: aboveHero(ff) };
      return item.id ? common : { ...common, decomp: true, decompItems, flyWPos };
    });
    void dropEquips(entries, from, ff, dropItemPrefab);
  }
}
