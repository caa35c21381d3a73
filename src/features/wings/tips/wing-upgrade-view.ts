/*
 * Shows a piece at its level and at the next one, with the material that this takes, and has the
 * server strengthen it. `setData` draws a piece and keeps only its key; from then on each refresh,
 * cost and request looks the piece up in `playerData.wingData` by that key. A button sends the
 * amount that `#costs` finds, and the reply goes to the bag and the wing data before the view
 * draws itself again.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import type { AttrPair } from '#features/equipment/rows';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, revealNum, showPropSourceView } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { qualities } from '#ui/theme';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { setItemIcon } from '#ui/widgets/item-icon';
import { WingAttrItem } from '../cells/attr-items';
import { CellPlace, WingEquipItem } from '../cells/wing-equip-item';
import { subsOf, type WingRecord } from '../values';

/** Strengthens a piece by one level, or as far as the material goes. */
export class WingUpgradeView extends HalfFullScreenView {
  wingItem = ref(WingEquipItem);
  sName = ref(Label);
  qualityName = ref(Label);
  curLv = ref(Label);
  nextLv = ref(Label);
  mainAttr = ref(Label);
  mainVal = ref(Label);
  nextVal = ref(Label);
  /** Between a value and what it will be. */
  arrows = refs(Node);
  subContent = ref(RowList);
  /** What the next level takes, and all levels that the material is enough for. */
  icon1 = ref(Sprite);
  own1 = ref(RichText);
  icon2 = ref(Sprite);
  own2 = ref(RichText);
  fullTips = ref(Node);
  upNode = ref(Node);
  /**
   * Key of the shown piece, 0 until `setData` has run; a refresh before that finds no piece and
   * draws nothing.
   */
  #id = 0;
  #send = oneAtATime((amount: number) => this.#upgrade(amount));

  override onLoad(): void {
    for (const event of ['WingEquipBagUpdate', 'BagItemChange'] as const)
      overallEventTarget.on(event, this.#refresh, this);
  }

  #refresh = (): void => {
    const piece = this.#piece;
    if (piece) this.setData(piece);
  };

  setData(piece: WingRecord): void {
    const { sysWing, sysEquip } = sysData;
    const row = sysWing.getWingEquipCfg(piece.equip_id);
    const main = sysWing.getMainAttrByLibId(piece.main_id);
    // Comes before any change, so a piece without table rows leaves the former one on the screen,
    // key included.
    if (!row || !main) return;
    // Set before `#showCosts`, which finds the piece by this key.
    this.#id = piece.id;
    this.wingItem.setData(piece, CellPlace.tips);
    this.sName.text = row.name;
    // Qualities count from 1 and the colours from 0, so quality 3 takes `qualities[2]`; one beyond
    // the list takes the first.
    this.sName.outlineColor = (qualities[row.quality - 1] ?? qualities[0]).text;
    this.qualityName.text = sysWing.getWingQualityColorName(row.quality);
    const isFull = piece.level >= row.levelLimit;
    this.fullTips.active = isFull;
    for (const node of [this.upNode, ...this.arrows]) node.active = !isFull;
    this.curLv.text = `${piece.level}级`;
    this.nextLv.text = isFull ? '' : `${piece.level + 1}级`;
    this.mainAttr.text = sysEquip.attrName(main.attr);
    this.mainVal.text = revealNum(main.attr, piece.main_val);
    const next = sysWing.mainValueAt(piece.main_id, piece.level + 1);
    this.nextVal.text = isFull ? '' : revealNum(main.attr, next);
    this.subContent.showRows(subsOf(piece, sysWing), WingAttrItem, (line, [id, value]) =>
      line.updateUI([id, value] satisfies AttrPair),
    );
    this.#showCosts();
  }

  get #piece(): WingRecord | undefined {
    return playerData.wingData.getWingEquipByUniqueId(this.#id);
  }

  /** Material for the next level, and for all that can be reached. */
  get #costs(): [next: number, all: number] {
    // Table costs are totals up to a level, so a step costs the difference. If level 5 has taken
    // 100, level 6 takes 130 and level 7 takes 165, then with 70 held the sum of 170 reaches level
    // 7, and the pair is 30 and 65. With 10 held no further level is reached, and `Math.max` lifts
    // the second number from 0 to 30, so that both buttons ask for at least one level.
    const piece = this.#piece;
    const { sysWing } = sysData;
    const row = piece && sysWing.getWingEquipCfg(piece.equip_id);
    if (!row) return [0, 0];
    const costTo = (level: number) => sysWing.getCostNumByUpLevel(level, row.quality);
    const spent = costTo(piece.level);
    const held = playerData.bag.getAmount(sysWing.wingParameter.wingStrPop);
    const { level } = sysWing.getWingUpLevelByCost(row.id, spent + held, row.quality);
    const next = costTo(piece.level + 1) - spent;
    return [next, Math.max(next, costTo(level) - spent)];
  }

  #showCosts(): void {
    const { wingStrPop } = sysData.sysWing.wingParameter;
    const held = playerData.bag.getAmount(wingStrPop);
    const texts = this.#costs.map(cost => {
      const color = held >= cost ? '#2f9e44' : '#dc3d33';
      return `<b><color=${color}>${changeNumToK(held, 0)}</color>/${cost}</b>`;
    });
    for (const icon of [this.icon1, this.icon2]) setItemIcon(icon, wingStrPop);
    [this.own1.text = '', this.own2.text = ''] = texts;
  }

  async onClickUpgrade(): Promise<void> {
    await this.#send(this.#costs[0]);
  }

  async onClickOneKey(): Promise<void> {
    await this.#send(this.#costs[1]);
  }

  async #upgrade(itemNum: number): Promise<void> {
    const piece = this.#piece;
    const { wingStrPop } = sysData.sysWing.wingParameter;
    if (!piece) return;
    if (playerData.bag.getAmount(wingStrPop) < itemNum) {
      showPropSourceView(wingStrPop);
      return;
    }
    const body = { primaryKey: piece.id, itemNum };
    const reply = await gameApi.askOnce(GameRoute.connector_wingHandler_onWingUpgrade, body);
    if (!reply) return;
    void audioManage.playOneShot('sound/sound_12');
    void playerData.bag.resultData(reply.costList);
    const position = sysData.sysWing.getPosTypeById(piece.equip_id);
    // By the key of the piece that was sent, as the view may show another one by now.
    playerData.wingData.changeLevel(piece.id, position, reply.level ?? 0, reply.mainVal ?? 0);
    // `changeLevel` emits `WingEquipUpgrade`, which `onLoad` does not listen for, so the view
    // redraws itself here, unless it is no longer valid after the wait.
    if (this.valid) this.#refresh();
  }
}
