/*
 * Lets a player study one talent at a time and turns the levels reached into attributes and
 * bonuses. An upgrade checks, pays, and notes the talent in study.current and its end in
 * cycles[HomeTalentEnd]; the level itself rises only when the finish is asked for after that end.
 * A video can bring the end forward in between. Current and end belong together: both are set at
 * the start and both cleared at the finish. Times are in seconds.
 */
import { TalentEffect } from '#features/study/rows';
import { SysStudy } from '#features/study/sys-study';
import { sumOf } from '#server/attributes';
import { type Feature, type Raised, refuse, serve } from '#server/feature';
import { pay } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { isTownsman } from '#server/people/townsfolk';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { WHOLE } from '#state/utils/number-texts';

declare module '#server/players' {
  interface Player {
    /** What he studies now, 0 for nothing, and the levels of his talents. */
    study: { current: number; levels: Record<number, number> };
  }
}

const sys = new SysStudy(tables);
const { HomeTalentEnd, Day0_homeTalent } = CycleOperType;
const { adNum, studyAdTime } = tables.homeConfigRef;

/**
 * Takes the player first and the id second, so that sys can be handed a lookup for one player. A
 * talent never studied, or a player without a study record, counts as level 0.
 */
const levelsOf =
  ({ study }: Player) =>
  (id: number): number =>
    study?.levels[id] ?? 0;

/**
 * Translates what other features ask to have raised into the talent effect that raises it.
 */
const raised: Record<Raised, TalentEffect> = {
  idle: TalentEffect.idle,
  away: TalentEffect.away,
  minerals: TalentEffect.RES_GOT,
};

/** What the talents add to something, in units of 100,000. */
export const talentEffect = (player: Player, effect: TalentEffect): number =>
  sys.talentEffect(effect, levelsOf(player));

const infoOf = ({ study, cycles }: Player) => ({
  cur_tid: study.current,
  finish_time: cycles[HomeTalentEnd] ?? 0,
  talent: Object.entries(study.levels).map(([id, lv]) => ({ id: Number(id), lv })),
});

/** A resident has learnt one level after the other, as far as his own level lets him. */
function grow(player: Player): void {
  if (!isOpenTo(player, Functions.MINE)) return;
  // Two steps for each level beyond the one that opens the mine: at level 25 with an opening at 20
  // that makes 10. Below the opening it stays 0.
  const steps = Math.max(0, (player.info.level ?? 1) - openingLevel(Functions.MINE)) * 2;
  for (let i = 0; i < steps; i++) {
    const { levels } = player.study;
    // Searched anew in each step, because the level just gained can open or fill a talent. The
    // first fitting row wins, so the order of the table decides what is learnt first.
    const next = sys.homeTalentRef.find(
      row => levelsOf(player)(row.id) < sys.getTalenMaxLv(row.id) && sys.isTalentOpen(row, levelsOf(player)),
    );
    if (next) levels[next.id] = levelsOf(player)(next.id) + 1;
  }
}

/** Talents, studied one at a time for hours. */
export default {
  needs: Functions.STUDY,
  begin(player) {
    player.study ??= { current: 0, levels: {} };
    if (isTownsman(player)) grow(player);
  },
  login: player => ({ homeTalentInfo: infoOf(player) }),
  attributes: ({ study: { levels } }) =>
    sumOf(
      Object.entries(levels).flatMap(([id, lv]) => {
        // Reads the row of the level reached, without adding up those below; a level without a row
        // or attributes adds nothing.
        const { attr } = sys.getTalentLvCfg(Number(id), lv) ?? {};
        return attr ? [attr] : [];
      }),
    ),
  raises: (player, what) => talentEffect(player, raised[what]),
  videos: {
    [HomeTalentEnd](player, { now }) {
      const { cycles } = player;
      const seen = cycles[Day0_homeTalent] ?? 0;
      const end = cycles[HomeTalentEnd] ?? 0;
      // An end of 0 or one already passed leaves nothing to shorten, and then the video is not
      // counted either.
      if (end <= now || seen >= adNum) refuse('nothing to shorten, or no more today');
      cycles[Day0_homeTalent] = seen + 1;
      // The new end may lie in the past, which simply lets the study be finished at once.
      return end - studyAdTime;
    },
  },
  services: [
    serve('connector.homeHandler.onTalentInfo', infoOf),
    serve('connector.homeHandler.onTalentUpgrade', (player, { id }, { now }) => {
      const row = sys.getTalentCfg(id) ?? refuse('no such talent');
      if (player.study.current) refuse('one at a time');
      if (!sys.isTalentOpen(row, levelsOf(player))) refuse('others come first');
      // The row of the coming level holds cost and duration; no row means the talent is complete.
      const next = sys.getTalentLvCfg(id, levelsOf(player)(id) + 1) ?? refuse('the highest level');
      pay(player, next.consume);
      // An effect of 20,000 gives speed 1.2, so 3600 seconds become 3000. It is worked out once,
      // here, and later changes do not move the end.
      const speed = 1 + talentEffect(player, TalentEffect.study) / WHOLE;
      player.study.current = id;
      player.cycles[HomeTalentEnd] = now + Math.ceil(next.item / speed);
      return { cur_tid: id, finish_time: player.cycles[HomeTalentEnd] };
    }),
    serve('connector.homeHandler.onTalentUpgradeFinish', (player, _, { now }) => {
      const { study, cycles } = player;
      // Uses || because 0, not undefined, stands for no study.
      const tid = study.current || refuse('nothing is studied');
      if ((cycles[HomeTalentEnd] ?? 0) > now) refuse('not yet');
      study.levels[tid] = levelsOf(player)(tid) + 1;
      study.current = 0;
      // With the end back at 0, a late video finds nothing to shorten.
      cycles[HomeTalentEnd] = 0;
      return { tid };
    }),
  ],
} satisfies Feature;
