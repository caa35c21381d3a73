/*
 * Draws one holy equipment position: the piece worn there with its quality, refine level and a
 * text, or a dimmed sign while it is empty. setData reads the player's own state, setOtherData
 * takes the piece and levels from the caller, and setMaterData builds on setData; all of them end
 * in #show. That stores position and piece, which onClickSeat later hands to the two callbacks.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { Master } from '../sys-holy-equip';
import { type HolyEquipRecord, scoreOfPiece } from '../values';

const DIM = 90;

/** One of the six positions with what is worn there. */
export class HolyEquipPutOnItem extends Component {
  seat = ref(Medallion);
  refineLv = ref(Label);
  /** Its ground. */
  refineTag = ref(Node);
  /** Signs of the positions, shown while they are empty. */
  signs = refs(SpriteFrame);
  position = 0;
  selectCallBack: ((position: number) => void) | null = null;
  clickTipsCallBack: ((piece: HolyEquipRecord, position: number) => void) | null = null;
  #piece: HolyEquipRecord | undefined;

  setData(position: number): void {
    const { holyEquipData } = playerData;
    const level = holyEquipData.getHolyStrengthLvByPos(position);
    this.#show(position, holyEquipData.wornAt(position), level > 0 ? String(level) : '');
  }

  /** `effect` is what counts of the level. */
  setOtherData(position: number, piece: HolyEquipRecord | undefined, level = 0, effect = level): void {
    this.#show(position, piece, effect > 0 ? String(effect) : '');
  }

  /** What the position contributes to a `Master`. */
  setMaterData(position: number, kind: number): void {
    // Has to run first: it sets #piece, from which the score is reckoned, and writes the level
    // that the score then replaces. For other kinds the level stays.
    this.setData(position);
    const piece = this.#piece;
    if (kind === Master.score) {
      const score = piece ? scoreOfPiece(piece, sysData.sysHolyEquip) : 0;
      this.seat.label.text = score > 0 ? changeNumToK(score, 0) : '';
    }
  }

  setSelect(isSelected: boolean): void {
    this.seat.chosen = isSelected;
  }

  onClickSeat(): void {
    // Fires for an empty position too, while the tips callback needs a piece.
    this.selectCallBack?.(this.position);
    if (this.#piece) this.clickTipsCallBack?.(this.#piece, this.position);
  }

  #show(position: number, piece: HolyEquipRecord | undefined, text: string): void {
    this.position = position;
    this.#piece = piece;
    // Without a piece, or with an id that has no row, the position is drawn as empty: quality 0,
    // dimmed icon and its sign.
    const row = piece && sysData.sysHolyEquip.getHolyEquipCfg(piece.equip_id);
    const { icon, label } = this.seat;
    this.seat.quality = row?.quality ?? 0;
    label.text = text;
    icon.node.opacity = row ? 255 : DIM;
    this.refineTag.active = !!piece?.refine_lv;
    this.refineLv.text = `+${piece?.refine_lv ?? 0}`;
    if (row) void setSprite(icon, DRD.icon.holyEquipIcon + row.icon);
    else {
      beginLoad(icon.node);
      // Positions count from 1, so position 1 takes signs[0].
      icon.frame = this.signs[position - 1] ?? null;
    }
  }
}
