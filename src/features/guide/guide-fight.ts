import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { LevelBattle } from '../stages/main-line/driver/level-battle';
import { FightGuide } from '../stages/main-line/neighbours';
import { pointAt } from './guide-mask';

const FIRST_STAGE = 10_001;

/** The first fights of a new player: each strike is his to make, and opens a box. */
export class GuideFight extends FightGuide {
  get #strikeNode() {
    return this.getComponent(LevelBattle)?._levelInHome?.levelSkill?.strikeNode ?? null;
  }

  exGuide1_1(): void {
    if (playerData.guideData[GuideType.First] === 3) pointAt(this.#strikeNode, { desId: 140 });
  }

  exGuideBoss(): void {
    const isFirst = playerData.role._roleData.stageId === FIRST_STAGE;
    if (isFirst) pointAt(this.#strikeNode, { desId: 141, force: false });
  }
}
