/*
 * Turns the tables of privilege cards, war orders, funds and entrances into lookups by id,
 * function, type or fund. All of them are built once in the constructor, from the tables alone.
 * The methods for activities and tasks read `sysData` only when called, so those parts have to be
 * in place by then, not at construction.
 */
import type { TaskRow } from '#features/tasks/sys-codex';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type {
  CardEffectRow,
  CardRow,
  FundRewardRow,
  FundRow,
  GiftEntranceRow,
  WarOrderLevelRow,
  WarOrderRow,
} from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysActRechargeGift: SysActivityRechargeGift;
  }
}

/**
 * These columns are named again in `getWarOrderTask`; a new one has to be added in both places to
 * reach the tasks.
 */
type CopiedColumns =
  'taskid' | 'eventConfig' | 'name' | 'rewards' | 'activeCoin' | 'gobuttonListid' | 'guide';

/** `type` 1 is for all, 2 for buyers. */
export interface WarOrderTask extends Pick<TaskRow, CopiedColumns> {
  type: number;
  nextId: 0;
}

/** Privilege cards, war orders and funds. */
export class SysActivityRechargeGift {
  readonly powerCardConfList: readonly CardRow[];
  readonly powerCardConfDic: ReadonlyMap<number, CardRow>;
  /** By function. */
  readonly powerCardConfFidDic: Readonly<Record<number, CardRow>>;
  /** The levels of each card, the lowest first. */
  readonly powerCardConfTypeDic: Readonly<Record<number, readonly CardRow[]>>;
  readonly powerCardEffectConfDic: ReadonlyMap<number, CardEffectRow>;
  readonly battleConfigs: ReadonlyMap<number, WarOrderRow>;
  /** By war order; the first row is level 1. */
  readonly battleAwardConfigs: ReadonlyMap<number, readonly WarOrderLevelRow[]>;
  /** The steps of each fund. */
  readonly fundConfigs: ReadonlyMap<number, readonly FundRow[]>;
  /** By fund. */
  readonly fundAwaradConfigs: ReadonlyMap<number, readonly FundRewardRow[]>;
  readonly rechargeGiftAct: readonly GiftEntranceRow[];

  constructor(tables: Configuration) {
    this.powerCardConfList = tables.privilegeRef;
    this.powerCardConfDic = new Map(tables.privilegeRef.map(row => [row.id, row]));
    // If two cards had the same function, the later row would win.
    this.powerCardConfFidDic = Object.fromEntries(tables.privilegeRef.map(row => [row.funcId, row]));
    // Sorted before grouping, because `checkPrivilegeCardIsMax` takes the last row of a type for
    // its highest level. `toSorted` makes a copy, so `powerCardConfList` keeps the order of the
    // table.
    const byLevel = tables.privilegeRef.toSorted((a, b) => a.lv - b.lv);
    this.powerCardConfTypeDic = Object.fromEntries(groupBy(byLevel, ({ type }) => type));
    this.powerCardEffectConfDic = new Map(tables.privilegeEffectRef.map(row => [row.id, row]));
    // The tables of war orders and funds are optional; without them the maps are empty and lookups
    // find nothing.
    this.battleConfigs = new Map((tables.battleRef ?? []).map(row => [row.id, row]));
    this.battleAwardConfigs = groupBy(tables.battleRewardsRef ?? [], ({ id }) => id);
    this.fundConfigs = groupBy(tables.fundRef ?? [], ({ id }) => id);
    this.fundAwaradConfigs = groupBy(tables.fundRewardsRef ?? [], ({ belongType }) => belongType);
    this.rechargeGiftAct = tables.rechargeGiftRef;
  }

  /** The activity in which a war order runs; -1 for none. */
  getWarOrderActId(battleId: number): number {
    const rows = [...sysData.sysActivity.activityConfigs.values()];
    // The first match counts. The link is the first entry of `clientData`: an activity 7 of this
    // mode with [3] there makes `getWarOrderActId(3)` give 7.
    const row = rows.find(
      ({ modelId, clientData }) => modelId === ACTIVITY_MODE_TYPE.ZHANLING && clientData?.[0] === battleId,
    );
    return row?.id ?? -1;
  }

  /**
   * Flattens the lists into one, and the place of a list becomes the type of its tasks: [[11, 12],
   * [21]] gives 11 and 12 type 1, and 21 type 2.
   */
  getWarOrderTask(lists: readonly (readonly number[])[]): WarOrderTask[] {
    return lists.flatMap((ids, i) =>
      ids.flatMap(id => {
        const row = sysData.sysCodex.findById(id);
        // An id without a task row is left out, so the result may be shorter than the lists.
        if (!row) return [];
        const { taskid, eventConfig, name, rewards, activeCoin, gobuttonListid, guide } = row;
        // A new object for each task, so `type` and `nextId` are not written into the shared task
        // row. The values inside, such as `rewards`, are still the same ones.
        const copied = { taskid, eventConfig, name, rewards, activeCoin, gobuttonListid, guide };
        return [{ ...copied, type: i + 1, nextId: 0 }];
      }),
    );
  }

  /** No level of the card comes after this one. */
  checkPrivilegeCardIsMax(cardId: number): boolean {
    // Compares levels within the card's type: with levels 1, 2 and 3, only the card of level 3
    // gives true. An unknown id gives false.
    const row = this.powerCardConfDic.get(cardId);
    return row !== undefined && this.powerCardConfTypeDic[row.type]?.at(-1)?.lv === row.lv;
  }
}
