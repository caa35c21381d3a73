/*
 * Draws gems as tiles that open the gem's tips on a tap. EquipStoneItem finds its table row by
 * type and level, which lets it show gems that are not in the bag, while EquipGemItem starts from
 * a row id. Both remember what they were last given, because the tap handler gets no arguments.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { typeToAniName } from '#ui/widgets/prop-item';
import { QualityFrame } from '#ui/widgets/quality-frame';
import type { GemRow } from '../rows';

/** As the bag lists them. */
export type HeldGem = Pick<GemRow, 'refId' | 'lv' | 'type'>;

function showGemTips(type: number, level: number, showWear: boolean): void {
  viewManage.open(DRD.viewObject.equipStoneTipsView, view => view.setData(type, level, showWear));
}

/** A gem with its level and its count. */
export class EquipStoneItem extends Component {
  icon = ref(Sprite);
  bg = ref(Sprite);
  lv = ref(Label);
  num = ref(Label);
  wear = ref(Node);
  /** Around special gems. */
  frame = ref(QualityFrame);
  #type = 0;
  #level = 0;
  #isWorn = false;

  setData(type: number, level: number, count: number, showWear = false): void {
    this.#type = type;
    this.#level = level;
    this.#isWorn = showWear;
    const { sysEquip, sysItem } = sysData;
    const gem = sysEquip.getGemCfgByTypeAndLv(type, level);
    if (!gem) return;
    this.wear.active = showWear;
    this.lv.text = `Lv.${level}`;
    // A count of 1 or 0 shows no number.
    this.num.node.active = count > 1;
    this.num.text = changeNumToK(count, 1);
    void setSprite(this.icon, DRD.icon.itemPath + gem.icon);
    const plate = sysEquip.fingColorId(gem.quality)?.bottom;
    if (plate) void setSprite(this.bg, DRD.icon.equipQuality + plate);
    // The mark is text in the table, so it is compared with '1'. A plain gem, or a quality without
    // an animation name, gives undefined, and the frame is switched off in case the tile showed a
    // special gem before.
    const light = sysItem.getItemCfg(gem.refId)?.Special === '1' ? typeToAniName[gem.quality] : undefined;
    this.frame.node.active = light !== undefined;
    if (light) this.frame.play(light);
  }

  /**
   * The count is read from the bag at this moment, and the gem is treated as not worn.
   */
  initData({ refId, type, lv }: HeldGem): void {
    this.setData(type, lv, playerData.bag.getAmount(refId));
  }

  onClickItem(): void {
    showGemTips(this.#type, this.#level, this.#isWorn);
  }
}

/** The same in small, for lists of what somebody wears. */
export class EquipGemItem extends Component {
  icon = ref(Sprite);
  lv = ref(Label);
  #gem: GemRow | undefined;

  setData(itemId: number, _type: number): void {
    // Stored even when no row is found, so a tap on an unknown gem does nothing instead of opening
    // the tips of the previous one.
    this.#gem = sysData.sysEquip.getGemCfgById(itemId);
    if (!this.#gem) return;
    void setSprite(this.icon, DRD.icon.itemPath + this.#gem.icon);
    this.lv.text = `Lv.${this.#gem.lv}`;
  }

  onClickItem(): void {
    if (this.#gem) showGemTips(this.#gem.type, this.#gem.lv, false);
  }
}
