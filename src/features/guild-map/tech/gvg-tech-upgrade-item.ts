/*
 * Draws one technology of the tree and passes taps on it to the tree's view. The view works out
 * state and levels and hands them over in `init`; the item keeps them only to know its id when
 * tapped. Focus is also decided by the view.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { GvgTechUpgradeState } from '../kinds';
import type { GvgTechUpgradeView } from './gvg-tech-upgrade-view';

interface TechSeat {
  id: number;
  /** One of `GvgTechUpgradeState`. */
  state: number;
  level: number;
  maxLevel: number;
}

/**
 * Qualities for the medallion: 5 at full level, 3 at any other.
 */
const [LEARNT, OPEN] = [5, 3];

/** A seat of the tree. */
export class GvgTechUpgradeItem extends Component {
  seat = ref(Medallion);
  techMaxLvTips = ref(Node);
  data: TechSeat | null = null;
  #view: GvgTechUpgradeView | null = null;

  init(data: TechSeat, view: GvgTechUpgradeView): void {
    this.data = data;
    this.#view = view;
    const { id, state, level, maxLevel } = data;
    const row = sysData.sysCrossGVG.getTechConfig(id, view.view.gvgMainView.gvgData.mapId);
    const isFull = level === maxLevel;
    this.techMaxLvTips.active = isFull;
    this.seat.label.text = `${level}/${maxLevel}`;
    this.seat.quality = isFull ? LEARNT : OPEN;
    void setSprite(this.seat.icon, DRD.icon.qilingicon + (row?.icon ?? ''));
    this.setState(state);
    // Must follow `setState`, which shows the label of every unlocked seat again. At full level
    // the tip stands in place of the numbers.
    if (isFull) this.seat.label.node.active = false;
  }

  setState(state: number): void {
    const isLocked = state === GvgTechUpgradeState.LOCK;
    // A locked seat hides its level, so the text written in `init` stays unseen.
    this.seat.locked = isLocked;
    this.seat.label.node.active = !isLocked;
  }

  setFocus(isFocused: boolean): void {
    this.seat.chosen = isFocused;
  }

  onclick(): void {
    // Before the first `init` there is no id to report, and a tap does nothing.
    if (this.data) this.#view?.onclickTechItem(this.data.id);
  }
}
