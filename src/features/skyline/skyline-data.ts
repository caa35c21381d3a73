import { winByOption } from '#features/activities/records';
import { hasTaskLeft } from '#features/minigames/tasks';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { activityRecord, groupOf } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { SkylineOption, type SkylineRecord, SQUARES, skylineProgress } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    minigameSkylineData: MinigameSkylineData;
  }
}

export interface Rolled {
  dot: number;
  reward: ItemChange[];
}

export const claimedTasks = ({ taskReward = {} }: Partial<SkylineRecord>): number[] =>
  Object.entries(taskReward)
    .filter(([, times]) => times === 1)
    .map(([id]) => Number.parseInt(id, 10));

/** The dice board. What the pieces do on the screen comes later than what the server says. */
export class MinigameSkylineData {
  togAuto = false;
  togJump = false;
  /** Rolls are under way at the server. */
  isRolling = false;
  /** A move is on its way. */
  jumpingState = false;
  /** By how much the piece moves. */
  dot = 0;
  /** Where the pieces stand on the screen, and the squares that they still pass. */
  myPlayerPos = 0;
  myPlayerPoss: number[] = [];
  luckyPos = 0;
  lastLuckyPos = 0;
  luckyPoss: number[] = [];
  /** Above 0 while there is a lucky piece on the ring. */
  luckyLiveTime = 0;

  /** Nobody can roll until the piece has arrived. */
  get isBusy(): boolean {
    return this.isRolling || this.jumpingState;
  }

  get actId(): number {
    return sysData.sysActGeneric.skylineId;
  }

  get group(): number {
    return groupOf(this.actId);
  }

  get record(): Partial<SkylineRecord> {
    return activityRecord(ACTIVITY_MODE_TYPE.SKYLINE, this.actId) ?? {};
  }

  get touziNum(): number {
    return playerData.bag.getAmount(ItemIdStatic.ItemIdDie);
  }

  get numReward(): Readonly<Record<number, number>> {
    return this.record.numReward ?? {};
  }

  get taskReward(): Readonly<Record<number, number>> {
    return this.record.taskReward ?? {};
  }

  get todayForwardTime(): number {
    return this.record.todayForwardTime ?? 0;
  }

  get allForwardTime(): number {
    return this.record.allForwardTime ?? 0;
  }

  get buildLv(): number {
    return this.record.buildLv ?? 0;
  }

  async requestInfo(): Promise<Partial<SkylineRecord> | undefined> {
    return gameApi.activityApi.requestActivityData<typeof ACTIVITY_MODE_TYPE.SKYLINE>(this.actId);
  }

  /** Completes once the board is known as the last roll has left it. */
  async settled(): Promise<void> {
    await gameApi.activityApi.newRecords.get(this.actId);
  }

  /**
   * Rolls, with a value of the player's choice if there is one. What it has brought is stored; how the board is now comes
   * a moment later.
   */
  async roll(chosen = 0): Promise<Rolled | undefined> {
    const request = chosen ? { opt: SkylineOption.rollChosen, dot: chosen } : { opt: SkylineOption.roll };
    const reply = await gameApi.activityApi.requestActivityOption(this.actId, JSON.stringify(request));
    if (!reply) return undefined;
    const reward = (reply.reward ?? []) as ItemChange[];
    playerData.bag.reducePopNum(chosen ? ItemIdStatic.ItemIdAutoDie : ItemIdStatic.ItemIdDie, 1);
    void playerData.bag.resultData(reward);
    return { dot: Number(reply.dot) || chosen, reward };
  }

  /** Claims what stands in a row; keeps and shows it. */
  async claim(opt: number, id: number): Promise<boolean> {
    return !!(await winByOption(this.actId, { opt, id }));
  }

  // The pieces on the screen

  createPlayerJumpPos(): void {
    this.myPlayerPoss = Array.from({ length: this.dot }, (_, i) => (this.myPlayerPos + i + 1) % SQUARES);
  }

  createLuckyJumpPos(): void {
    const aim = this.record.luckyPos ?? 0;
    const steps = (aim - this.luckyPos + SQUARES) % SQUARES;
    this.luckyPoss = Array.from({ length: steps }, (_, i) => (this.luckyPos + i + 1) % SQUARES);
    this.lastLuckyPos = this.luckyPos;
    this.luckyPos = aim;
  }

  /** The move is over: the pieces stand where the server has them. */
  updateInfo(): void {
    this.myPlayerPos = this.record.pos ?? 0;
    this.luckyLiveTime = this.luckyLiveTime > 0 ? (this.record.luckyLive ?? 0) : 0;
  }

  /** A lucky piece has just come. */
  setCanBuildLucky(): boolean {
    const { luckyLive = 0, luckyPos = 0 } = this.record;
    if (this.luckyLiveTime > 0 || luckyLive === 0 || this.isLeaving) return false;
    this.luckyLiveTime = luckyLive;
    this.luckyPos = luckyPos;
    this.lastLuckyPos = luckyPos;
    return true;
  }

  /** It has been there long enough, and is gone with the next roll. */
  get isLeaving(): boolean {
    const { cityAdvantrueGiftNum = 0 } = sysData.sysActGeneric.skylineCost ?? {};
    return (this.record.luckyLive ?? 0) >= cityAdvantrueGiftNum;
  }

  /** Tells that a building has grown, if it was the last one that did. */
  emitLvChange(square: number): void {
    const [last, level] = this.record.log?.[0] ?? [];
    const row = sysData.sysActGeneric.getCurrSkyLineMapRef(this.group)[square];
    if (last === square) viewManage.showTips(`${row?.name}升级为${level}级`);
  }

  red(): boolean {
    return skylineWaits(this.actId, activityRecord(ACTIVITY_MODE_TYPE.SKYLINE, this.actId));
  }
}

/** Something can be rolled or claimed. */
export function skylineWaits(actId: number, record: SkylineRecord | undefined): boolean {
  if (!record) return false;
  const { sysActGeneric } = sysData;
  const group = groupOf(actId);
  return (
    playerData.bag.getAmount(ItemIdStatic.ItemIdDie) > 0 ||
    hasTaskLeft(sysActGeneric.getSkylineTaskByGroup(group), claimedTasks(record), skylineProgress(record)) ||
    sysActGeneric
      .getSkylineRewardByGroup(group)
      .some(({ id, condit }) => condit <= record.allForwardTime && !record.numReward[id])
  );
}
