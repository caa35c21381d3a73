/*
 * Moves a player between careers and raises the stamps that an awakening career asks for.
 * Advancing and resetting both go through `become`, which lets `Heritage` rename the skills and
 * then sets the new career. Stamp levels live in `player.career`, outlast a reset, and serve
 * twice: `attributes` adds up those of his family, and their number opens an awakening career.
 */
import { SysCareer } from '#features/role/career/sys-career';
import { nextCareers } from '#features/role/sys-hero';
import type { Stamp } from '#messages/records/career';
import type { ItemChange } from '#messages/records/item-change';
import { sumOf } from '#server/attributes';
import { careerRow, FIRST_CAREER, familyOf } from '#server/careers';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { exchangeSkillItems } from '#server/features/skills/pieces';
import { pay } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { reachedBy } from '#server/tasks';
import { ErrorCodes } from '#startup/error-utils';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { Heritage } from './heritage';

interface Career {
  /** The careers that the player has left, in server seconds. */
  history: { iCareer: number; iTime: number }[];
  /**
   * Decides whether the next reset costs something.
   */
  resets: number;
  /** Level by stamp. */
  stamps: Record<number, number>;
}

declare module '#server/players' {
  interface Player {
    career: Career;
  }
}

/**
 * Active stamps that a career with `awakening` 1 asks for.
 */
const ALL_STAMPS = 8;

const stampTables = new SysCareer(tables);

/**
 * A stamp with `roleCareerRfid` 0 is open to every family, the others to one family each.
 */
const ownStamps = ({ info }: Player) => {
  const family = familyOf(info.roleType);
  return stampTables.stampList.filter(({ roleCareerRfid }) => [0, family].includes(roleCareerRfid));
};

const activeStamps = ({ career }: Player) => Object.values(career.stamps).filter(level => level > 0).length;

/** All stamps when none is named. */
const recordsOf = ({ career }: Player, ids = Object.keys(career.stamps).map(Number)): Stamp[] =>
  ids.map(id => ({ id, iLv: career.stamps[id] ?? 0 }));

const awakeningOf = (player: Player) => ({ infos: recordsOf(player), status: activeStamps(player) });

/** The changes are those of his items. */
function become(player: Player, career: number, context: Context): ItemChange[] {
  const isOfHisKind = familyOf(career) === familyOf(player.info.roleType);
  // A change within the family skips this check. Into another family, a single feature that holds
  // the career is enough to refuse, and nothing has been changed by then.
  if (!isOfHisKind && context.features.some(({ holdsCareer }) => holdsCareer?.(player, context)))
    refuse('his career counts on him', ErrorCodes.career_in_contest);
  const { levels, given = {}, paid = {}, collected = {} } = player.skills;
  // Needs the old career and the old skill levels, so it must be built before `player.skills` and
  // `info.roleType` are overwritten below.
  const heritage = new Heritage(tables, player.info.roleType ?? FIRST_CAREER, career, levels);
  Object.assign(player.skills, heritage.skills(player.skills), {
    given: heritage.bySkill(given),
    paid: heritage.bySkill(paid),
    collected: heritage.bySet(collected),
  });
  // Set before `exchangeSkillItems`, which gets the player with his new career and his renamed
  // skills.
  player.info.roleType = career;
  return exchangeSkillItems(player);
}

