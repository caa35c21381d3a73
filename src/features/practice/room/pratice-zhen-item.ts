/*
 * Shows one of the player's practising halos with its health and a running clock. setData fills
 * the row and restarts a one-second tick, which reads cur_halo and stops itself once the practice
 * is over.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { PraticeMountVo } from '#messages/records/practice';
import { DRD } from '#state/drd';
import { haloPath } from '#state/model-object';
import { sysData } from '#state/sys-data';
import { getSecond, loadUItModel, setSprite, showRedPoint, timeConvert } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { isOver } from '../rules';

/** In percent; only 0 is shown as nothing. */
export function healthText({ curHp = 0, totalHp = 1 }: PraticeMountVo): string {
  const percent = (100 * curHp) / totalHp;
  // A halo that is barely alive doesn't look dead: 1 of 1000 is 0.1 percent, which rounds to 0 and
  // is raised to 1%.
  return `${percent > 0 ? Math.max(1, Math.round(percent)) : 0}%`;
}

/** One of the player's halos that practise. */
export class PraticeZhenItem extends Component {
  icon = ref(Medallion);
  /** Moves around the emblem. */
  effect = ref(Node);
  timeLb = ref(Label);
  bar = ref(ProgressBar);
  barTxt = ref(Label);
  nameTxt = ref(Label);
  cur_halo: PraticeMountVo = {};
  clickCallback: () => void = () => {};

  setData(halo: PraticeMountVo): boolean {
    const row = sysData.sysHalo.getHaloAppearanceById(halo.mid ?? 0);
    this.node.active = !!row;
    if (!row) return false;
    // A new model would begin its movement anew.
    if (this.cur_halo.mid !== halo.mid) void loadUItModel(haloPath(row.modle), this.effect);
    // Set after the check above, which compares the new halo with the one shown before.
    this.cur_halo = halo;
    this.nameTxt.text = row.name;
    void setSprite(this.icon.icon, DRD.icon.itemPath + row.icon);
    this.icon.quality = row.quality;
    this.bar.progress = (halo.hp ?? 0) / 100;
    this.barTxt.text = healthText(halo);
    this.unschedule(this.#tick);
    this.schedule(this.#tick, 1);
    // Fills the label without waiting a second. It comes after schedule(), so that for a finished
    // halo it can stop the timer just started.
    this.#tick();
    return true;
  }

  #tick = (): void => {
    const { time = 0 } = this.cur_halo;
    const isDone = isOver(time, getSecond());
    // A start that lies ahead of the local clock counts as 0 seconds, and a start of 0 leaves the
    // text empty.
    const elapsed = time > 0 ? timeConvert(Math.max(0, getSecond() - time)) : '';
    this.timeLb.text = isDone ? '已达上限' : elapsed;
    showRedPoint(this.icon.node, isDone);
    if (isDone) this.unschedule(this.#tick);
  };

  onClick(): void {
    this.clickCallback();
  }
}
