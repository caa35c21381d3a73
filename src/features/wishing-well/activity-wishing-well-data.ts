/*
 * Answers questions about the player's state in a wishing well: what was drawn, spent and claimed,
 * and whether a red point is due. The class holds no state of its own. Answers come from the
 * activity's record, paired with the tables of the run that the record names, and from the level
 * chosen on the device. The single red checks build up to getRed, and itemUpdate reports its
 * result when the bag changes.
 */
import type { ItemChange } from '#messages/records/item-change';
import { activityRecord, groupOf } from '#state/activities';
import { tellActivityRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import type { DisplayItem } from '#state/utils';
import { chosenLevel } from './chosen-level';
import type { WellRecord } from './rows';
import { getCurrGreatReward, getRaceCopies, nextStep, type Well } from './well';

declare module '#state/player-data' {
  interface PlayerData {
    actWishingWellData: ActivityWishingWellData;
  }
}

/** What the player has in each wishing well. Its record is kept with those of all activities. */
export class ActivityWishingWellData {
  get wishingWellLuckyData() {
    return playerData.activityData.luckyPlayers;
  }

  getWishingWellData(actId: number): WellRecord | undefined {
    return activityRecord(ACTIVITY_MODE_TYPE.WISH, actId);
  }

  setWishingWellData(actId: number, record: WellRecord): void {
    playerData.actAlchemyData[actId] = record;
  }

  /**
   * Without a record the run falls back to 0. The draw checks read the levels of the result at
   * once, so a well has to come back even then.
   */
  wellOf(actId: number): Well {
    const { timeId = 0 } = this.getWishingWellData(actId) ?? {};
    return sysData.sysActGeneric.getWishingWellConfig(groupOf(actId), timeId);
  }

  getTotalConsumCount(actId: number): number {
    return this.getWishingWellData(actId)?.consume ?? 0;
  }

  /** Draws of a level. */
  getRaceCopies(actId: number, level: number): number {
    // This counts draws already made, while the imported function of the same name gives the
    // copies that a level can still draw.
    return this.getWishingWellData(actId)?.lvTimes[level] ?? 0;
  }

  getCurrGreatReward(actId: number): DisplayItem | null {
    const record = this.getWishingWellData(actId);
    const great = record && getCurrGreatReward(this.wellOf(actId), record);
    return great ? { itemId: great[0], amount: great[1] } : null;
  }

  getRewardAlreadyDrawCopies(actId: number, tier: number, index: number): number {
    return this.getWishingWellData(actId)?.poolGet[tier]?.[index] ?? 0;
  }

  /**
   * A step is named by its id, not by its place in the list or its condition.
   */
  checkWishingWellProgressRewardIsGet(actId: number, step: number): boolean {
    return this.getWishingWellData(actId)?.consumeGet.includes(step) ?? false;
  }

  // Red points

  /** The player can pay a draw of some level. */
  checkWishingWellDrawRed(actId: number): boolean {
    return this.wellOf(actId).levels.some(({ id }) => this.checkWishingWellRaceDrawRed(actId, id));
  }

  /**
   * An unknown level gives false. At a price of 3, a bag with 2 is not enough, and neither is a
   * full bag once the level has no copies left.
   */
  checkWishingWellRaceDrawRed(actId: number, level: number): boolean {
    const record = this.getWishingWellData(actId);
    const well = this.wellOf(actId);
    const row = well.levels.find(({ id }) => id === level);
    return (
      !!record &&
      !!row &&
      playerData.bag.getAmount(row.cost[0]) >= row.cost[1] &&
      getRaceCopies(well, record, row) > 0
    );
  }

  checkNoSelectGreatRewardRed(actId: number): boolean {
    return !this.getCurrGreatReward(actId);
  }

  checkNoSelectRaceRed(actId: number): boolean {
    return chosenLevel(actId) === 0 && this.wellOf(actId).greatReward.length > 1;
  }

  /** Some are still to be claimed, now or later. */
  checkProgressRewardRed(actId: number): boolean {
    const record = this.getWishingWellData(actId);
    return !!record && !!nextStep(this.wellOf(actId), record);
  }

  /**
   * A reward counts only once it is earned: with a condition of 10, spending 9 leaves the point
   * dark and 10 lights it.
   */
  getRed(actId: number): boolean {
    const record = this.getWishingWellData(actId);
    const step = record && nextStep(this.wellOf(actId), record);
    return (
      this.checkWishingWellDrawRed(actId) ||
      this.checkNoSelectGreatRewardRed(actId) ||
      this.checkNoSelectRaceRed(actId) ||
      (!!step && record.consume >= step.condition)
    );
  }

  /** The bag has changed. */
  itemUpdate(actId: number, { itemId }: ItemChange): void {
    // The item of the first level stands for all of them, so the levels are expected to share one
    // currency.
    if (this.getWishingWellData(actId) && this.wellOf(actId).levels[0]?.cost[0] === itemId)
      tellActivityRed(actId, this.getRed(actId));
  }
}
