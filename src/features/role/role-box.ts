/*
 * Takes the equipment box through paid steps, a timed level-up and its end. The state lies in
 * boxUpStage of the player's record: from 0 up it counts paid steps, RUNNING means that the timer
 * runs, and the end sets it back to 0. The end time is kept in the cycle counters. isRedTitle
 * reads both to choose the dot.
 */
import type { PlayerInfo } from '#messages/records/player-info';
import type { ReplyOf } from '#messages/routes';
import { audioManage } from '#state/audio-manage';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic } from '#state/public-def/items';
import { BoxUpgradeRed, RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';

/** In place of the paid steps while the level-up runs. */
export const RUNNING = -1;

/** The level of the equipment box and its way to the next one. */
export class RoleBox {
  /**
   * Shared with RoleData, whose replaceAll refills this object in place, so the reference stays
   * current.
   */
  readonly #role: PlayerInfo;

  constructor(role: PlayerInfo) {
    this.#role = role;
  }

  /** Before the first level-up the record may have none. */
  get boxLevel(): number {
    return this.#role.boxLevel || 1;
  }

  /** Seconds that the running level-up still takes. */
  getUpgradesTime(): number {
    return Math.max(0, playerData.cycle.getCysNum(CycleOperType.BoxUpgradeEnd) - getSecond());
  }

  /** A step has been paid. */
  shopBoxCoin(stage: number): void {
    this.#role.boxUpStage = stage;
  }

  upgradesBoxStart({ boxUpEnd = 0 }: ReplyOf<'connector.equipHandler.boxUpgrade'>): void {
    this.#role.boxUpStage = RUNNING;
    playerData.cycle.updateData(CycleOperType.BoxUpgradeEnd, boxUpEnd);
  }

  upgradesBoxEnd({ boxLevel = 1, boxUpEnd = 0 }: { boxLevel?: number; boxUpEnd?: number }): void {
    // Written before the events below, so that their listeners read the new level.
    Object.assign(this.#role, { boxUpStage: 0, boxLevel });
    playerData.cycle.updateData(CycleOperType.BoxUpgradeEnd, boxUpEnd);
    sysData.sysEquip.setAutoNews();
    overallEventTarget.emit('BoxUpgrades', true);
    tellRed(RedPointType.clayPotSkin);
    overallEventTarget.emit('SequenceGiftRedPoint');
    void audioManage.playOneShot('sound/sound_11');
  }

  isRedTitle(): BoxUpgradeRed {
    const { level = 0, boxLevel = 1, boxUpStage = 0 } = this.#role;
    const { sysEquip } = sysData;
    const { bag, cycle } = playerData;
    const row = sysEquip.findByLvBoxRef(boxLevel);
    const next = sysEquip.findByLvBoxRef(boxLevel + 1);
    // The highest level has no next row and so no dot.
    if (!row || !next) return BoxUpgradeRed.False;
    if (boxUpStage === RUNNING) {
      // Rounded up, since a started span takes a whole ticket: 301 seconds at 300 each need 2.
      const needed = Math.ceil(this.getUpgradesTime() / cycle.itemtime);
      return bag.getAmount(ItemIdStatic.ItemIdSpeedUp) >= needed ? BoxUpgradeRed.Speed : BoxUpgradeRed.False;
    }
    // The role's level is measured against the next row, steps and price against the current one.
    if (level < next.roleid) return BoxUpgradeRed.False;
    if (boxUpStage >= row.section) return BoxUpgradeRed.Up;
    return bag.getAmount(ItemIdStatic.ItemIdCoin) >= row.coin ? BoxUpgradeRed.Gold : BoxUpgradeRed.False;
  }

  /** The most boxes that one automatic go may open. */
  getOpenBoxCount(): number {
    const { sysEquip } = sysData;
    // Counts 5 and 10 allowed give 10; with none allowed the 1 remains.
    return Math.max(1, ...sysEquip.getAutoNumList().filter(count => sysEquip.findByopenNumberBoxRef(count)));
  }
}