export default {
  begin(player) {
    player.career ??= { history: [], resets: 0, stamps: {} };
  },
  login(player) {
    const { history, resets } = player.career;
    return {
      awakeData: JSON.stringify(awakeningOf(player)),
      careerResetData: JSON.stringify({ infos: history, iResetStauts: resets }),
    };
  },
  attributes(player) {
    const { career, info } = player;
    // A stamp without an entry is looked up at level 0, and a level without a row adds nothing.
    // The `career?.` lets this work for a player who has no `career` yet.
    const stamps = ownStamps(player).flatMap(({ refId }) => {
      const row = stampTables.getStampLvCfg(refId, career?.stamps[refId] ?? 0);
      return row ? [row.attr] : [];
    });
    return sumOf([...careerRow(info.roleType).attr, ...stamps]);
  },
  needs: Functions.CAREER,
  otherNeeds: {
    'connector.roleHandler.onAwakenInfo': Functions.AWAKENING,
    'connector.roleHandler.onUnlockStamp': Functions.AWAKENING,
    'connector.roleHandler.onAwakenUpgrade': Functions.AWAKENING,
  },
  services: [
    serve('connector.roleHandler.onCareerAdvance', (player, { iCareer }, context) => {
      const { now, reach } = context;
      const { info, career } = player;
      const row = careerRow(info.roleType);
      if (!nextCareers(row).includes(iCareer)) refuse('not the next career');
      if ((info.level ?? 1) < row.lvMAX) refuse('too young');
      const next = careerRow(iCareer);
      // With 7 active stamps an awakening career is refused, with 8 it is open. Other careers do
      // not ask for stamps.
      if (next.awakening === 1 && activeStamps(player) < ALL_STAMPS) refuse('stamps are missing');
      // `become` can still refuse, so the history and the reached stage are touched only after it.
      const costList = become(player, iCareer, context);
      // `row` was read before `become`, so this records the career that he leaves, not the one he
      // enters.
      career.history.push({ iCareer: row.id, iTime: now });
      // If stage 4 was reached before a reset, advancing to stage 2 reports the larger of 2 and 4,
      // which is 4.
      const { value_roleStage } = TaskConditionType;
      // Who has begun anew had come further already.
      reach(value_roleStage, Math.max(next.stage, reachedBy(player, value_roleStage)));
      return { iCareer, costList };
    }),
    serve('connector.roleHandler.onCareerReset', (player, _, context) => {
      const { info, career } = player;
      if (careerRow(info.roleType).id === FIRST_CAREER) refuse('nothing to reset');
      // The count goes up further down, so the first reset sees 0 and costs nothing, while the
      // second sees 1 and is paid for.
      const costs = career.resets > 0 ? pay(player, tables.roleConfigRef.resetOccupation) : [];
      const exchanged = become(player, FIRST_CAREER, context);
      // From here on the history holds just the steps since this reset. The stamps are left alone.
      career.history = [];
      career.resets++;
      return { iCareer: FIRST_CAREER, iResetStauts: career.resets, costList: [...costs, ...exchanged] };
    }),
    serve('connector.roleHandler.onAwakenInfo', awakeningOf),
    serve('connector.roleHandler.onUnlockStamp', (player, _, { random, reach }) => {
      // A missing level and a level of 0 both count as closed.
      const closed = ownStamps(player).filter(({ refId }) => !player.career.stamps[refId]);
      // Drawn before paying, so a player with no closed stamp left is refused without a cost.
      const stamp = random.pick(closed) ?? refuse('all stamps are active');
      const costList = pay(player, tables.roleConfigRef.roleStampConsume);
      player.career.stamps[stamp.refId] = 1;
      reach(TaskConditionType.value_awakenNum, activeStamps(player));
      return { infos: recordsOf(player, [stamp.refId]), status: activeStamps(player), costList };
    }),
    serve('connector.roleHandler.onAwakenUpgrade', (player, { iStampId, iLv }) => {
      const { stamps } = player.career;
      // With `||` a stored level of 0 is refused as well, which `??` would let through.
      const level = stamps[iStampId] || refuse('not active');
      if (!ownStamps(player).some(({ refId }) => refId === iStampId)) refuse('of another family');
      // `iLv` is the number of levels to add, not the level to reach: from level 3, an `iLv` of 2
      // needs a stamp that goes up to 5.
      if (iLv < 1 || level + iLv > stampTables.getStampMaxLv(iStampId)) refuse('no such level');
      // The row of a level holds the price of leaving it, so going from 3 to 5 pays for rows 3 and
      // 4. The limit above is what the `!` relies on.
      const steps = Array.from({ length: iLv }, (_, i) => stampTables.getStampLvCfg(iStampId, level + i)!);
      const costList = pay(player, ...steps.map(({ consume }) => consume!));
      stamps[iStampId] = level + iLv;
      return { infos: recordsOf(player, [iStampId]), costList };
    }),
  ],
} satisfies Feature;
