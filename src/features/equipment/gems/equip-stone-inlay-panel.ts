/*
 * Draws the gem side of one chosen equipment part: its sockets, its resonance line and the bonuses
 * for 2 to 5 gems. Opening the panel, choosing a worn piece and a gem change all lead to
 * selectEquip, which redraws from playerData and keeps no copy of the gems. Red points have their
 * own pass, #updateReds, so they can be refreshed without a redraw. Both #showSuits and that pass
 * read the stored part, so it has to be set before they run.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import type { EquipRecord } from '#messages/records/equipment';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite, showRedPoint } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { viewManage } from '#ui/views/view-manage';
import { partOf } from '../equip-data';
import { resonancesOf } from '../part-values';
import { WornParts } from '../strengthening/worn-parts';
import { EquipStoneSlotItem } from './equip-stone-slot-item';
import { attrNameAndValue } from './gem-texts';
import { askForGems } from './offer-gems';

const Action = { compose: 1, attributes: 2 } as const;

/** The sockets of a part around the piece that is worn on it. */
export class EquipStoneInlayPanel extends Component {
  parts = ref(WornParts);
  piece = ref(Medallion);
  sockets = refs(EquipStoneSlotItem);
  resonance = ref(Label);
  /** For 2 to 5 gems. */
  suits = refs(RichText);
  composeButton = ref(Node);
  /** Of the chosen piece; 0 for none. */
  part = 0;

  /**
   * Both handlers are arrow fields, so they keep this panel as `this` however they are called.
   */
  override onLoad(): void {
    overallEventTarget.on('ChangeEquipGemWear', this.#gemsChanged, this);
    watchDots(this, this.#updateReds);
  }

  /**
   * A part without a worn piece selects nothing, so the sockets are not filled from here.
   */
  initView(part = 0): void {
    this.parts.show(equip => this.selectEquip(equip));
    const worn = playerData.equip.getBuyType(part);
    if (worn) this.selectEquip(worn);
  }

  selectEquip(equip: EquipRecord): void {
    const part = partOf(equip);
    this.part = part;
    this.parts.choose(part);
    this.piece.quality = equip.quality ?? 0;
    const look = sysData.sysEquip.getAttrSkinData(equip);
    if (look) void setSprite(this.piece.icon, DRD.icon.equipIcon + look.icon);
    const { equipUpgrades } = playerData;
    const level = equipUpgrades.getUpgradeLvByType(part) ?? 0;
    // The level belongs to the part, not to the piece, and counts as 0 when there is none. The
    // index is the socket number, so the order of `sockets` in the scene decides which gem each
    // one shows.
    for (const [index, socket] of this.sockets.entries()) socket.setData(part, level, index);
    const resonance = equipUpgrades.getResonance(part);
    // The pair of name and value is joined with a plus: a name X with the value 120 reads X+120.
    this.resonance.text = resonance ? `共鸣属性：${attrNameAndValue(resonance).join('+')}` : '';
    this.resonance.node.active = resonance !== undefined;
    this.#showSuits();
    this.#updateReds();
    overallEventTarget.emit('EquipStoneRedChange');
  }

  /**
   * Puts at most one bonus in green. With 3 gems the row for 3 is active and those for 2, 4 and 5
   * stay grey; with 0 or 1 gem all are grey. The labels must stand in the order in which
   * resonancesOf lists its counts.
   */
  #showSuits(): void {
    const inlaid = playerData.equipUpgrades.getEquipedGemNum(this.part);
    const resonances = resonancesOf(this.part, sysData.sysEquip.partTables);
    for (const [index, { count, attr, share }] of resonances.entries()) {
      const [name, value] = attrNameAndValue(attr);
      // The share is a fraction. Rounding also removes floating-point noise: 100 * 0.07 is
      // 7.000000000000001 and shows as 7.
      const percent = (100 * share).toFixed(0);
      const green = (text: string) => `<color=#7AD751>${text}</color>`;
      // Only the bonus of the highest count holds.
      this.suits[index]!.text =
        count === inlaid
          ? `镶嵌${count}件：宝石属性${green(`+${percent}%`)}且${name}${green(`+${value}`)}（${green('已激活')}）`
          : `<color=#A59f87>镶嵌${count}件：宝石属性+${percent}%且${name}+${value}（未激活）</color>`;
    }
  }

  /**
   * Moves the selection to the part whose gem changed, even if another was chosen. Without a worn
   * piece there the panel stays as it is.
   */
  #gemsChanged = (part: number): void => {
    const worn = playerData.equip.getBuyType(part);
    if (worn) this.selectEquip(worn);
  };

  #updateReds = (): void => {
    const { equipUpgrades } = playerData;
    for (const [index, { seat }] of this.sockets.entries()) {
      const { part } = this;
      const isRed =
        equipUpgrades.getEquipGemCanTakeRed(part, index) ||
        equipUpgrades.getEquipGemCanReplaceRed(part, index);
      showRedPoint(seat.node, isRed);
    }
    showRedPoint(this.composeButton, equipUpgrades.getCanComposeStoneRed());
    for (const { node, part, equipdata } of this.parts.cells) {
      // These checks look at a whole part, those above at one socket. A cell without a piece gets
      // no red point, whatever they say.
      const hasGem =
        equipUpgrades.getEquipAllGemCanTakeRed(part) || equipUpgrades.getEquipAllGemCanReplaceRed(part);
      showRedPoint(node, equipdata !== null && hasGem);
    }
  };

  /**
   * The action comes as text from the button, hence the conversion before the strict comparison.
   * Any value other than `attributes` counts as composing, and with no gem in the bag the player
   * is asked to go and get some instead.
   */
  onClickButton(_event: unknown, action: string): void {
    if (Number(action) === Action.attributes) {
      viewManage.shortLoad(DRD.viewObject.equipStoneAttrView, view => {
        void view.show();
        view.initView();
      });
    } else if (playerData.bag.getAllEquipGemList().length === 0) askForGems();
    else viewManage.open(DRD.viewObject.equipStoneCompose);
  }
}
