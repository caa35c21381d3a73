/*
 * Lists the looks of the box and carries out what its rows ask for: unlocking, wearing and trying.
 * Each request is awaited first, and only a good reply changes the player's data; then the rows
 * are drawn again and other parts hear of it by events. Unlocking and trying redraw directly,
 * while wearing relies on the event that start listens to.
 */
import { ref } from '#engine/refs';
import { GameRoute } from '#messages/game-route';
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import type { DressRow } from '#state/tables/sys-set';
import { showPropSourceView } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewEvent, ViewObject } from '#ui/views/view-object';
import { AT_A_TIME, USUAL_BOX } from '../sys-equip';
import { ClayPotSkinItem } from './clay-pot-skin-item';

/** The looks of the box, with what they are good for. */
export class ClayPotSkinView extends ViewObject {
  list = ref(RowList);
  /**
   * Unlocking and wearing share this one guard instead of having one each, so it covers both kinds
   * of change together.
   */
  #change = oneAtATime((run: () => Promise<void>) => run());

  override onLoad(): void {
    this.setEventCallback(event => event === ViewEvent.close && tellRed(RedPointType.clayPotSkin));
  }

  override start(): void {
    overallEventTarget.on('BoxSkinSetChange', this.init, this);
    overallEventTarget.on('SkinExpired', this.init, this);
  }

  init = (): void => {
    this.list.showRows(sysData.sysSet.getDressSum(SkinType.box), ClayPotSkinItem, (item, look) =>
      item.init(look, this),
    );
  };

  override refresh(): void {
    this.init();
  }

  unlockClayPotSkin(look: DressRow): Promise<void> {
    const { id, name, type, privilege = [], default: cost } = look;
    const { bag, role } = playerData;
    // With too little of the price item the player sees where to get it, and no request goes out.
    // A look without a price skips this check.
    if (cost && bag.getAmount(cost[0]) < cost[1]) {
      showPropSourceView(cost[0]);
      return Promise.resolve();
    }
    return this.#change(async () => {
      const { code, data, msg } = await gameApi.boxApi.skinActive(id);
      if (code !== MsgCode.OK) {
        CCWarn('陶罐外观解锁失败:', type, id, msg);
        return;
      }
      void bag.resultData(data.consumeItems);
      role.unlockSkin(type, id);
      // A look bought while it was lent must lose its end time, since a row takes a look with an
      // end for a lent one and would go on offering it for sale.
      delete role._roleData.skinTime?.[id];
      this.viewManage.showTips(`解锁${name}外观成功`);
      // Stays undefined for a look without this privilege, and then no news is set.
      const count = privilege.find(([kind]) => kind === AT_A_TIME)?.[1];
      if (count !== undefined && !sysData.sysEquip.getAutoRedByNum(count)) sysData.sysEquip.setAutoNews();
      overallEventTarget.emit('unlockBox');
      // The view may have closed during the request; the player's data is updated all the same,
      // only the drawing is left out.
      if (this.valid) this.init();
    });
  }

  dressClayPotSkin({ id, type }: DressRow): Promise<void> {
    return this.#change(async () => {
      // The usual box is sent and stored as 0, which takes off any other look; the rows read 0
      // back as the usual box.
      const worn = { [type]: id === USUAL_BOX ? 0 : id };
      const { code, msg } = await gameApi.boxApi.skinSortSet(worn);
      if (code !== MsgCode.OK) {
        CCWarn('陶罐外观穿戴失败:', type, id, msg);
        return;
      }
      playerData.role.setSkillType(worn);
      overallEventTarget.emit('BoxSkinSetChange');
    });
  }

  offerTrial(look: DressRow): void {
    this.viewManage.open('view/equip/box_looks/try_clay_pot', view => {
      // The dialog calls this once the video has been watched, so no trial is requested before
      // that.
      view.useCb = () => void this.#tryLook(look);
    });
  }

  async #tryLook({ id, type }: DressRow): Promise<void> {
    const reply = await gameApi.askOnce(GameRoute.connector_equipHandler_skinTry, { skinId: id });
    if (!reply) return;
    // A missing end becomes 0 and not undefined, so the look is still recorded with an end and
    // does not pass for one owned for good.
    const { endDtSec = 0 } = reply;
    const { role } = playerData;
    role.unlockSkin(type, id);
    role._roleData.skinTime = { ...role._roleData.skinTime, [id]: endDtSec };
    overallEventTarget.emit('onSkinActive', { type, id, endDtSec });
    if (this.valid) this.init();
  }
}
