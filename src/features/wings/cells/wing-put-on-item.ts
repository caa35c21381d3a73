/*
 * Shows one position of a wing scheme as a medallion and reports taps on it. The piece comes from
 * the player's own scheme or is passed in for another player, and both ways end in `#show`. That
 * keeps the ids which a tap hands to the callback, with 0 for an empty position.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import type { WingRecord } from '../values';
import { WingEquipPosName, WingIconRotate } from '../wing-lookup';

/**
 * Opacity of the icon in an empty position, where 255 is full.
 */
const DIM = 90;

/** A position of a scheme with what is worn there. */
export class WingPutOnItem extends Component {
  seat = ref(Medallion);
  /** Shown while the position is empty. */
  sign = ref(SpriteFrame);
  position = 0;
  /** Of the worn piece, 0 for none. */
  #id = 0;
  #equipId = 0;
  clickCallBack: ((id: number, equipId: number, position: number) => unknown) | null = null;

  setData(scheme: number, position: number): void {
    this.#show(position, playerData.wingData.wornAt(position, scheme));
  }

  /** What another player wears there. */
  setOtherData(_scheme: number, position: number, piece: WingRecord | null): void {
    this.#show(position, piece ?? undefined);
  }

  onClickSeat(): unknown {
    return this.clickCallBack?.(this.#id, this.#equipId, this.position);
  }

  #show(position: number, piece: WingRecord | undefined): void {
    this.position = position;
    this.#id = piece?.id ?? 0;
    this.#equipId = piece?.equip_id ?? 0;
    // Without a row the position is drawn as empty, whether nothing is worn or the piece is not in
    // the table.
    const row = piece && sysData.sysWing.getWingEquipCfg(piece.equip_id);
    const { icon, label } = this.seat;
    this.seat.quality = row?.quality ?? 0;
    // A piece at level 5 reads +5; at level 0, or with no piece, the name of the position stands
    // there.
    label.text = piece?.level ? `+${piece.level}` : WingEquipPosName[position - 1]!;
    icon.node.opacity = row ? 255 : DIM;
    icon.node.angle = WingIconRotate[position - 1]!;
    if (row) void setSprite(icon, DRD.icon.itemPath + (sysData.sysItem.getItemCfg(row.id)?.icon ?? ''));
    else {
      // Starts a new turn for this icon, so that a picture still loading for an earlier piece does
      // not replace the sign.
      beginLoad(icon.node);
      icon.frame = this.sign;
    }
  }
}
