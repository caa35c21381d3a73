import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { viewManage } from '#ui/views/view-manage';
import { showRelic } from '../show-relic';

/** Stands for the plan of cells that belong to none of the player's. */
export const NO_PLAN = -1;

/** A slot with the relic in it, or a relic alone. */
export class ReliqueItem extends Component {
  seat = ref(Medallion);
  starNode = ref(Node);
  txtStar = ref(Label);
  /** False where something else hears the tap. */
  canTouch = true;
  type = 1;
  reliqueId = 0;
  planId = NO_PLAN;
  #level = 0;
  #star = 0;

  /** `active` says that the relic is in effect. A relic that is in no slot, such as a prize, has level 0. */
  setData(
    slot: number,
    reliqueId: number,
    planId: number,
    active: boolean,
    level: number,
    star: number,
  ): void {
    this.type = slot + 1;
    this.reliqueId = reliqueId;
    this.planId = planId;
    this.#level = level;
    this.#star = star;
    const { seat } = this;
    const row = sysData.sysRelique.getReliqueCfg(reliqueId);
    const isOwn = planId !== NO_PLAN;
    const { icon = '', name = '' } = sysData.sysRelique.getReliqueTypeCfg(this.type) ?? {};
    seat.quality = row?.quality ?? 0;
    seat.locked = isOwn && !row && !playerData.reliqueData.isReliqueSlotOpen(this.type);
    seat.icon.grey = !active;
    seat.icon.node.opacity = row ? 255 : 110;
    const note = isOwn || level > 0 ? `Lv.${level}` : '';
    seat.label.text = row ? note : name.replace('符文', '');
    this.starNode.active = !!row && star > 0;
    this.txtStar.text = `${star}星`;
    void setSprite(seat.icon, DRD.icon.relique + (row?.icon ?? icon));
  }

  /** Among the seven of the strengthening master. */
  setMaterData(slot: number, reliqueId: number): void {
    const { reliqueData } = playerData;
    const star = reliqueData.getReliqueStarLv(reliqueId);
    this.setData(slot - 1, reliqueId, NO_PLAN, star > 0, reliqueData.getReliqueLV(slot), star);
  }

  /** When the slot has been strengthened. */
  plalyAni(): void {
    stopTweens(this.seat.node);
    tween(this.seat.node).to(0.1, { scale: 1.2 }).to(0.2, { scale: 1 }).start();
  }

  onClickItem(): void {
    if (!this.canTouch) return;
    if (this.planId === NO_PLAN) {
      if (this.reliqueId) showRelic(this.type, this.reliqueId, this.#level, this.#star);
      return;
    }
    if (sysData.sysRelique.getReliqueListByType(this.type).length === 0) return;
    viewManage.shortLoad('view/relique/relique_upgrade', view => {
      void view.show();
      view.updateInfo(this.type, this.reliqueId, this.planId);
    });
  }
}

/** `DRD.viewObject.reliqueBookView`, all groups open or only the first. */
export function openBook(isAllOpen = false): void {
  viewManage.shortLoad(DRD.viewObject.reliqueBookView, view => {
    void view.show();
    view.initView(isAllOpen);
  });
}
