import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import { drawPiece } from '#features/equipment/piece-picture';
import type { EquipRecord } from '#messages/records/equipment';
import type { ItemChange } from '#messages/records/item-change';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { setLayer, setSprite } from '#state/utils';
import { nameForPlayer } from '#ui/common/items/item-texts';
import { setItemIcon } from '#ui/widgets/item-icon';
import { LabelColor } from '#ui/widgets/quality-texts';
import { type CounterOf, scatter } from './drop-item';

/** The light of drops, by the qualities of equipment; it is white, and takes the colour of the quality. */
export class WildBossDrop {
  static async loadDropEffect(path: string): Promise<Node | null> {
    const prefab = await resources.load('prefab', path);
    return prefab instanceof Error ? null : instanceOf(prefab);
  }
}

const BURST = 'FX_diaoluo';

const FLIGHT = 0.3;
/** Seconds: from the burst to its piles, and until these have arrived. */
const BURSTING = 0.1;
const PILES = 1.3;

/** Equipment up to this quality falls without any light where nothing else is said. */
const ORDINARY = 6;
/** From here on light can be put out. */
const BRIGHT = 4;

const { ItemTypeHolyEquip, ItemTypeWing } = ItemType;
/** Pieces that are worn: they lie there large and with their names. */
const noScaleItemType: readonly number[] = [ItemTypeHolyEquip, ItemTypeWing, 33];
const LARGE = 1.6;
/** Where a name stands below a large cell. */
const BELOW = -70;

/** Something on the ground that a fight has left; it shines in the colour of its quality. */
export class WildBossDropItem extends Component {
  /** Holds its light. */
  qualityBg = ref(Node);
  /** The cell in which it lies. */
  plate = ref(Sprite);
  icon = ref(Sprite);
  itemName = ref(Label);
  nameColor = ref(LabelColor);
  /** A pile into which it falls apart. */
  dropItem = ref(Prefab);
  /** It shines from this quality on. */
  showEffQuality = 0;
  #quality = 0;

  /** An item that lies still; of qualities in `Special` with their light. */
  initData({ itemId = 0 }: ItemChange, drops?: { Special: readonly number[] }): void {
    const item = sysData.sysItem.getItemCfg(itemId);
    this.plate.node.active = false;
    setItemIcon(this.icon, itemId);
    this.icon.node.setScale(noScaleItemType.includes(item?.type ?? 0) ? LARGE : 1);
    this.#name(item ? nameForPlayer(item) : '', item?.quality ?? 0);
    if (drops?.Special.includes(this.#quality)) void this.#shine();
  }

  initEquip(equip: EquipRecord, above = ORDINARY): void {
    this.initEquip4CopyBreak({ item: equip });
    if (this.#quality > above) void this.#shine();
  }

  initItem({ item }: { item: ItemChange }, from = ORDINARY): void {
    const { itemId = 0 } = item;
    const { name = '', quality = 0, type = 0 } = sysData.sysItem.getItemCfg(itemId) ?? {};
    const isLarge = noScaleItemType.includes(type);
    this.showEffQuality = from;
    const frame = sysData.sysEquip.fingColorId(quality)?.bottom;
    if (frame) void setSprite(this.plate, DRD.icon.equipQuality + frame);
    setItemIcon(this.icon, itemId);
    for (const { node } of [this.plate, this.icon]) node.setScale(isLarge ? LARGE : 1);
    this.nameColor.node.y = BELOW;
    this.#name(isLarge ? name : '', quality);
  }

  initEquip4CopyBreak({ item }: { item: EquipRecord }): void {
    this.plate.node.active = true;
    drawPiece(item, this.icon, this.plate);
    this.#name(sysData.sysEquip.getAttrSkinData(item)?.name ?? '', item.quality ?? 0);
  }

  #name(text: string, quality: number): void {
    this.#quality = quality;
    this.itemName.text = text;
    this.nameColor.setColor(playerData.equip.getDropColor(quality));
  }

  /** Lights it up, if it is precious enough. */
  initEffect1(): void {
    if (this.#quality >= this.showEffQuality) void this.#shine();
  }

  async #shine(): Promise<void> {
    const row = sysData.sysEquip.fingColorId(this.#quality);
    const effect = row && (await WildBossDrop.loadDropEffect(DRD.effect.dropItemPath + row.drop));
    if (!effect) return;
    if (this.node.ending) {
      effect.destroy();
      return;
    }
    const color = row.dark.split(',')[0]!;
    for (const sprite of effect.getComponentsInChildren(Sprite)) sprite.color = color;
    setLayer(effect, this.qualityBg);
    this.qualityBg.addChild(effect);
  }

  /** Bright drops stop shining. */
  setItemDropState(): void {
    if (this.#quality >= BRIGHT) this.qualityBg.active = false;
  }

  // The end

  /** Resolves when it is there. */
  flyDropItem(goal: Readonly<Vec2>): Promise<void> {
    const { node } = this;
    const { x, y } = node.parent!.fromWorld(goal);
    return new Promise(done => {
      const arrive = () => {
        node.active = false;
        done();
      };
      tween(node).to(FLIGHT, { x, y, scale: 0.6 }, 'quadIn').call(arrive).start();
    });
  }

  /** It bursts into money and experience. Resolves when these are there. */
  async showDecompEffect(items: readonly ItemChange[], counterOf: CounterOf): Promise<void> {
    const effect = await WildBossDrop.loadDropEffect(DRD.effect.dropItemPath + BURST);
    if (this.node.ending) {
      effect?.destroy();
      return;
    }
    for (const { node } of [this.plate, this.icon, this.itemName]) node.active = false;
    this.qualityBg.active = false;
    if (effect) {
      setLayer(effect, this.node);
      this.node.addChild(effect);
    }
    return new Promise(done => {
      this.scheduleOnce(() => {
        effect?.destroy();
        this.playDropItem(items, counterOf);
        this.scheduleOnce(done, PILES);
      }, BURSTING);
    });
  }

  playDropItem(items: readonly ItemChange[], counterOf: CounterOf): void {
    scatter(items, this.node, this.dropItem, counterOf);
  }
}
