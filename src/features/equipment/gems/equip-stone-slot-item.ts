/*
 * Draws a socket as filled, free or locked and answers taps on it. setData derives the state from
 * the level of the part and the gem id in playerData. The tap handler does not work it out again
 * but reads seat.locked, so the data must be set before a tap means anything.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { viewManage } from '#ui/views/view-manage';
import { attrNameAndValue, openTips } from './gem-texts';
import { offerGems } from './offer-gems';

const outlined = (text: string) => `<outline color=#000000 width=1>${text}</outline>`;

/** A socket for a gem. */
export class EquipStoneSlotItem extends Component {
  seat = ref(Medallion);
  /** A gem can be put in. */
  add = ref(Node);
  attr = ref(RichText);
  /** Until when it is locked. */
  closed = ref(RichText);
  #part = 0;
  #socket = 0;

  setData(part: number, level: number, socket: number): void {
    this.#part = part;
    this.#socket = socket;
    const { sysEquip } = sysData;
    const { seat } = this;
    // A socket opens at its threshold: with 8 in the table it is closed at level 7 and open at 8.
    // A socket without an entry gets infinity and stays closed.
    const isOpen = level >= (sysEquip.equipboxdata.hole[socket] ?? Number.POSITIVE_INFINITY);
    const inlaid = playerData.equipUpgrades.getEquipedGemId(part, socket);
    const gem = sysEquip.getGemCfgById(inlaid);
    seat.icon.node.active = gem !== undefined;
    seat.quality = gem?.quality ?? 0;
    seat.label.text = gem ? `Lv.${gem.lv}` : '';
    // An inlaid id without a table row also locks the seat, even at a sufficient level, so the
    // socket is not offered as free.
    seat.locked = !gem && (!isOpen || inlaid > 0);
    this.add.active = isOpen && inlaid === 0;
    this.attr.text = '';
    this.closed.text = '';
    if (gem) {
      void setSprite(seat.icon, DRD.icon.itemPath + gem.icon);
      // A part that has lost levels can have gems that do not count.
      seat.icon.grey = !isOpen;
      const [name, value] = attrNameAndValue(gem.attr);
      this.attr.text = outlined(`${name}<color=#7ad751>+${value}</color>`);
    } else if (seat.locked && inlaid === 0) {
      // Only a closed socket with nothing in it names its condition; one locked by an unknown id
      // shows no text.
      this.closed.text = outlined(`<color=#D49748>${openTips[socket] ?? ''}</color>`);
    }
  }

  /**
   * A gem in a closed socket does not lock the seat, so the player can still open the choice and
   * take the gem out.
   */
  onClickSocket(): void {
    if (this.seat.locked) viewManage.showTips(`装备${openTips[this.#socket] ?? ''}`);
    else offerGems(this.#part, this.#socket);
  }
}
