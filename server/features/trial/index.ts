/*
 * Keeps a player from repeating floors of the trial, pays the rewards of its chapters and holds
 * the bonuses that he takes along. begin gives him his trial state once, and the bonus services
 * read and change it. Chapter rewards rest on two other numbers: the floor cleared so far and the
 * index of the last chapter paid. refuse ends a request at once, so the checks stand before the
 * changes.
 */
import { MonsterType } from '#battle/field/monster-rows';
import { DungeonAttrType } from '#features/trial/bonuses/dungeon-attr-type';
import type { BonusGroupRow } from '#features/trial/rows';
import { clearedOf } from '#server/copies';
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import { tables } from '#server/tables';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';

declare module '#server/players' {
  interface Player {
    /** What he takes into the trial. */
    trial: {
      /** By kind, the bonus that he has chosen. */
      bonuses: Record<number, number>;
      /**
       * Videos that have counted so far; copyAttrAd raises it by one at a time and stops at
       * activeMax.
       */
      videos: number;
      /** The last one, in server seconds. */
      watchedAt: number;
    };
  }
}

const { CopyTypeTrial } = CopyType;

/**
 * An unknown kind ends the request here, so callers can use the row without a check.
 */
const groupOf = (kind: number): BonusGroupRow =>
  tables.copyTrialAttrRef.find(({ id }) => id === kind) ?? refuse('no such kind of bonuses');

/** The climb of the trial, the rewards of its chapters, and the bonuses for it. */
export default {
  begin(player) {
    // The first bonus of each group is the one a player starts with.
    const bonuses = Object.fromEntries(tables.copyTrialAttrRef.map(({ id, group }) => [id, group[0]!]));
    // A player who has the state already keeps his choices and his videos.
    player.trial ??= { bonuses, videos: 0, watchedAt: 0 };
  },
  copies: {
    [CopyTypeTrial]: {
      enter({ player, level }) {
        // With floor 12 cleared, 12 and all below are refused and 13 passes.
        if (level <= clearedOf(player, CopyTypeTrial)) refuse('the floor has been passed');
        return {};
      },
      // With a boss all others of his wave fall, and he alone is reported.
      reported: ({ baseCamp }) =>
        baseCamp.flatMap(id => {
          // For an empty camp last is undefined, and the camp adds nothing; neither does one whose
          // last monster is no boss.
          const [last] = tables.monsterCampRef![id]!.Monstercamp!.slice(-1);
          return last && tables.monsterRef?.[last[0]]?.monsterType === MonsterType.boss ? [last] : [];
        }),
      ended({ level, context }, _, reply) {
        context.reach(TaskConditionType.value_copyTrialPass, level);
        return reply;
      },
    },
  },
  needs: Functions.TRIAL,
  otherNeeds: {
    'connector.copyHandler.copyAddAttrInfo': null,
    'connector.copyHandler.copyAddAttrSelect': Functions.TRIAL_BONUSES,
    'connector.copyHandler.copyAttrAd': Functions.TRIAL_BONUSES,
  },
  services: [
    // All chapters that have been passed since the last time.
    serve('connector.copyHandler.copyChapterReward', (player, { copyType }) => {
      // Those of other copies are given with their levels.
      if (copyType !== CopyTypeTrial) refuse('its chapters have no rewards of their own');
      const { info } = player;
      const claimed = info.copyChapter?.[copyType] ?? 0;
      const cleared = clearedOf(player, copyType);
      // Say chapter 2 was paid last and floor 30 is cleared: of chapters 3, 4 and 5 with levels
      // 20, 30 and 40, the first two are due.
      const due = tables.copyChapterRewardRef!.filter(
        row => row.copyId === copyType && row.index > claimed && row.level <= cleared,
      );
      // The rows must stand in rising order of index, since the last one due becomes the new mark.
      const last = due.at(-1) ?? refuse('no chapter has been passed since');
      info.copyChapter = { ...info.copyChapter, [copyType]: last.index };
      return {
        rewards: giveAll(
          player,
          due.flatMap(({ monsterAtk }) => monsterAtk),
        ),
        maxIndex: last.index,
      };
    }),
    serve('connector.copyHandler.copyAddAttrInfo', ({ trial: { bonuses, videos, watchedAt } }) => ({
      adCount: videos,
      effectTime: watchedAt,
      addAttr: bonuses,
    })),
    serve('connector.copyHandler.copyAddAttrSelect', ({ trial }, { type, buffId }) => {
      // groupOf refuses an unknown kind first, so no key without a row gets into the bonuses.
      if (!groupOf(type).group.includes(buffId)) refuse('no bonus of that kind');
      trial.bonuses[type] = buffId;
      return { type, buffId };
    }),
    serve('connector.copyHandler.copyAttrAd', ({ trial }, _, { now }) => {
      const { activeMax, time } = groupOf(DungeonAttrType.Basic);
      if (trial.videos >= activeMax) refuse('the bonus is there for good');
      // All in seconds: with a time of 1800, a video watched at 5000 blocks the next one until
      // 6800, when it counts.
      if (trial.watchedAt + time > now) refuse('the last video still counts');
      trial.videos++;
      trial.watchedAt = now;
      return { adCount: trial.videos, effectTime: trial.watchedAt };
    }),
  ],
} satisfies Feature;
