/*
 * Leads the player through a list of tasks, one on display at a time. Every event raises the
 * counts of all tasks of its type, so a later task may be done before its turn. The item draws the
 * current count and reports back when it is enough; the controller then moves on to the next task
 * and pays the reward. Counts are kept by row object, so the list and the map by type have to hold
 * the same objects.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import type { TDTaskRow } from '../rows';
import { type TDTaskEvent, TDTaskType } from './task-types';
import { run } from './td-game-data';

const Colors = { reached: '#9ADA77', missing: '#ff5555' };

/** Seconds for which a task shows that had been done before its turn came. */
const SHOWN = 1;

/** A task, how far it has come, and what it brings. */
export class TDTaskItem extends Component {
  taskName = ref(RichText);
  rewardIcon = ref(Sprite);
  rewardCount = ref(Label);
  #row: TDTaskRow | null = null;
  /**
   * The count from which the task is done.
   */
  #need = 0;
  #ctrl: TDTaskCtrl | null = null;

  init(row: TDTaskRow, count: number, need: number, ctrl: TDTaskCtrl): void {
    this.#row = row;
    this.#need = need;
    this.#ctrl = ctrl;
    const [itemId, amount] = row.rewards;
    this.rewardCount.text = String(amount);
    void setSprite(this.rewardIcon, DRD.icon.itemPath + (sysData.sysItem.getItemCfg(itemId)?.icon ?? ''));
    this.#draw(count);
  }

  #draw(count: number): void {
    const color = count >= this.#need ? Colors.reached : Colors.missing;
    this.taskName.text = `${this.#row?.name}(<color=${color}>${count}</color>/${this.#need})`;
  }

  /**
   * Draws before it reports: taskFinish may fill this same item with the next task, and drawing
   * later would put the old count there.
   */
  updateTaskCount(count: number): void {
    const row = this.#row;
    if (!row) return;
    this.#draw(count);
    if (count >= this.#need) this.#ctrl?.taskFinish(row);
  }
}

/** Sets one task after the other, and counts for all of them from the start. */
export class TDTaskCtrl extends Component {
  taskItem = ref(TDTaskItem);
  readonly #counts = new Map<TDTaskRow, number>();
  /**
   * Place in the list of tasks; -1 until init moves it to the first.
   */
  #place = -1;

  get #current(): TDTaskRow | undefined {
    return sysData.sysTowerDefend.tdTaskConfig[this.#place];
  }

  /**
   * Events are counted from here on, not before.
   */
  init(): void {
    overallEventTarget.on('TowerDefendTaskUpdate', this.#happened, this);
    this.#next();
  }

  #next(): void {
    this.#place++;
    const row = this.#current;
    // After the last task the item disappears.
    this.taskItem.node.active = row !== undefined;
    if (!row) return;
    const count = this.#counts.get(row) ?? 0;
    const need = row.eventConfig[2];
    this.taskItem.init(row, count, need, this);
    // Drawing alone does not finish a task, so one already done needs this later update, or it
    // would wait for another event.
    if (count >= need) this.scheduleOnce(this.#tellAgain, SHOWN);
  }

  /**
   * Looks up the current task anew, since an event may have finished the earlier one in the
   * meantime.
   */
  #tellAgain = (): void => {
    const row = this.#current;
    if (row) this.taskItem.updateTaskCount(this.#counts.get(row) ?? 0);
  };

  #happened = (event: TDTaskEvent): void => {
    const rows = sysData.sysTowerDefend.tdTaskConfigMap.get(event.type) ?? [];
    const current = this.#current;
    // All counts are brought up to date before the current task is told, because finishing it
    // reads the count of the next one.
    for (const row of rows) this.#counts.set(row, countAfter(event, row, this.#counts.get(row) ?? 0));
    if (current && rows.includes(current)) this.taskItem.updateTaskCount(this.#counts.get(current) ?? 0);
  };

  /** Comes with every update of a task that is done. Its reward is an event, too: the task has to be over before that. */
  taskFinish(row: TDTaskRow): void {
    // A late update for a task that is already over must not pay its reward again.
    if (row !== this.#current) return;
    this.#next();
    run().resultBagItem(...row.rewards);
  }
}

/**
 * A key of 0 fits anything. Most types add up: 40 coins and 15 more make 55. MONSTER_LIVE keeps
 * the highest number seen instead, so 12 followed by 9 stays 12, and it ignores the key.
 */
function countAfter(event: TDTaskEvent, { eventConfig: [, key] }: TDTaskRow, count: number): number {
  const isFor = (value: number) => key === 0 || key === value;
  switch (event.type) {
    case TDTaskType.COLLECT_PET:
    case TDTaskType.RANDOM_SUMMON_PET:
      return count + (isFor(event.petId) ? 1 : 0);
    case TDTaskType.GET_COINS:
      return count + (isFor(event.itemId) ? event.amount : 0);
    case TDTaskType.HUNTING_TURN:
      return count + (isFor(event.turn) ? 1 : 0);
    case TDTaskType.MONSTER_LIVE:
      return Math.max(count, event.live);
    case TDTaskType.RANDOM_SUMMON_FAIL:
      return count + (isFor(event.quality) ? 1 : 0);
  }
}
