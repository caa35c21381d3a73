/*
 * Gathers from the configuration tables the rows that one run owns, then tells from them and the
 * player's record what can still be drawn or claimed. The tables are bound once, and each call
 * with a group and a time id filters them anew into a `Well`. The helpers at the end take such a
 * `Well`, or one of its rows, together with the record and change neither.
 */
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils/lists';
import type { WellPrizeRow, WellRecord, WellRow, WishLevelRow, WishStepRow } from './rows';

/** All rows of one run. */
export interface Well {
  greatReward: WellRow['greatReward'];
  helpId: number;
  levels: readonly WishLevelRow[];
  prizes: readonly WellPrizeRow[];
  steps: readonly WishStepRow[];
}

export function wellReader({
  activityGenericWishRef = [],
  activityGenericWishLevelRef = [],
  activityGenericWishPoolRef = [],
  activityGenericWishRewardRef = [],
}: Configuration): (group: number, timeId: number) => Well {
  return (group, timeId) => {
    const isOfRun = (row: { group: number; timeId: number }) => row.group === group && row.timeId === timeId;
    // A run without a row of its own falls back to an empty list and 0, so callers get a complete
    // `Well` instead of an exception.
    const { greatReward = [], helpId = 0 } = activityGenericWishRef.find(isOfRun) ?? {};
    return {
      greatReward,
      helpId,
      levels: activityGenericWishLevelRef.filter(isOfRun),
      prizes: activityGenericWishPoolRef.filter(isOfRun),
      steps: activityGenericWishRewardRef.filter(isOfRun),
    };
  };
}

/** As far as `sysData.sysActGeneric` answers for them. */
export const wellTables = (configuration: Configuration) => {
  const { activityGenericWishLevelRef = [], activityGenericWishRewardRef = [] } = configuration;
  const getWishingWellConfig = wellReader(configuration);
  // The two maps go by group alone: rows of different time ids share an entry there, while the
  // functions beside them keep the runs apart.
  return {
    getWishingWellConfig,
    activityGenericWishLevelMap: groupBy(activityGenericWishLevelRef, ({ group }) => group),
    activityGenericWishRewardMap: groupBy(activityGenericWishRewardRef, ({ group }) => group),
    getAllWishingWellReward: (group: number, timeId: number) => getWishingWellConfig(group, timeId).prizes,
    /** Steps as the common preview shows them. */
    getWishWellProgressRewardPreviewData: (group: number, timeId: number) =>
      getWishingWellConfig(group, timeId).steps.map(({ id, condition, reward, showGreatReward }) => ({
        id,
        condit: condition,
        reward,
        showReward: showGreatReward,
      })),
  };
};

export interface WellTables extends ReturnType<typeof wellTables> {}

/** A list of one needs no choice. */
export const getCurrGreatReward = ({ greatReward }: Well, { select }: WellRecord) =>
  greatReward.length === 1 ? greatReward[0] : greatReward[select - 1];

/**
 * A prize that the record does not mention counts as never drawn. Of 5 copies with 2 drawn, 3 are
 * left; of 2 with 3 drawn, 0 and not -1, which would take away from the sum in `getRaceCopies`.
 */
export const copiesLeft = ({ poolGet }: WellRecord, { id, index, copies }: WellPrizeRow): number =>
  Math.max(0, copies - (poolGet[id]?.[index] ?? 0));

/** Copies that a level can still draw. */
export const getRaceCopies = ({ prizes }: Well, record: WellRecord, { pool }: WishLevelRow): number =>
  prizes.filter(({ id }) => pool.includes(id)).reduce((sum, prize) => sum + copiesLeft(record, prize), 0);

/** The first step whose reward has not been claimed. */
export const nextStep = ({ steps }: Well, { consumeGet }: WellRecord): WishStepRow | undefined =>
  steps.find(({ id }) => !consumeGet.includes(id));
