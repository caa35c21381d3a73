/*
 * Draws a sprite in a list and tells a tap from a long press. A touch sets a mark and starts a
 * timer: a release before the timer runs out calls `selectCallBack`, while the timer opens the
 * explanation and takes the mark away. Cancelling the touch or disabling the cell drops both.
 * `showIcon` stands outside the class so that other cells can draw the same picture.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { SoulSpirit } from '#messages/records/soul-spirit';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { explainSprite } from '../details/explain-sprite';

/** Seconds of pressing that count as long. */
const LONG = 0.8;

/** The picture of a sprite on the ground of its quality. */
export function showIcon(icon: Sprite, ground: Sprite, soulId: number): void {
  const row = sysData.sysSoulSprite.getSoulSpriteCfg(soulId);
  const bottom = sysData.sysEquip.fingColorId(row?.quality ?? 0)?.bottom;
  // An unknown id hides the icon and returns before the ground is touched, so the ground keeps its
  // last picture.
  icon.node.active = row !== undefined;
  if (!row || !bottom) return;
  void setSprite(ground, DRD.icon.equipQuality + bottom);
  void setSprite(icon, DRD.icon.itemPath + row.icon);
}

/** A sprite that can be chosen; a long press explains it. */
export class SoulSpriteItem extends Component {
  level = ref(Label);
  icon = ref(Sprite);
  iconBg = ref(Sprite);
  select = ref(Node);
  idx = 0;
  soulData: SoulSpirit | null = null;
  selectCallBack: ((entry: SoulSpirit) => void) | null = null;
  #isHeld = false;

  override onEnable(): void {
    this.node.on('touch-start', this.#pressed);
    this.node.on('touch-end', this.#released);
    this.node.on('touch-cancel', this.#forget);
  }

  override onDisable(): void {
    this.node.off('touch-start', this.#pressed);
    this.node.off('touch-end', this.#released);
    this.node.off('touch-cancel', this.#forget);
    // With the listeners gone no release would reach the cell, and the timer of an unfinished
    // press could still open the explanation.
    this.#forget();
  }

  initData(idx: number, entry: SoulSpirit): void {
    this.idx = idx;
    this.setData(entry);
  }

  setData(entry: SoulSpirit): void {
    this.soulData = entry;
    this.level.text = `Lv.${entry.level ?? 1}`;
    this.select.active = false;
    showIcon(this.icon, this.iconBg, entry.soulId ?? 0);
  }

  #pressed = (): void => {
    void audioManage.playOneShot('sound/sound_1');
    this.#isHeld = true;
    this.scheduleOnce(this.#explain, LONG);
  };

  #explain = (): void => {
    // The finger is still down here; without the mark its release no longer counts as a tap.
    this.#isHeld = false;
    explainSprite(this.soulData?.soulId ?? 0, this.soulData?.level || 1);
  };

  #released = (): void => {
    // Has to be read before `#forget`, which clears it.
    const isTap = this.#isHeld;
    this.#forget();
    if (isTap && this.soulData) this.selectCallBack?.(this.soulData);
  };

  #forget = (): void => {
    this.#isHeld = false;
    this.unschedule(this.#explain);
  };
}
