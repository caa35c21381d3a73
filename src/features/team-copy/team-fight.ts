import { RandomX } from '#battle/units/damage/random-x';
import type { CopyFightParams, CopyHelper } from '#features/copies/fight/copy-fight';
import type { CopyRow } from '#features/copies/rows';
import { CommonTeamDanmu } from '#features/teams/common-team-danmu';
import type { FighterRecord } from '#messages/records/fight-record';
import { CopyTeamRank } from './screen/copy-team-rank';

/** How far from the main unit monsters appear, on either side. */
const NEAR = 7;
const SPREAD = 2;

/** Of what the members say meanwhile: seconds from one to the next, and units a second. */
const TALK = { interval: 1, speed: 150 };

/** A level as all members of a team see it: whatever is left to chance comes from the same dice. */
export function teamFightRules(
  { name, Ttime = 0, copyLevelRefs }: CopyRow,
  level: number,
  team: readonly FighterRecord[],
  isLeader: boolean,
): CopyFightParams {
  const { baseCamp = [], baseCamp2 } = copyLevelRefs[level - 1] ?? {};
  const dice = new RandomX(0);
  return {
    title: `${name}  第${level}层`,
    seconds: Ttime,
    monsterGroups: baseCamp,
    baseCamp2,
    scenePath: 'fight/jarFight_team',
    team,
    isAround: true,
    hasEntrances: false,
    tips: isLeader ? '退出不扣除门票，但不获得挑战奖励' : '退出不影响战斗结果',
    place() {
      const side = dice.seedRandom(0, 100) > 50 ? 1 : -1;
      return side * (NEAR + dice.seedRandom(0, SPREAD));
    },
    prepare({ ff, copyFightView: view }: CopyHelper) {
      // A member who chose his skills himself would see another fight than the others.
      view.autoLabel.node.parent!.active = false;
      ff.node.getComponentInChildren(CopyTeamRank)?.init(ff);
      ff.node.getComponentInChildren(CommonTeamDanmu)?.init(TALK.interval, TALK.speed);
    },
  };
}
