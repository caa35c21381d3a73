import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { LevelBattle } from '../stages/main-line/driver/level-battle';
import { FightGuide } from '../stages/main-line/slots';
import { guideMask, pointAt } from './guide-mask';

const FIRST_STAGE = 10_001;

/** Seconds in which the player sees what happens, and how dark it then gets: the fight goes on. */
const PAUSE = 1;
const SHADE = 80;

/** The first fights of a new player: each strike is his to make, and opens a box. */
export class GuideFight extends FightGuide {
  /** It has been asked for, and waits. */
  #isComing = false;

  get #strikeNode() {
    return this.getComponent(LevelBattle)?._levelInHome?.levelSkill?.strikeNode ?? null;
  }

  exGuide1_1(): void {
    if (this.#isComing) return;
    this.#isComing = true;
    this.scheduleOnce(this.#showStrike, PAUSE);
  }

  #showStrike = (): void => {
    this.#isComing = false;
    const isBeginning = playerData.guideData[GuideType.First] === 3;
    if (isBeginning && !guideMask()?.isGuide) pointAt(this.#strikeNode, { desId: 140, alpha: SHADE });
  };

  exGuideBoss(): void {
    const isFirst = playerData.role._roleData.stageId === FIRST_STAGE;
    if (isFirst) pointAt(this.#strikeNode, { desId: 141, force: false, alpha: SHADE });
  }
}
