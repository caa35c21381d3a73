/*
 * Sorts the rows of sprints by group once, when it is built, and answers look-ups from the
 * resulting maps. How many rounds a group has and what each one takes is in no column: a single
 * walk over the tasks derives it from the order of the rows. The rules of rounds then cut the task
 * list at the same closing rows and subtract these costs. For a group without rows the answer is
 * an empty list, 0 or undefined, depending on the method.
 */
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import {
  type SprintGiftRow,
  type SprintGroupRow,
  type SprintRankRow,
  SprintTask,
  type SprintTaskRow,
} from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysActRankPromote: SysActivityRankPromote;
  }
}

/** The groups of sprints by what they push. */
export const ActivityRankPromoteGid = {
  haloId: 1003,
  petId: 1004,
  skillId: 1005,
  qilingId: 1006,
  fuwenId: 1007,
  statueId: 1008,
  soulSprite: 1009,
  skillShortId: 1011,
  petShowId: 1012,
  holyId: 1013,
  fuwenCostId: 1014,
} as const;
export type ActivityRankPromoteGid = (typeof ActivityRankPromoteGid)[keyof typeof ActivityRankPromoteGid];

/**
 * As the last place of a band: it holds for every rank from its first place on.
 */
const NO_END = -1;

/** What sprints ask for, and what they give. */
export class SysActivityRankPromote {
  readonly groupRef: readonly SprintGroupRow[];
  readonly taskRef: readonly SprintTaskRow[];
  readonly rewardRef: readonly SprintRankRow[];
  readonly giftRef: readonly SprintGiftRow[];
  /** Gifts for nothing, by group. */
  readonly taskConfFuliDic: ReadonlyMap<number, SprintTaskRow[]>;
  /** All other tasks, by group. */
  readonly taskConfDic: ReadonlyMap<number, SprintTaskRow[]>;
  /** Rounds and one more, by group. */
  readonly taskMaxRoundDic = new Map<number, number>();
  /** What each round takes, from 1, by group. */
  readonly roundAddCost = new Map<number, Map<number, number>>();
  readonly #awards: ReadonlyMap<number, SprintRankRow[]>;
  readonly #gifts: ReadonlyMap<number, SprintGiftRow[]>;

  constructor(tables: Configuration) {
    this.groupRef = tables.activitySprintGroupRef ?? [];
    this.taskRef = tables.activitySprintTaskRef ?? [];
    this.rewardRef = tables.activitySprintRankAwardRef ?? [];
    this.giftRef = tables.activitySprintShopRef ?? [];
    const groupOf = ({ type }: { type: number }) => type;
    const isWelfare = ({ task }: SprintTaskRow) => task === SprintTask.welfare;
    // Gifts for nothing must be out before rounds are counted, or the condition of one that stands
    // before a closing row would pass for the cost of that round.
    const tasks = this.taskRef.filter(row => !isWelfare(row));
    this.taskConfFuliDic = groupBy(this.taskRef.filter(isWelfare), groupOf);
    this.taskConfDic = groupBy(tasks, groupOf);
    this.#awards = groupBy(this.rewardRef, groupOf);
    this.#gifts = groupBy(this.giftRef, groupOf);
    this.#countRounds(tasks);
  }

  /** A round takes what its last task asks for. */
  #countRounds(tasks: readonly SprintTaskRow[]): void {
    // Unlike `round`, this is not reset where the group changes, so a group that begins with a
    // closing row gets the last condition of the group before it.
    let cost = 0;
    let round = 1;
    // Rows of a group must stand together and in order of play. If another group came in between,
    // `round` would start again at 1 and overwrite costs already noted.
    for (const [i, { type, task, condition }] of tasks.entries()) {
      if (type !== tasks[i - 1]?.type) round = 1;
      const rounds = this.taskMaxRoundDic.get(type) ?? 1;
      // Starts at 1 and grows with each closing row, so it ends one above the number of rounds;
      // `getTaskListByAid` takes that one off.
      this.taskMaxRoundDic.set(type, task === SprintTask.openRound ? rounds + 1 : rounds);
      if (task !== SprintTask.openRound) {
        // Overwrites rather than adds: conditions of 5 and then 10 in one round make it cost 10,
        // not 15.
        cost = condition;
        continue;
      }
      const costs = this.roundAddCost.get(type) ?? new Map<number, number>();
      // The cost goes under the round that ends here, and only then does `round` move on. `set`
      // returns the map itself, so new and known groups are stored alike.
      this.roundAddCost.set(type, costs.set(round++, cost));
    }
  }

  getGroupConfById(groupId: number): SprintGroupRow | undefined {
    return this.groupRef.find(({ id }) => id === groupId);
  }

  getTaskListByAid(groupId: number): [tasks: readonly SprintTaskRow[], rounds: number] {
    // Tasks without any closing row count as 0 rounds, as does an unknown group.
    return [this.taskConfDic.get(groupId) ?? [], (this.taskMaxRoundDic.get(groupId) ?? 1) - 1];
  }

  /** Of all rounds together. */
  getTaskAllCost(groupId: number): number {
    return [...(this.roundAddCost.get(groupId)?.values() ?? [])].reduce((sum, cost) => sum + cost, 0);
  }

  getTaskListByAidForFuli(groupId: number): readonly SprintTaskRow[] {
    return this.taskConfFuliDic.get(groupId) ?? [];
  }

  getRankConfById(groupId: number): readonly SprintRankRow[] | undefined {
    return this.#awards.get(groupId);
  }

  /** Where bands overlap, the later one counts. */
  getRankRewardByRank(groupId: number, rank: number): SprintRankRow | undefined {
    // A rank outside all bands gives undefined, and so does a group without awards.
    return this.getRankConfById(groupId)?.findLast(
      ({ section: [first, last] }) => first <= rank && (rank <= last || last === NO_END),
    );
  }

  getRankPromoteGift(groupId: number): readonly SprintGiftRow[] | undefined {
    return this.#gifts.get(groupId);
  }
}
